using System.Globalization;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

/// <summary>
/// The requests of a connection that have no answer yet. TCP delivers a request even after an outage that was longer
/// than any time limit of a screen. If the player could repeat it, they would pay twice. And because answers don't say
/// which request they belong to, there must be only one.
/// </summary>
public sealed class OpenRequests
{
    /// <summary>
    /// After this time, no answer will follow: the server has received the request, or the connection was given up.
    /// </summary>
    const double MaxSeconds = 60;

    static readonly Dictionary<ushort, RequestKind> Requests = [];
    static readonly HashSet<(RequestKind Kind, ushort Message)> Answers = [];

    /// <summary>The oldest comes first.</summary>
    readonly List<(RequestKind Kind, double Sent)> open = [];

    /// <summary>Game time of the last received message.</summary>
    double lastMessage;

    static OpenRequests()
    {
        // Servers may answer the purchase of a month package with one of the last two messages. The last one is also
        // sent when the lobby opens. If a purchase is already open then, its own answer follows at once, because it
        // was waiting behind that message.
        Add(RequestKind.Purchase,
            [KX_BUYCHARACTER_REQ, KX_BUYARMS_REQ, KX_BUYCASHITEM_REQ, KX_BUYDIRECTUSECASHITEM_REQ, KX_BUYSPITEM_REQ,
                KX_BUY_COIN_REQ, KX_PLATFORM_BUYDIRECTMONEY_REQ, KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ],
            [KX_BUYCHARACTER_ACK, KX_BUYARMS_ACK, KX_BUYDIRECTUSECASHITEM_ACK, KX_BUY_COIN_ACK,
                KX_PLATFORM_BUY_MONEY_NOTICE, KX_PLATFORM_BUY_MONTHPACKAGE_ACK,
                KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK]);
        Add(RequestKind.CapsuleDraw, [KX_USE_CAPSULECOIN_REQ, KX_SHAKE_CAPSULE_REQ], [KX_USE_CAPSULECOIN_ACK]);
        Add(RequestKind.Repair, [KX_REPAIRITEM_REQ, KX_PLATFORM_TOTAL_REPAIR_REQ], [KX_REPAIRITEM_ACK]);
        Add(RequestKind.Sale, [KX_SELLITEM_REQ], [KX_SELLITEM_ACK]);
        Add(RequestKind.Dismantling, [KX_PLATFORM_DECOMPOSITION_REQ],
            [KX_PLATFORM_DECOMPOSITION_ACK, KX_RECYCLE_WEAPON_ACK]);
        // The prize of a box arrives like a purchase.
        Add(RequestKind.ItemUse, [KX_SETITEMATTRIBUTE_REQ], [KX_SETITEMATTRIBUTE_ACK, KX_BUYARMS_ACK]);
        Add(RequestKind.Enchantment, [KX_ENCHANT_REQ], [KX_ENCHANT_ACK]);
        Add(RequestKind.Attendance, [KX_ATTENDANCE_CHECK_REQ], [KX_ATTENDANCE_CHECK_ACK]);
        Add(RequestKind.Mission, [KX_PLATFORM_INGAMEMISSION_REWARD_REQ, KX_DAILYMISSION_REWARD_REQ],
            [KX_PLATFORM_INGAMEMISSION_REWARD_ACK, KX_DAILYMISSION_REWARD_ACK]);
        // A refused refresh is answered with the row of prizes.
        Add(RequestKind.SupplyBox, [KX_SUPPLYBOX_USE_REQ, KX_SUPPLYBOX_REFRESH_REQ],
            [KX_SUPPLYBOX_USE_ACK, KX_SUPPLYBOX_REFRESH_ACK, KX_SUPPLYBOX_ITEM_ACK,
                KX_SUUPLYBOX_REWARD_ITEM_NOTICE]);
        Add(RequestKind.BattlePass, [KX_PLATFORM_BATTLEPASS_BUY_REQ, KX_PLATFORM_BATTLEPASS_REWARD_REQ],
            [KX_PLATFORM_BATTLEPASS_BUY_ACK, KX_PLATFORM_BATTLEPASS_REWARD_ACK]);
        Add(RequestKind.Mail, [KX_PLATFORM_MAIL_RECIVE_REQ], [KX_PLATFORM_MAIL_RECIVE_ACK]);
        Add(RequestKind.Coupon, [KX_PLATFORM_COUPON_USE_REQ], [KX_PLATFORM_COUPON_USE_ACK]);
        // The server checks the name of a new clan first.
        Add(RequestKind.ClanMembership,
            [KX_CLAN_OVERLAPNAME_REQ, KX_CLAN_CREATE_REQ, KX_CLAN_QUIT_REQ, KX_CLAN_CLOSE_REQ],
            [KX_CLAN_OVERLAPNAME_ACK, KX_CLAN_CREATE_ACK, KX_CLAN_QUIT_ACK, KX_CLAN_CLOSE_ACK]);
        Add(RequestKind.Room, [KX_CREATEROOM_REQ, KX_ENTERROOM_REQ, KX_PLATFORM_QUICKMATCH_CHECK_REQ],
            [KX_CREATEROOM_ACK, KX_ENTERROOM_ACK, KX_PLATFORM_QUICKMATCH_CHECK_ACK]);
        Add(RequestKind.MatchStart, [KX_GAMESTART_REQ, KX_INTRUSIONMODE_REQ],
            [KX_GAMESTART_ACK, KX_INTRUSIONMODE_ACK]);
    }

    /// <summary>
    /// For how many seconds the server has sent nothing at all, although it owes an answer; 0 if it owes none.
    /// </summary>
    public double Silence => open.Count == 0 ? 0 : Clock.Now - Math.Max(open[0].Sent, lastMessage);

    /// <summary>The kind of request that the last received message has answered; null for none.</summary>
    public RequestKind? Answered { get; private set; }

    static void Add(RequestKind kind, Enum[] requests, Enum[] answers)
    {
        foreach (var request in requests)
            Requests.Add(NumberOf(request), kind);

        foreach (var answer in answers)
            Answers.Add((kind, NumberOf(answer)));
    }

    static ushort NumberOf(Enum message) => Convert.ToUInt16(message, CultureInfo.InvariantCulture);

    public bool Has(RequestKind kind)
    {
        ForgetOld();
        return open.Exists(r => r.Kind == kind);
    }

    /// <summary>Whether a request that was sent at this game time or later has no answer yet.</summary>
    public bool HasSince(double time) => open.Exists(r => r.Sent >= time);

    /// <summary>Called for each sent message.</summary>
    public void Sent(ushort message)
    {
        if (Requests.TryGetValue(message, out var kind))
            open.Add((kind, Clock.Now));
    }

    /// <summary>Called for each received message, before it is handled. Servers answer in order.</summary>
    public void Received(ushort message)
    {
        lastMessage = Clock.Now;
        ForgetOld();
        var answered = open.FindIndex(r => Answers.Contains((r.Kind, message)));
        Answered = answered >= 0 ? open[answered].Kind : null;
        if (answered >= 0)
            open.RemoveAt(answered);
    }

    /// <summary>Called when the connection was given up.</summary>
    public void Clear() => open.Clear();

    void ForgetOld() => open.RemoveAll(r => Clock.Now - r.Sent > MaxSeconds);
}
