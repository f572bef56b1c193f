using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>A row of <see cref="Popup_Notice"/>, as high as its text.</summary>
public sealed class Item_Notices : Component
{
    public Text noticetext = null!;

    /// <summary>The text's rectangle.</summary>
    [NotStored] public UiRect? R;

    /// <summary>Makes the text's rectangle as large as the text; off until the row is laid out.</summary>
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
        Size.Enabled = true;
        // The fitter would act only at the end of the frame, when the rows are stacked already.
        textRect.Height = noticetext.PreferredSize.Y;
        textRect.LocalPosition = Vector3.Zero;
        ((UiRect)Transform).Size = textRect.Size;
    }
}
