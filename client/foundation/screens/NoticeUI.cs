namespace Ironveil.Client;

/// <summary>A message without buttons. The code that opens it must close it.</summary>
public sealed class NoticeUI : UIBase
{
    public Text title = null!;
    public Text text = null!;

    /// <param name="args">Nothing, or title and text, each as a text or a text number.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen([]);
        if (args.Length < 2)
            return;

        title.Value = ReadText(args[0]).ToUpperInvariant();
        text.Value = ReadText(args[1]);
    }

    /// <summary>
    /// Makes way for the menu, other panels and the score board, which the message would cover.
    /// </summary>
    protected override void AfterFrame()
    {
        var isCovering = FreePointer.AnyShown
            || UIManager.instance.GetOpen<InGameUI>() is { scoreUI.Owner.Active: true };
        foreach (var part in Transform.Children)
            part.Owner.SetActive(!isCovering);
    }
}
