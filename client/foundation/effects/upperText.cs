namespace Ironveil.Client;

/// <summary>Shows its text in capital letters.</summary>
[Unused]
public sealed class upperText : Component
{
    Text? text;

    /// <summary>The last text shown. The first value only has to differ from any real text.</summary>
    string restore = "1n23";

    protected override void WhenCreated() => text = Get<Text>();

    protected override void EveryFrame()
    {
        if (text is not null && text.Value != restore)
            text.Value = restore = text.Value.ToUpperInvariant();
    }
}
