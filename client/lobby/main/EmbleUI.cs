namespace Ironveil.Client;

/// <summary>The emblems and titles, and which of them the player wears.</summary>
[Later]
public class EmbleUI : UIBase
{
    /// <summary>The tabs: emblems, titles.</summary>
    public OptionButtons TitleMenu = null!;
}
