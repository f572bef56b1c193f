namespace Ironveil.Client;

[Later]
public class Lobby_MainUI : UIBase
{
    public static Lobby_MainUI? Instance { get; private set; }

    /// <summary>Places the lobby's character for a page.</summary>
    public void CharacterObjSetting(PageState state, bool isMyProfile)
    {
    }

    public void CharacterObjOnOff(bool check)
    {
    }

    public void ShowWebShop()
    {
    }
}
