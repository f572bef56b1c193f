namespace Ironveil.Client;

/// <summary>One line of a chat: who spoke where, and below that what he said.</summary>
public sealed class ChatLine : Component
{
    /// <summary>Height of the name, and of each row of the message.</summary>
    const float RowHeight = 40;

    public Text id = null!;
    public Text message = null!;

    public string Nick { get; private set; } = "";

    /// <param name="label">Says which chat it is, and ends in what parts it from the name.</param>
    public void Show(string label, string nick, string text, Color color, Color messageColor)
    {
        Nick = nick;
        id.Value = label + PlayerText.OneLine(nick);
        id.Color = color;
        message.Value = PlayerText.OneLine(text);
        message.Color = messageColor;
        MessageObjSetting();
    }

    /// <summary>As high as the message needs.</summary>
    void MessageObjSetting()
    {
        var rows = Math.Max(1, MathF.Ceiling(message.PreferredSize.Y / RowHeight));
        message.Rect.Grow(message.Rect.Size with { Y = rows * RowHeight });
        ((UiRect)Transform).Height = RowHeight + rows * RowHeight;
    }
}
