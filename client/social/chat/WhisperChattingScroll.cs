namespace Ironveil.Client;

/// <summary>The lines of one conversation.</summary>
public sealed class WhisperChattingScroll : ChattingTypeOption
{
    /// <summary>The partner; empty while the view is free for another one.</summary>
    [NotStored] public string nick = "";
}
