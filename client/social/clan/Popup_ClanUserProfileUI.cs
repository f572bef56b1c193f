namespace Ironveil.Client;

/// <summary>An empty popup that nothing opens. <see cref="Popup_UserProfileUI"/> shows the cards of members.</summary>
public sealed class Popup_ClanUserProfileUI : UIBase;
