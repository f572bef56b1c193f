using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.SessionServer_Client_ProtocolList;

namespace Ironveil.Client;

public sealed partial class LoginUI
{
    /// <summary>The numbers for the device's system when signing in. A desktop uses the first one.</summary>
    const int AndroidSystem = 0, IPhoneSystem = 1;

    /// <summary>Called by the start button.</summary>
    public void OnClick_PlatformInfo_Req()
    {
        LoadingStart();
        _PlatformInfo_Req();
    }

    /// <summary>For testing: connects again and requests the account without user input.</summary>
    [Unused]
    public IEnumerator test_Init()
    {
        SceneObject.FindOne<Network_Title>()!.Initialize();
        LoadingStart();
        yield return Wait.Seconds(3);
        _PlatformInfo_Req();
    }

    void LoadingStart()
    {
        platform_login_start_button.SetActive(false);
        UIManager.instance.OpenLoadingUI(LoadingType.Login, "");
    }

    /// <summary>Requests the player's account from the session server.</summary>
    void _PlatformInfo_Req()
    {
        if (GameNet.TCP is not { } link)
            return;

        var user = UserInfo.instance.myStats.lobbyuserData;
        var typedName = LocalIdentity.NameOf(id.Text);
        if (SignedIn.Service is null && typedName.Length == 0)
        {
            SignInFailure.ChooseAgain();
            return;
        }

        // For the publisher's own accounts, the player can sign in with Google or Facebook. Then Chosen is
        // PaxIdByGoogle or PaxIdByFacebook. The request has no account name, and the server uses the e-mail instead.
        var sendsAccountName = true;
        var mail = user.User_email;
        var country = 0;
        if (IOSScript.Instance.IOSLogin)
        {
            user.platform_type = PlatformType.Apple;
            sendsAccountName = Chosen == AccountService.Apple;
        }
        else if (FacebookScript.Instance.FBLogin)
        {
            sendsAccountName = Chosen == AccountService.Facebook;
        }
        else if (GPGSscript.Instance.GPGSLogin)
        {
            sendsAccountName = Chosen == AccountService.Google;
            country = (int)JavaPlugin.instance.CountryType;
        }
        else
        {
            user.platform_id = LocalIdentity.MailOf(typedName);
            user.platform_type = PlatformType.Google;
            user.nCode = 0;
            // The server expects this text for accounts without a service.
            mail = "EditorEmail";
        }

        link.Send(KX_PLATFORM_LOGIN_REQ, p =>
        {
            p.Write((int)user.platform_type);
            if (sendsAccountName)
                p.Write(user.platform_id);

            p.Write(country);
            p.Write(mail);
            p.Write(App.Platform == PlatformKind.IPhone ? IPhoneSystem : AndroidSystem);
        });
        platform_login_start_button.SetActive(false);
    }

    /// <summary>Logs in at the session server with the account.</summary>
    public void Login_Req()
    {
        // The server expects exactly these values. Only the account number and the settings vary.
        GameNet.TCP?.Send(KX_LOGIN_REQ, p =>
        {
            p.Write((ushort)1244);
            p.Write(platform_usn);
            p.Write("test_510098");
            p.Write(1149685200L);
            p.Write(Settings.Get("GuestCode"));
            p.Write(Settings.Get("ClientToken"));
        });
    }
}
