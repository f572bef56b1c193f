namespace Ironveil.Client;

/// <summary>The lines of one conversation.</summary>
public sealed class WhisperChattingScroll : ChattingTypeOption
{
    /// <summary>The partner's name; empty while the view is unused.</summary>
    [NotStored] public string nick = "";
}
