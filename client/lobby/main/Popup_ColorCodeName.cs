using System.Globalization;

namespace Ironveil.Client;

/// <summary>Lets the player choose the colour of their name. The server's answer closes it.</summary>
public class Popup_ColorCodeName : UIBase
{
    /// <summary>One for each row of the table Colors.</summary>
    public Image[] ColorBox = [];
    public Text UserName = null!;
    public Transform SelectColor = null!;

    public int selectNum { get; private set; }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        for (var i = 0; i < ColorBox.Length; i++)
            ColorBox[i].Color = NameColor(Code(i));

        var user = UserInfo.instance.myStats.lobbyuserData;
        if (string.IsNullOrEmpty(user.color_codename))
            user.color_codename = Code(0);

        UserName.Value = user.nick;
        var isNumber = int.TryParse(user.color_codename, CultureInfo.InvariantCulture, out var box);
        TouchColorButton(isNumber && box >= 0 && box < ColorBox.Length ? box : 0);
    }

    static string Code(int row) => row.ToString(CultureInfo.InvariantCulture);

    public void TouchColorButton(int num)
    {
        selectNum = num;
        SelectColor.LocalPosition = ColorBox[num].Transform.Parent!.LocalPosition;
        UserName.Color = ColorBox[num].Color;
    }

    public void TouchOK()
    {
        if (!UIManager.instance.WaitFor(RequestKind.ItemUse))
            return;

        // Despite its name, this is the new colour. It is displayed when the server has accepted it.
        Network_Lobby.Restore = Code(selectNum);
        GameNet.TCP?.Send(GameServer_Client_ProtocolList_Expansion.KX_SETITEMATTRIBUTE_REQ, p =>
        {
            p.Write((ushort)ItemRules.NameColour);
            p.Write(Code(selectNum));
        });
    }

    public void TouchCansle() => OnClose();
}
