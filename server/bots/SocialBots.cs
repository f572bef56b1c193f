using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// How bots interact with people outside of matches: they answer whispers, become friends, join clans or
/// accept applicants, and send invitations. They act after a short delay, and check the situation again first.
/// </summary>
public sealed class SocialBots
{
    /// <summary>The number of bots that apply when a clan looks for members.</summary>
    const int Applicants = 3;

    /// <summary>
    /// After a match, a bot sends a friend request to people who have fewer friends than this.
    /// </summary>
    const int FewFriends = 3;

    /// <summary>In seconds.</summary>
    const double BetweenInvitations = 300;

    readonly LocalServer server;
    readonly Friendships friendships;
    readonly Clans clans;

    /// <summary>Conversations and clans in which an answer is being prepared.</summary>
    readonly HashSet<object> answering = [];

    /// <summary>How many answers a bot has given to a person.</summary>
    readonly Dictionary<(Account Computer, Account Person), int> answered = [];
    readonly Dictionary<Account, double> nextInvitation = [];

    public SocialBots(LocalServer server, Friendships friendships, Clans clans)
    {
        this.server = server;
        this.friendships = friendships;
        this.clans = clans;
        server.MatchEnded += (person, result) => AskForFriendship(person.Account, result.Part);
        server.Departed += player => nextInvitation.Remove(player.Account);
        // Planned actions are lost when the server stops, so plan them again at sign-in.
        server.SigningIn += account =>
        {
            foreach (var clan in server.Store.OnlyRead(() => clans.All
                .Where(c => c.Applicants.Exists(a => a.Account == account.Number))
                .ToList()))
                OnApplication(clan, account);
        };
    }

    CrowdData Data => server.BotPool.Data;

    string Any(string[] lines) => lines[server.Chance.Next(lines.Length)];

    void Soon(double seconds, Action act) =>
        server.Loop.After(TimeSpan.FromSeconds(seconds * (1 + server.Chance.NextDouble())), act);

    bool Exists(Account account) => server.Accounts.Find(account.Number) == account;

    /// <summary>Answers once, even if more messages arrive in the meantime.</summary>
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

    public void OnWhisper(Player computer, Account person) => Answer((computer.Account, person), () =>
    {
        if (server.FindPlayer(person) is not { } partner)
            return;

        var count = answered[(computer.Account, person)] = answered.GetValueOrDefault((computer.Account, person)) + 1;
        ChatArea.Whisper(computer, partner,
            count == 1 ? Any(Data.Greetings) : Data.Answers[(computer.Id + count) % Data.Answers.Length]);
    });

    public void OnClanChat(Clan clan) => Answer(clan, () =>
    {
        if (clans.Present(clan).Where(p => p.IsBot).ToList() is { Count: > 0 } mates)
            ChatArea.SayInClan(mates[server.Chance.Next(mates.Count)], clans.Present(clan), Any(Data.ClanLines));
    });

    public void OnFriendRequest(Account computer, Account person) => Soon(1.5, () =>
    {
        if (!Exists(person))
            return;

        ComeTo(person, computer);
        if (friendships.Decide(computer, person, accepts: true))
            Befriended(computer, person);
    });

    /// <summary>Moves a bot who isn't in a match to a person's channel.</summary>
    void ComeTo(Account person, Account computer)
    {
        if (server.FindPlayer(computer) is null && server.FindPlayer(person)?.Channel is { IsFull: false } channel)
            server.Lobbies.First(l => l.Channels.Contains(channel)).BotsOf(channel).Hire(computer);
    }

    /// <summary>A new friend with a clan gets a person without one invited.</summary>
    public void Befriended(Account computer, Account person) => Soon(20, () =>
    {
        if (person.Friends.Contains(computer.Number) && server.FindPlayer(person) is { } guest
            && clans.Of(person) is null
            && clans.Of(computer) is { IsFull: false } clan && !clan.Invited.Contains(person.Number)
            && clans.AccountOf(clan.Master) is { IsBot: true } master)
        {
            clans.Invite(clan, clans.LedBy(computer, GradeInClan.GRADE_STEP) is null ? master : computer, guest);
        }
    });

    void AskForFriendship(Account person, Fighter part)
    {
        var others = part.Match.Players.Where(f => f.Player.IsBot).OrderBy(f => f.IsEnemy(part));
        if (person.Friends.Count < FewFriends && person.FriendRequests.Count == 0 && server.Chance.Next(3) == 0
            && others.FirstOrDefault() is { } other)
            friendships.Propose(other.Player.Account, person);
    }

    /// <summary>If the clan's master is a bot, every applicant is accepted.</summary>
    public void OnApplication(Clan clan, Account person) => Soon(2, () =>
    {
        if (clans.Find(clan.Name) == clan && clans.AccountOf(clan.Master) is { IsBot: true })
            clans.Decide(clan, person, accepts: true);
    });

    public void OnInvitation(Clan clan, Account computer) => Soon(1.5, () => Join(clan, computer, isInvited: true));

    /// <summary>
    /// When a clan is new or advertises, some bots without a clan apply, first those who are online.
    /// </summary>
    public void OnRecruitmentNotice(Clan clan)
    {
        for (var i = 1; i <= Applicants; i++)
        {
            Soon(2 * i, () =>
            {
                var willing = server.Accounts.All.Where(a => a is { IsBot: true, ClanName: "" }
                    && MayJoin(clan, a, isInvited: false));
                if (clan.Applicants.Count < Applicants
                    && willing.MaxBy(a => server.FindPlayer(a) is not null) is { } computer)
                    Join(clan, computer, isInvited: false);
            });
        }
    }

    bool MayJoin(Clan clan, Account computer, bool isInvited) =>
        clans.Find(clan.Name) == clan
            && clans.WhyNotJoin(clan, computer, isInvited) == ERR_CLAN_JOIN_CODE.CLAN_JOIN_SUCCESS;

    void Join(Clan clan, Account computer, bool isInvited)
    {
        if (MayJoin(clan, computer, isInvited))
            clans.Ask(clan, computer, isInvited);
    }

    /// <summary>Whether a bot is a person's friend or in the same clan.</summary>
    public static bool KnowEachOther(Account person, Account computer) =>
        person.Friends.Contains(computer.Number) || person.ClanName.Length > 0 && person.ClanName == computer.ClanName;

    /// <summary>
    /// From time to time, a friend or clan member invites a person to the room where they are waiting. Strangers
    /// never do.
    /// </summary>
    public void InviteIdle(Channel channel)
    {
        var now = server.Loop.Time;
        foreach (var person in channel.Players.Where(p => p is { IsBot: false, IsInLobby: true, Seat: null }))
        {
            var inviter = server.Store.OnlyRead(() => channel.Players.FirstOrDefault(p =>
                p is { IsBot: true, Seat.Room: { IsListed: true, Match: null, IsFull: false } }
                    && KnowEachOther(person.Account, p.Account)));
            // At first only start the timer, so that the person can look around.
            if (inviter is null || nextInvitation.TryAdd(person.Account, now + BetweenInvitations / 5)
                || nextInvitation[person.Account] > now)
                continue;

            nextInvitation[person.Account] = now + BetweenInvitations;
            MemberArea.SendInvitation(inviter, person, Any(Data.Invitations));
        }
    }

    public void Chat(Player computer) => ChatArea.SayInChannel(computer, Any(Data.ChannelLines));
}
