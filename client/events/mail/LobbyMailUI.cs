using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>The mailbox. Each mail contains one gift.</summary>
public sealed class LobbyMailUI : UIBase
{
    const int Received = 5, Refused = 0;
    const int MailTitle = 1330, RefusedText = 2046;

    /// <summary>Seconds between the requests when all mails are accepted.</summary>
    const double RequestInterval = 0.1;

    public Transform itemViewTr = null!;
    public MailItemObj itemObj = null!;
    public SceneObject uiNoMail = null!;

    /// <summary>Accepts all mails.</summary>
    public Button btn = null!;

    /// <summary>Whether all mails are being accepted. The rows then stay unchanged until the last request.</summary>
    [NotStored] public bool isDelay;
    [NotStored] public List<MailItemObj> itemObjArr = [];
    [NotStored] public List<KX_MAILBOX> mailList = [];

    static UIManager Screens => UIManager.instance;

    /// <summary>Requests the mails. Their list opens the mailbox, unless the player has moved on.</summary>
    public static void Reload()
    {
        Screens.Expect(eUItype.LobbyMailUI);
        Request();
    }

    /// <summary>Requests the mails. The request always contains this text.</summary>
    public static void Request() => GameNet.TCP?.Send(KX_PLATFORM_MAIL_INFO_REQ, p => p.Write("A"));

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        isDelay = false;
    }

    public void Mail_Info_Ack(List<KX_MAILBOX> _kx_mail)
    {
        if (isDelay)
            return;

        mailList = _kx_mail;
        uiNoMail.SetActive(mailList.Count == 0);
        Screens.GetUI<LobbyTopUI>(true)?.SendMailCheck();
        btn.Interactable = mailList.Count > 0;
        itemObjArr = Rows.Show(itemViewTr, itemObj, mailList, (row, mail) =>
        {
            row.item = mail;
            row.SetData(this);
        });
        Screens.StopWaiting();
    }

    public void Recive_Mail_Item_Req(int _id, int _count, int _seq)
    {
        Screens.Wait();
        GameNet.TCP?.Send(KX_PLATFORM_MAIL_RECIVE_REQ, p =>
        {
            p.Write(_id);
            p.Write(_count);
            p.Write(_seq);
        });
    }

    public void Mail_Recive_Ack(int _result)
    {
        // Other results have no meaning for the client.
        if (_result is not (Received or Refused))
            return;

        Screens.StopWaiting();
        if (_result == Refused)
            Screens.OpenTextUI(MailTitle, RefusedText);

        // A new list opens the mailbox, so don't request one after the player has left it.
        if (Owner.IsShown)
            Reload();
        else
            Screens.GetUI<LobbyTopUI>(true)?.SendMailCheck();
    }

    public void OnClick_ReceiveAll()
    {
        if (itemObjArr.Count > 0 && !isDelay && Screens.WaitFor(RequestKind.Mail))
            StartRoutine(ReceiveAll([.. itemObjArr]));
    }

    IEnumerator ReceiveAll(MailItemObj[] rows)
    {
        isDelay = true;
        foreach (var row in rows)
        {
            // Every answer loads the new list, but Mail_Info_Ack ignores it until the last row's turn.
            isDelay = row != rows[^1];
            if (row.TryReceive())
            {
                yield return Wait.Seconds(RequestInterval);
            }
            else if (!isDelay)
            {
                // Nothing was sent for the last row, so there may be no further answer that loads the new list.
                Screens.StopWaiting();
                Reload();
            }
        }
    }
}
