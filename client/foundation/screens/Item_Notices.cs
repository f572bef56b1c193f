using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>A row of <see cref="Popup_Notice"/> that is as high as its text.</summary>
public sealed class Item_Notices : Component
{
    public Text noticetext = null!;

    /// <summary>The rectangle of the text.</summary>
    [NotStored] public UiRect? R;

    /// <summary>Fits the rectangle to the text.</summary>
    public ContentFitter Size = null!;

    public void settext(string text)
    {
        noticetext.Value = text;
        R = noticetext.Rect;
        StartRoutine(LayOut(R));
    }

    IEnumerator LayOut(UiRect textRect)
    {
        yield return null;
        // Our template has already enabled it, so the text has its final height by now.
        Size.Enabled = true;
        textRect.LocalPosition = Vector3.Zero;
        ((UiRect)Transform).Size = textRect.Size;
    }
}
