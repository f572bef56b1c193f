namespace Ironveil.Client;

/// <summary>Has no content: a member's card is shown by <see cref="Popup_UserProfileUI"/>.</summary>
public sealed class Popup_ClanUserProfileUI : UIBase;
