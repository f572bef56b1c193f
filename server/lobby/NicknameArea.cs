using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Choosing the nickname of a new player.</summary>
public sealed class NicknameArea
{
    static readonly string[] Adjectives = ["Brave", "Swift", "Quiet", "Lucky", "Steel", "Amber", "Polar"];
    static readonly string[] Animals = ["Fox", "Wolf", "Hawk", "Bear", "Lynx", "Crow", "Otter"];

    readonly LobbyServer lobby;

    public NicknameArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_PLATFORM_RANDOM_NICKNAME_REQ,
            (player, _) => player.Send(KX_PLATFORM_RANDOM_NICKNAME_ACK, p => p.Write(Propose(player.Account))));
        lobby.On(KX_CHECKOVERLAPNICKNAME_REQ, Check);
        lobby.On(KX_SAVENICKNAME_REQ, Save);
    }

    /// <summary>Two to twelve Latin letters and digits.</summary>
    public static bool IsAllowed(string nick) =>
        nick.Length is >= NameRules.MinLength and <= NameRules.MaxLength && nick.All(char.IsAsciiLetterOrDigit);

    /// <summary>
    /// The name that the player has just entered to sign in, with a number if somebody else has it. If that isn't
    /// possible, a random name.
    /// </summary>
    string Propose(Account account)
    {
        var random = lobby.Server.Random;
        if (EnteredName(account) is { } entered)
        {
            string[] candidates = [entered, $"{entered}{random.Next(10, 100)}"];
            if (Array.Find(candidates, CanPropose) is { } candidate)
                return candidate;
        }

        while (true)
        {
            var adjective = Adjectives[random.Next(Adjectives.Length)];
            var animal = Animals[random.Next(Animals.Length)];
            var nick = $"{adjective}{animal}{random.Next(10, 100)}";
            if (CanPropose(nick))
                return nick;
        }
    }

    /// <summary>
    /// Null if the player has entered an e-mail address, because no part of it should become public by pressing Enter.
    /// </summary>
    static string? EnteredName(Account account)
    {
        // The client has added this domain to the name and changed it to small letters.
        var domain = Settings.Get("MailDomain");
        return account.Id.Length > domain.Length && account.Id.EndsWith(domain, StringComparison.Ordinal)
            ? char.ToUpperInvariant(account.Id[0]) + account.Id[1..^domain.Length]
            : null;
    }

    /// <summary>Whether the client would accept the name and nobody has it.</summary>
    bool CanPropose(string nick) =>
        IsAllowed(nick) && NameRules.BannedWord(nick) is null && lobby.Server.Accounts.FindNick(nick) is null;

    void Check(Player player, Packet packet)
    {
        packet.Read(out string nick);
        var owner = lobby.Server.Accounts.FindNick(nick);
        // Players can change the capital letters of their own name.
        var isFree = owner is null || (owner == player.Account && nick != owner.Nick);
        player.Send(KX_CHECKOVERLAPNICKNAME_ACK, p => p.Write(!isFree));
    }

    void Save(Player player, Packet packet)
    {
        packet.Read(out string nick);
        // Players who already have a name need an item to change it.
        var isSaved = !player.Account.HasName && IsAllowed(nick) && lobby.Server.Accounts.Rename(player.Account, nick);
        player.Send(KX_SAVENICKNAME_ACK, p =>
        {
            p.Write(isSaved);
            p.Write(player.Account.Nick);
        });
    }
}
