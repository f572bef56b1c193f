namespace Ironveil.Client;

/// <summary>One line of a chat: the kind of chat and the speaker, with the message below.</summary>
public sealed class ChatLine : Component
{
    /// <summary>The height of the name and of each row of the message.</summary>
    const float RowHeight = 40;

    public Text id = null!;
    public Text message = null!;

    public string Nick { get; private set; } = "";

    /// <param name="label">The kind of chat, including the separator before the name.</param>
    public void Show(string label, string nick, string text, Color color, Color messageColor)
    {
        Nick = nick;
        id.Value = label + PlayerText.OneLine(nick);
        id.Color = color;
        message.Value = PlayerText.OneLine(text);
        message.Color = messageColor;
        MessageObjSetting();
    }

    /// <summary>Fits the height to the message.</summary>
    void MessageObjSetting()
    {
        var rows = Math.Max(1, MathF.Ceiling(message.PreferredSize.Y / RowHeight));
        message.Rect.Grow(message.Rect.Size with { Y = rows * RowHeight });
        ((UiRect)Transform).Height = RowHeight + rows * RowHeight;
    }
}
