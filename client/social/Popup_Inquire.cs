using System.Text.RegularExpressions;

namespace Ironveil.Client;

/// <summary>Sends a bug report or a refund request to the game's support.</summary>
public sealed partial class Popup_Inquire : UIBase
{
    public const int TitleText = 2701;

    // The kinds of inquiry.
    const int BugReport = 1, Refund = 2;

    // Positions in RefreshText.
    const int Report = 0, Reason = 1, Date = 2, Amount = 3, OrderNumber = 4;

    /// <summary>Enough for a date such as 20260131, in any format.</summary>
    const int MinDateLength = 8;

    public Toggle Bt_BugReport = null!;
    public Toggle Bt_Refund = null!;

    // The two forms.
    public SceneObject Obj_BugReport = null!;
    public SceneObject Obj_Refund = null!;

    /// <summary>The fields of a refund request.</summary>
    public SceneObject Obj_List = null!;

    /// <summary>The explanation, which replaces the fields.</summary>
    public SceneObject Obj_Info = null!;

    /// <summary>The button that opens the explanation.</summary>
    public SceneObject Btn_Info = null!;

    /// <summary>All input fields. The first one belongs to the bug report, the others to the refund request.</summary>
    public InputField[] RefreshText = [];

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Bt_BugReport.IsOn = true;
        OnClick_Btn();
        OnClick_Info(false);
        foreach (var field in RefreshText)
            field.Text = "";

        RefreshText[Report].Activate();
    }

    public void OnClick_Btn()
    {
        Obj_BugReport.SetActive(Bt_BugReport.IsOn);
        Obj_Refund.SetActive(Bt_Refund.IsOn);
    }

    /// <summary>Opens or closes the explanation of refunds.</summary>
    public void OnClick_Info(bool OnOff)
    {
        Obj_Info.SetActive(OnOff);
        Obj_List.SetActive(!OnOff);
        Btn_Info.SetActive(!OnOff);
    }

    public void OnClick_Cancel() => OnClose();

    /// <summary>The back key closes the explanation first.</summary>
    public override void OnBackKey()
    {
        if (Obj_Info.Active)
            OnClick_Info(false);
        else
            base.OnBackKey();
    }

    public void OnClick_Send()
    {
        if (FindFault() is { } fault)
        {
            UIManager.instance.OpenTextUI(TitleText, fault);
            return;
        }

        if (Bt_BugReport.IsOn)
            ServerPacketInquiry(BugReport, TextOf(Report), DeviceModel, Incode);
        else
            ServerPacketInquiry(Refund, TextOf(Reason), DeviceModel, Incode, TextOf(Date),
                TextOf(Amount), TextOf(OrderNumber));

        OnClose();
    }

    string TextOf(int field) => RefreshText[field].Text;

    /// <summary>
    /// The number of the text for the first missing entry; null if the form is complete. The reason for a refund is
    /// optional.
    /// </summary>
    int? FindFault()
    {
        const int noReport = 2713, noDate = 2710, noAmount = 2711, noOrder = 2717;
        if (Bt_BugReport.IsOn)
            return string.IsNullOrWhiteSpace(TextOf(Report)) ? noReport : null;

        if (TextOf(Date).Trim().Length < MinDateLength)
            return noDate;

        if (string.IsNullOrWhiteSpace(TextOf(Amount)))
            return noAmount;

        return string.IsNullOrWhiteSpace(TextOf(OrderNumber)) ? noOrder : null;
    }

    /// <summary>The player's country.</summary>
    static int Incode => UserInfo.instance.myStats.lobbyuserData.nCode;

    static string DeviceModel => JavaPlugin.instance.DeviceModel is { Length: > 0 } model ? model : "Editor";

    /// <summary>Only a refund has the last three arguments.</summary>
    static void ServerPacketInquiry(int type, string reason, string device_type, int nCode, string date = "",
        string refund_amount = "", string order_number = "") =>
        GameNet.TCP?.Send(GameServer_Client_PlatformLogin.KX_PLATFORM_INQUIRY_REQ, p =>
        {
            p.Write(type);
            p.Write(reason);
            p.Write(device_type);
            p.Write(nCode);
            if (type != Refund)
                return;

            p.Write(date);
            p.Write(refund_amount);
            p.Write(order_number);
        });

    public void InputFieldCheck(InputField inputText) => inputText.Text = CleanInput(inputText.Text);

    /// <summary>Support only accepts Latin letters, digits and common punctuation.</summary>
    public static string CleanInput(string strIn) => Refused().Replace(strIn, "");

    // ")-_" is a range, which includes the digits, the capital letters and more punctuation.
    [GeneratedRegex(@"[^a-zA-Z0-9\s\!@#$%^&*()-_=+?.,']", RegexOptions.Multiline)]
    private static partial Regex Refused();
}
