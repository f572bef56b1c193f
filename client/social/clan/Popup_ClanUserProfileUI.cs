namespace Ironveil.Client;

/// <summary>Has no content, because <see cref="Popup_UserProfileUI"/> shows the cards of members.</summary>
public sealed class Popup_ClanUserProfileUI : UIBase;
