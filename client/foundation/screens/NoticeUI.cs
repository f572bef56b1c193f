namespace Ironveil.Client;

/// <summary>A message without an answer; whoever shows it closes it.</summary>
public sealed class NoticeUI : UIBase
{
    public Text title = null!;
    public Text text = null!;

    /// <param name="args">Nothing, or title and text, each as text or as number of a language text.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen([]);
        if (args.Length < 2)
            return;

        title.Value = ReadText(args[0]).ToUpperInvariant();
        text.Value = ReadText(args[1]);
    }
}
