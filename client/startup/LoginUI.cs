namespace Ironveil.Client;

/// <summary>The sign-in screen.</summary>
[Later]
public class LoginUI : UIBase
{
    /// <summary>Account number that the session server has given.</summary>
    [NotStored] public int platform_usn;

    /// <summary>Logs the signed-in account in at the session server.</summary>
    public void Login_Req()
    {
        if (GameNet.TCP is not { } link)
            return;

        var packet = link.GetPacketForSend();
        packet.Write((ushort)1244);
        packet.Write(platform_usn);
        packet.Write("test_510098");
        packet.Write(1149685200L);
        packet.Write("0010");
        packet.Write(Settings.Get("ClientToken"));
        link.SendPacket(SessionServer_Client_ProtocolList.KX_LOGIN_REQ);
    }
}
