using System.Numerics;

namespace Ironveil.Client;

/// <summary>Turns pages of maps by dragging them to a side.</summary>
public class MapOnDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Design units that the pointer has to move.</summary>
    const float Way = 300;

    /// <summary>Holds the pages.</summary>
    public Transform MapContent = null!;

    /// <summary>Holds a toggle for each page, in the same order.</summary>
    public Transform ToggleContent = null!;

    /// <summary>The page that is shown.</summary>
    [NotStored] public int PlaceNumber;

    Vector2 StartPosition;
    Vector2 previousPosition;

    /// <summary>The pointer moved to the left last.</summary>
    bool Direction;

    public void OnBeginDrag(PointerEvent pointer) => StartPosition = previousPosition = pointer.PressPosition;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Position.X != previousPosition.X)
            Direction = pointer.Position.X < previousPosition.X;

        previousPosition = pointer.Position;
    }

    /// <summary>Turns the page to where the pointer moved last, if it came far enough on the whole.</summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        var distance = StartPosition.X - pointer.Position.X;
        var next = PlaceNumber + (Direction && distance >= Way ? 1 : !Direction && distance <= -Way ? -1 : 0);
        if (next == PlaceNumber || next < 0 || next >= MapContent.ChildCount)
            return;

        Show(next);
        OnChangeToggle();
    }

    /// <summary>One of the toggles was clicked.</summary>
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
