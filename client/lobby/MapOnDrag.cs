using System.Numerics;

namespace Ironveil.Client;

/// <summary>Turns pages of maps by dragging them to a side.</summary>
public class MapOnDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Holds the pages.</summary>
    public Transform MapContent = null!;

    /// <summary>Holds a toggle for each page, in the same order.</summary>
    public Transform ToggleContent = null!;
    [NotStored] public Vector2 previousPosition;
    [NotStored] public float Distance;

    /// <summary>The pointer moved left.</summary>
    [NotStored] public bool Direction;

    /// <summary>The page that is shown.</summary>
    [NotStored] public int PlaceNumber;
    [NotStored] public Vector2 StartPosition;
    [NotStored] public Vector2 EndPosition;

    public void OnBeginDrag(PointerEvent pointer)
    {
    }

    public void OnDrag(PointerEvent pointer)
    {
    }

    public void OnEndDrag(PointerEvent pointer)
    {
    }

    public void OnClickToggle()
    {
    }

    public void OnChangeToggle()
    {
    }
}
