using System.Numerics;

namespace Ironveil.Client;

/// <summary>Makes a box as large as the text inside it.</summary>
public class changeTextBox : Component
{
    public Text my_Text = null!;

    /// <summary>The box.</summary>
    [NotStored] public UiRect? MyRext;

    /// <summary>Added to the text's width.</summary>
    public float rivision;

    /// <summary>Keeps the box's own height.</summary>
    public bool conservationY;

    /// <summary>Never narrower than at first.</summary>
    public bool MInSizeX;

    /// <summary>Every frame, not only when asked.</summary>
    public bool isAuto;

    /// <summary>The width at first.</summary>
    [NotStored] public float conservationX;

    protected override void WhenCreated() => TakeBox();

    protected override void EveryFrame()
    {
        if (isAuto)
            ChangeSize();
    }

    public void ChangeSize()
    {
        var box = MyRext.OrNull() ?? TakeBox();
        var text = my_Text.Rect.Size;
        var width = MInSizeX ? Math.Max(text.X, conservationX) : text.X;
        box.Size = new Vector2(width + rivision, conservationY ? box.Height : text.Y);
    }

    UiRect TakeBox()
    {
        MyRext = (UiRect)Transform;
        conservationX = MyRext.Width;
        return MyRext;
    }
}
