using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// What computer players do with a person besides playing: they answer him, become his friends, come into his clan, take
/// him into theirs, and ask him into their rooms. Each takes a moment to think, and looks again before he acts.
/// </summary>
public sealed class Companions
{
    /// <summary>Who come when a clan calls for members.</summary>
    const int Applicants = 3;

    /// <summary>After a match somebody asks a person to become his friend, until he has so many.</summary>
    const int FewFriends = 3;

    /// <summary>Seconds.</summary>
    const double BetweenInvitations = 300;

    readonly LocalServer server;
    readonly Friendships friendships;
    readonly Clans clans;

    /// <summary>Conversations and clans in which an answer is being written.</summary>
    readonly HashSet<object> answering = [];

    /// <summary>How many answers a person has had from a computer player.</summary>
    readonly Dictionary<(Account Computer, Account Person), int> answered = [];
    readonly Dictionary<Account, double> nextInvitation = [];

    public Companions(LocalServer server, Friendships friendships, Clans clans)
    {
        (this.server, this.friendships, this.clans) = (server, friendships, clans);
        server.MatchEnded += (person, result) => AskForFriendship(person.Account, result.Part);
        server.Departed += player => nextInvitation.Remove(player.Account);
        // A plan does not outlast the server.
        server.SigningIn += account =>
        {
            foreach (var clan in server.Store.OnlyRead(() => clans.All.Where(c => c.Applicants.Exists(a => a.Account == account.Number)).ToList()))
                HearApplication(clan, account);
        };
    }

    CrowdData Data => server.Recruiter.Data;

    string Any(string[] lines) => lines[server.Chance.Next(lines.Length)];

    void Soon(double seconds, Action act) => server.Loop.After(TimeSpan.FromSeconds(seconds * (1 + server.Chance.NextDouble())), act);

    bool Exists(Account account) => server.Accounts.Find(account.Number) == account;

    /// <summary>However much is said meanwhile, there is one answer.</summary>
    void Answer(object conversation, Action say)
    {
        if (answering.Add(conversation))
        {
            Soon(1.2, () =>
            {
                answering.Remove(conversation);
                say();
            });
        }
    }

    public void HearWhisper(Player computer, Account person) => Answer((computer.Account, person), () =>
    {
        if (server.FindPlayer(person) is not { } partner)
            return;

        var count = answered[(computer.Account, person)] = answered.GetValueOrDefault((computer.Account, person)) + 1;
        ChatArea.Whisper(computer, partner, count == 1 ? Any(Data.Greetings) : Data.Answers[(computer.Id + count) % Data.Answers.Length]);
    });

    public void HearInClan(Clan clan) => Answer(clan, () =>
    {
        if (clans.Present(clan).Where(p => p.IsComputer).ToList() is { Count: > 0 } mates)
            ChatArea.SayInClan(mates[server.Chance.Next(mates.Count)], clans.Present(clan), Any(Data.ClanLines));
    });

    public void HearFriendRequest(Account computer, Account person) => Soon(1.5, () =>
    {
        if (!Exists(person))
            return;

        ComeTo(person, computer);
        if (friendships.Decide(computer, person, accepts: true))
            Befriended(computer, person);
    });

    /// <summary>A computer player who plays nowhere comes into a person's channel.</summary>
    void ComeTo(Account person, Account computer)
    {
        if (server.FindPlayer(computer) is null && server.FindPlayer(person)?.Channel is { IsFull: false } channel)
            server.Lobbies.First(l => l.Channels.Contains(channel)).CrowdOf(channel).Hire(computer);
    }

    /// <summary>A new friend who has a clan sees to it that a person without one is invited.</summary>
    public void Befriended(Account computer, Account person) => Soon(20, () =>
    {
        if (person.Friends.Contains(computer.Number) && server.FindPlayer(person) is { } guest && clans.Of(person) is null
            && clans.Of(computer) is { IsFull: false } clan && !clan.Invited.Contains(person.Number) && clans.AccountOf(clan.Master) is { IsComputer: true } master)
        {
            clans.Invite(clan, clans.LedBy(computer, GradeInClan.GRADE_STEP) is null ? master : computer, guest);
        }
    });

    void AskForFriendship(Account person, Fighter part)
    {
        var others = part.Match.Players.Where(f => f.Player.IsComputer).OrderBy(f => f.IsEnemy(part));
        if (person.Friends.Count < FewFriends && person.FriendRequests.Count == 0 && server.Chance.Next(3) == 0 && others.FirstOrDefault() is { } other)
            friendships.Propose(other.Player.Account, person);
    }

    /// <summary>A computer player who is master takes everybody in.</summary>
    public void HearApplication(Clan clan, Account person) => Soon(2, () =>
    {
        if (clans.Find(clan.Name) == clan && clans.AccountOf(clan.Master) is { IsComputer: true })
            clans.Decide(clan, person, accepts: true);
    });

    public void HearInvitation(Clan clan, Account computer) => Soon(1.5, () => Join(clan, computer, isInvited: true));

    /// <summary>A clan is new, or calls for members: some of those without one come, first who plays now.</summary>
    public void HearCall(Clan clan)
    {
        for (var i = 1; i <= Applicants; i++)
        {
            Soon(2 * i, () =>
            {
                var willing = server.Accounts.All.Where(a => a is { IsComputer: true, ClanName: "" } && MayJoin(clan, a, isInvited: false));
                if (clan.Applicants.Count < Applicants && willing.MaxBy(a => server.FindPlayer(a) is not null) is { } computer)
                    Join(clan, computer, isInvited: false);
            });
        }
    }

    bool MayJoin(Clan clan, Account computer, bool isInvited) =>
        clans.Find(clan.Name) == clan && clans.WhyNotJoin(clan, computer, isInvited) == ERR_CLAN_JOIN_CODE.CLAN_JOIN_SUCCESS;

    void Join(Clan clan, Account computer, bool isInvited)
    {
        if (MayJoin(clan, computer, isInvited))
            clans.Ask(clan, computer, isInvited);
    }

    /// <summary>Whether a computer player is a person's friend, or in his clan.</summary>
    public static bool Know(Account person, Account computer) =>
        person.Friends.Contains(computer.Number) || person.ClanName.Length > 0 && person.ClanName == computer.ClanName;

    /// <summary>Now and then somebody whom a person knows asks him into the room where he waits. Strangers never do.</summary>
    public void InviteIdle(Channel channel)
    {
        var now = server.Loop.Time;
        foreach (var person in channel.Players.Where(p => p is { IsComputer: false, IsInLobby: true, Seat: null }))
        {
            var inviter = server.Store.OnlyRead(() => channel.Players.FirstOrDefault(p =>
                p is { IsComputer: true, Seat.Room: { IsListed: true, Match: null, IsFull: false } } && Know(person.Account, p.Account)));
            // The first one lets him look around.
            if (inviter is null || nextInvitation.TryAdd(person.Account, now + BetweenInvitations / 5) || nextInvitation[person.Account] > now)
                continue;

            nextInvitation[person.Account] = now + BetweenInvitations;
            MemberArea.TellInvitation(inviter, person, Any(Data.Invitations));
        }
    }

    public void Chat(Player computer) => ChatArea.SayInChannel(computer, Any(Data.ChannelLines));
}
