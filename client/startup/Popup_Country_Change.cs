using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>Lets the player change the country of his account.</summary>
public sealed class Popup_Country_Change : UIBase
{
    /// <summary>A button for each <see cref="eCountyType"/>.</summary>
    public OptionButtons Country_set = null!;

    /// <summary>The country sent last. It counts once the server has accepted it.</summary>
    public static int saveNcode { get; private set; }

    protected override void WhenCreated() => Country_set.GetValueTodo = CahgeCountry;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Country_set.TouchButton(UserInfo.instance.myStats.lobbyuserData.nCode);
    }

    public void OnChangeButton()
    {
        JavaPlugin.instance.CountryType = (eCountyType)Country_set.choose;
        saveNcode = Country_set.choose;
        if (GameNet.TCP is { } link)
        {
            link.GetPacketForSend().Write(saveNcode);
            link.SendPacket(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ);
        }

        OnClose();
    }

    /// <summary>Back to the profile, which is asked for anew.</summary>
    public void OnCloseButton()
    {
        if (GameNet.TCP is { } link)
        {
            link.GetPacketForSend().Write(UserInfo.instance.myStats.lobbyuserData.nick);
            link.SendPacket(GameServer_Client_ProtocolList_Social.KX_USER_PROFILE_REQ);
        }

        if (!UIManager.instance.IsOpen(eUItype.Popup_LoadingUI))
            UIManager.instance.OpenUI(eUItype.Popup_LoadingUI, false, false);

        OnClose();
    }

    /// <summary>The choice counts when it is confirmed.</summary>
    public void CahgeCountry(int country)
    {
    }
}
