using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>Lets the player change the country of their account.</summary>
public sealed class Popup_Country_Change : UIBase
{
    /// <summary>One button for each <see cref="eCountyType"/>.</summary>
    public OptionButtons Country_set = null!;

    /// <summary>The last country sent to the server. It is valid after the server has accepted it.</summary>
    public static int saveNcode { get; private set; }

    protected override void WhenCreated() => Country_set.GetValueTodo = CahgeCountry;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Country_set.TouchButton(UserInfo.instance.myStats.lobbyuserData.nCode);
    }

    /// <summary>Sends the choice. When the server has accepted it, Network_Lobby loads the profile again.</summary>
    public void OnChangeButton()
    {
        JavaPlugin.instance.CountryType = (eCountyType)Country_set.choose;
        saveNcode = Country_set.choose;
        GameNet.TCP?.Send(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, p => p.Write(saveNcode));
        OnClose();
    }

    /// <summary>Returns to the profile without a change.</summary>
    public void OnCloseButton()
    {
        var nick = UserInfo.instance.myStats.lobbyuserData.nick;
        GameNet.TCP?.Send(GameServer_Client_ProtocolList_Social.KX_USER_PROFILE_REQ, p => p.Write(nick));
        UIManager.instance.Wait();
        OnClose();
    }

    /// <summary>Does nothing, because only <see cref="OnChangeButton"/> applies the choice.</summary>
    public void CahgeCountry(int country)
    {
    }
}
