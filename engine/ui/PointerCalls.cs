namespace Ironveil.Engine;

/// <summary>
/// Lets a template name the methods that are called when the pointer is pressed, released, enters or leaves.
/// </summary>
public sealed class PointerCalls : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit,
    IBeginDrag, IEndDrag
{
    public readonly Signal Down = new();
    public readonly Signal Up = new();
    public readonly Signal Enter = new();
    public readonly Signal Exit = new();

    bool isDown;

    void IPointerDown.OnPointerDown(PointerEvent pointer) => RaiseDown();

    void IPointerUp.OnPointerUp(PointerEvent pointer) => RaiseUp();

    // When a list is dragged by one of its rows, the list never received the press itself.
    void IBeginDrag.OnBeginDrag(PointerEvent pointer) => RaiseDown();

    void IEndDrag.OnEndDrag(PointerEvent pointer) => RaiseUp();

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => Enter.Raise();

    void IPointerExit.OnPointerExit(PointerEvent pointer) => Exit.Raise();

    void RaiseDown()
    {
        if (isDown)
            return;

        isDown = true;
        Down.Raise();
    }

    void RaiseUp()
    {
        if (!isDown)
            return;

        isDown = false;
        Up.Raise();
    }

    protected internal override void WhenDisabled() => isDown = false;
}
