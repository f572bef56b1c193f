using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The stored data of a clan. It always has exactly one master. Members are only changed through <see cref="Clans"/>.
/// </summary>
public sealed class Clan : Row
{
    public const int MaxMembers = 50;

    /// <summary>The minimum ranks that a clan can require, indexed by <see cref="Limit"/>.</summary>
    public static readonly int[] LowestRanks = [0, 5, 20, 40, 55];

    /// <summary>Never changes.</summary>
    public string Name { get; set => field = Touch(value); } = "";

    public DateTimeOffset Founded { get; set => field = Touch(value); }

    /// <summary>The emblem of the clan.</summary>
    public int Mark { get; set => field = Touch(value); }

    /// <summary>Which of the <see cref="LowestRanks"/> applies to new members.</summary>
    public int Limit { get; set => field = Touch(value); }

    /// <summary>Whether players can join without the master's approval.</summary>
    public bool IsOpen { get; set => field = Touch(value); }

    /// <summary>The notice for members.</summary>
    public string Notice { get; set => field = Touch(value); } = "";

    /// <summary>The advert for players who are looking for a clan.</summary>
    public string Call { get; set => field = Touch(value); } = "";

    public int Games { get; set => field = Touch(value); }

    public int Wins { get; set => field = Touch(value); }

    public int Losses { get; set => field = Touch(value); }

    public int Points { get; set => field = Touch(value); }

    /// <summary>In the order in which they joined.</summary>
    public List<ClanMember> Members { get => Touch(field); set => field = Touch(value); } = [];

    public List<ClanApplicant> Applicants { get => Touch(field); set => field = Touch(value); } = [];

    /// <summary>Account numbers of invited players, who can join without approval.</summary>
    public List<int> Invited { get => Touch(field); set => field = Touch(value); } = [];

    public ClanMember Master => Members.First(m => m.Grade == GradeInClan.GRADE_ADMIN);

    public bool IsFull => Members.Count >= MaxMembers;

    /// <summary>Returns null if the account is not a member.</summary>
    public ClanMember? Find(Account? account) => Members.Find(m => m.Account == account?.Number);

    public bool Admits(Account account) => account.Rank >= LowestRanks[Limit];

    protected internal override bool IsValid() =>
        Name.Length > 0 && Limit >= 0 && Limit < LowestRanks.Length
            && Members.Count(m => m?.Grade == GradeInClan.GRADE_ADMIN) == 1;
}

/// <summary>A member, and their results in this clan's matches.</summary>
public sealed class ClanMember : SavedObject
{
    /// <summary>The account number.</summary>
    public int Account { get; set; }

    public GradeInClan Grade { get; set; } = GradeInClan.GRADE_REGULAR;

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public int Assists { get; set; }

    public int RifleKills { get; set; }

    public int SniperKills { get; set; }

    public int GrenadeKills { get; set; }
}

public sealed class ClanApplicant : SavedObject
{
    /// <summary>The account number.</summary>
    public int Account { get; set; }

    public DateTimeOffset Since { get; set; }
}
