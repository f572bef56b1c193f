namespace Ironveil.Client;

/// <summary>The lobby's first page.</summary>
public class Lobby_MainUI : UIBase
{
    public Text PlayerName = null!;

    public static Lobby_MainUI? Instance { get; private set; }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Instance = this;
        PlayerName.Value = UserInfo.instance.myStats.lobbyuserData.nick;
        UIManager.instance.CloseUI(eUItype.LoadingUI);
    }

    public void OnClick_Quit() => Core.instance.QuitGame();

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
