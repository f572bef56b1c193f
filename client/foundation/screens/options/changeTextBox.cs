using System.Numerics;

namespace Ironveil.Client;

/// <summary>Fits a box to the text inside it.</summary>
[Unused]
public class changeTextBox : Component
{
    public Text my_Text = null!;

    /// <summary>The rectangle of the box.</summary>
    [NotStored] public UiRect? MyRext;

    /// <summary>Added to the width of the text.</summary>
    public float rivision;

    /// <summary>Whether the height of the box stays unchanged.</summary>
    public bool conservationY;

    /// <summary>Whether the box never gets narrower than its initial width.</summary>
    public bool MInSizeX;

    /// <summary>Whether it updates in every frame instead of only when called.</summary>
    public bool isAuto;

    /// <summary>The initial width.</summary>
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
