namespace Ironveil.Client;

/// <summary>Deletes the player's account after a confirmation.</summary>
public sealed class Popup_Account_withdrawal : UIBase
{
    public void Tuch_withdrawal() => GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_WITHDRAW_REQ);

    public void Tuch_cansle() => OnClose();

    /// <summary>The server's answer; 0 if the account was not deleted.</summary>
    public void Platform_WithDraw_Ack(int _result)
    {
        if (_result != 0)
            UIManager.instance.GetUI<Lobby_OptionUI>(true)?.LogOutToDo(true);
    }
}
