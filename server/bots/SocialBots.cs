using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// How bots interact with people outside of matches: they answer whispers, become friends, join clans or
/// accept applicants, and send invitations. They act after a short delay, and check the situation again first.
/// </summary>
public sealed class SocialBots
{
    /// <summary>The number of bots that apply when a clan looks for members.</summary>
    const int MaxApplicants = 3;

    /// <summary>
    /// After a match, a bot sends a friend request to people who have fewer friends than this.
    /// </summary>
    const int FriendLimit = 3;

    /// <summary>The time between two invitations of the same person, in seconds.</summary>
    const double InvitationInterval = 300;

    readonly LocalServer server;
    readonly Friendships friendships;
    readonly Clans clans;

    /// <summary>Conversations and clans in which an answer is being prepared.</summary>
    readonly HashSet<object> answering = [];

    /// <summary>How many answers a bot has given to a person.</summary>
    readonly Dictionary<(Account Bot, Account Person), int> answerCounts = [];

    /// <summary>When each person may be invited again.</summary>
    readonly Dictionary<Account, double> nextInvitation = [];

    public SocialBots(LocalServer server, Friendships friendships, Clans clans)
    {
        this.server = server;
        this.friendships = friendships;
        this.clans = clans;
        server.MatchEnded += (person, result) => AskForFriendship(person.Account, result.Fighter);
        server.PlayerLeft += player => nextInvitation.Remove(player.Account);
        // Planned actions are lost when the server stops, so plan them again at sign-in.
        server.SigningIn += RepeatApplications;
    }

    void RepeatApplications(Account account)
    {
        var appliedTo = server.Store.OnlyRead(() =>
            clans.All.Where(c => c.Applicants.Exists(a => a.Account == account.Number)).ToList());
        appliedTo.ForEach(clan => OnApplication(clan, account));
    }

    BotTexts Texts => server.BotPool.Texts;

    string PickLine(string[] lines) => lines[server.Random.Next(lines.Length)];

    /// <summary>Runs an action after a random delay between the given time and twice that time.</summary>
    void AfterDelay(double seconds, Action action) =>
        server.Loop.After(TimeSpan.FromSeconds(seconds * (1 + server.Random.NextDouble())), action);

    bool Exists(Account account) => server.Accounts.Find(account.Number) == account;

    bool Exists(Clan clan) => clans.Find(clan.Name) == clan;

    /// <summary>Answers once, even if more messages arrive in the meantime.</summary>
    void AnswerOnce(object conversation, Action answer)
    {
        if (answering.Add(conversation))
        {
            AfterDelay(1.2, () =>
            {
                answering.Remove(conversation);
                answer();
            });
        }
    }

    public void OnWhisper(Player bot, Account person) => AnswerOnce((bot.Account, person), () =>
    {
        if (server.FindPlayer(person) is not { } partner)
            return;

        var count = answerCounts.GetValueOrDefault((bot.Account, person)) + 1;
        answerCounts[(bot.Account, person)] = count;
        // After the greeting, a bot goes through the answers in order. Each bot starts with a different one.
        var line = count == 1
            ? PickLine(Texts.Greetings)
            : Texts.Answers[(bot.Id + count) % Texts.Answers.Length];
        ChatArea.Whisper(bot, partner, line);
    });

    public void OnClanChat(Clan clan) => AnswerOnce(clan, () =>
    {
        var bots = clans.OnlineMembers(clan).Where(p => p.IsBot).ToList();
        if (bots.Count == 0)
            return;

        var speaker = bots[server.Random.Next(bots.Count)];
        ChatArea.SayInClan(speaker, clans.OnlineMembers(clan), PickLine(Texts.ClanLines));
    });

    public void OnFriendRequest(Account bot, Account person) => AfterDelay(1.5, () =>
    {
        if (!Exists(person))
            return;

        JoinChannelOf(person, bot);
        if (friendships.AnswerRequest(bot, person, accepts: true))
            OnNewFriend(bot, person);
    });

    /// <summary>Brings a bot that is offline into a person's channel.</summary>
    void JoinChannelOf(Account person, Account bot)
    {
        if (server.FindPlayer(bot) is null && server.FindPlayer(person)?.Channel is { IsFull: false } channel)
            server.Lobbies.First(l => l.Channels.Contains(channel)).BotsOf(channel).AddBot(bot);
    }

    /// <summary>If the bot is in a clan and the person isn't, the person gets an invitation to that clan.</summary>
    public void OnNewFriend(Account bot, Account person) => AfterDelay(20, () =>
    {
        if (!person.Friends.Contains(bot.Number) || server.FindPlayer(person) is not { } guest)
            return;

        if (clans.Of(person) is not null || clans.Of(bot) is not { IsFull: false } clan)
            return;

        // Bots only invite people to clans whose master is a bot.
        if (clan.Invited.Contains(person.Number) || clans.AccountOf(clan.Master) is not { IsBot: true } master)
            return;

        var isOfficer = clans.LedBy(bot, GradeInClan.GRADE_STEP) is not null;
        clans.Invite(clan, isOfficer ? bot : master, guest);
    });

    void AskForFriendship(Account person, Fighter fighter)
    {
        var needsFriends = person.Friends.Count < FriendLimit && person.FriendRequests.Count == 0;
        // Only after one of three matches.
        if (!needsFriends || server.Random.Next(3) > 0)
            return;

        // Team mates come first.
        var bot = fighter.Match.Players.Where(f => f.Player.IsBot).OrderBy(f => f.IsEnemy(fighter)).FirstOrDefault();
        if (bot is not null)
            friendships.SendRequest(bot.Player.Account, person);
    }

    /// <summary>If the clan's master is a bot, every applicant is accepted.</summary>
    public void OnApplication(Clan clan, Account person) => AfterDelay(2, () =>
    {
        if (Exists(clan) && clans.AccountOf(clan.Master) is { IsBot: true })
            clans.Decide(clan, person, accepts: true);
    });

    public void OnInvitation(Clan clan, Account bot) => AfterDelay(1.5, () => Join(clan, bot, isInvited: true));

    /// <summary>
    /// When a clan is new or advertises, some bots without a clan apply, first those who are online.
    /// </summary>
    public void OnRecruitmentNotice(Clan clan)
    {
        for (var i = 1; i <= MaxApplicants; i++)
        {
            AfterDelay(2 * i, () =>
            {
                var candidates = server.Accounts.All.Where(a => a is { IsBot: true, ClanName: "" }
                    && MayJoin(clan, a, isInvited: false));
                if (clan.Applicants.Count < MaxApplicants
                    && candidates.MaxBy(a => server.FindPlayer(a) is not null) is { } bot)
                    Join(clan, bot, isInvited: false);
            });
        }
    }

    bool MayJoin(Clan clan, Account bot, bool isInvited) =>
        Exists(clan) && clans.CheckJoin(clan, bot, isInvited) == ERR_CLAN_JOIN_CODE.CLAN_JOIN_SUCCESS;

    void Join(Clan clan, Account bot, bool isInvited)
    {
        if (MayJoin(clan, bot, isInvited))
            clans.Apply(clan, bot, isInvited);
    }

    /// <summary>Whether a bot is a person's friend or in the same clan.</summary>
    public static bool KnowEachOther(Account person, Account bot) =>
        person.Friends.Contains(bot.Number) || person.ClanName.Length > 0 && person.ClanName == bot.ClanName;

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
            if (inviter is null)
                continue;

            // At first only start the timer, so that the person can look around.
            var isFirstTime = nextInvitation.TryAdd(person.Account, now + InvitationInterval / 5);
            if (isFirstTime || nextInvitation[person.Account] > now)
                continue;

            nextInvitation[person.Account] = now + InvitationInterval;
            MemberArea.SendInvitation(inviter, person, PickLine(Texts.Invitations));
        }
    }

    public void Chat(Player bot) => ChatArea.SayInChannel(bot, PickLine(Texts.ChannelLines));
}
