using System.Numerics;

namespace Ironveil.Client;

/// <summary>A list of notices, one per row. Nothing opens it at the moment.</summary>
public sealed class Popup_Notice : UIBase
{
    /// <summary>Contains the rows.</summary>
    public UiRect noticeContents = null!;

    /// <summary>The template of a row, with an <see cref="Item_Notices"/>.</summary>
    public SceneObject noticesItem = null!;
    public ArrayIrregularObjectInScrolle arrayscroll = null!;

    /// <param name="args">A list of the lines, and a list that tells which of them are indented.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        var lines = (IReadOnlyList<string>)args[0];
        var areIndented = (IReadOnlyList<bool>)args[1];
        var rows = new List<UiRect>();
        for (var i = 0; i < lines.Count; i++)
        {
            var row = SceneObject.Copy(noticesItem, noticeContents);
            row.SetActive(true);
            var notice = row.Get<Item_Notices>()!;
            if (areIndented[i])
            {
                const float width = 1300, indent = 150;
                notice.noticetext.Rect.Size = new Vector2(width, 0);
                notice.noticetext.Rect.LocalPosition = new Vector3(indent, 0, 0);
            }

            notice.settext(" " + lines[i]);
            rows.Add((UiRect)row.Transform);
        }

        arrayscroll.GetListorArray(rows, noticeContents);
    }

    public void on_clickClose()
    {
        arrayscroll.removeItems();
        OnClose();
    }
}
