using System.Numerics;

namespace Ironveil.Client;

/// <summary>Switches between pages of maps by dragging.</summary>
public class MapOnDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>The minimum distance of the pointer in design units.</summary>
    const float MinimumDistance = 300;

    /// <summary>Contains the pages.</summary>
    public Transform MapContent = null!;

    /// <summary>Contains one toggle per page, in the same order.</summary>
    public Transform ToggleContent = null!;

    /// <summary>The visible page.</summary>
    [NotStored] public int PlaceNumber;

    Vector2 StartPosition;
    Vector2 previousPosition;

    /// <summary>Whether the last movement of the pointer was to the left.</summary>
    bool Direction;

    public void OnBeginDrag(PointerEvent pointer) => StartPosition = previousPosition = pointer.PressPosition;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Position.X != previousPosition.X)
            Direction = pointer.Position.X < previousPosition.X;

        previousPosition = pointer.Position;
    }

    /// <summary>Switches the page in the last direction of the pointer, if it was moved far enough.</summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        var distance = StartPosition.X - pointer.Position.X;
        var next = PlaceNumber;
        if (Direction && distance >= MinimumDistance)
            next++;
        else if (!Direction && distance <= -MinimumDistance)
            next--;

        if (next == PlaceNumber || next < 0 || next >= MapContent.ChildCount)
            return;

        Show(next);
        OnChangeToggle();
    }

    /// <summary>Called when one of the toggles was clicked.</summary>
    public void OnClickToggle()
    {
        for (var i = 0; i < ToggleContent.ChildCount; i++)
        {
            if (ToggleContent.Child(i).Owner.Get<Toggle>() is not { IsOn: true })
                continue;

            Show(i);
            return;
        }
    }

    void Show(int page)
    {
        PlaceNumber = page;
        for (var i = 0; i < MapContent.ChildCount; i++)
            MapContent.Child(i).Owner.SetActive(i == page);
    }

    void OnChangeToggle() => ToggleContent.Child(PlaceNumber).Owner.Get<Toggle>()!.SetWithoutNotify(true);
}
