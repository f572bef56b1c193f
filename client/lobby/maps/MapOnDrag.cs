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

    float start;
    float last;
    bool isLeft;

    public void OnBeginDrag(PointerEvent pointer) => start = last = pointer.PressPosition.X;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Position.X != last)
            isLeft = pointer.Position.X < last;

        last = pointer.Position.X;
    }

    /// <summary>Turns the page to where the pointer moved last, if it came far enough on the whole.</summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        var way = start - pointer.Position.X;
        var next = PlaceNumber + (isLeft && way >= Way ? 1 : !isLeft && way <= -Way ? -1 : 0);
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
