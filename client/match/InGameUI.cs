namespace Ironveil.Client;

/// <summary>The display during a match.</summary>
[Later]
public class InGameUI : UIBase
{
    public OptionUI optionUI = null!;
}
