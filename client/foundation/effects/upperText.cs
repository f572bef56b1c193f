namespace Ironveil.Client;

/// <summary>Shows its text in capital letters.</summary>
[Unused]
public sealed class upperText : Component
{
    /// <summary>The text on the same object.</summary>
    Text? T;

    /// <summary>The last text shown. The first value only has to differ from any real text.</summary>
    string restore = "1n23";

    protected override void WhenCreated() => T = Get<Text>();

    protected override void EveryFrame()
    {
        if (T is not null && T.Value != restore)
            T.Value = restore = T.Value.ToUpperInvariant();
    }
}
