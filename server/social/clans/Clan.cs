using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A clan as it is kept. It has exactly one master; all changes of who is in it go through <see cref="Clans"/>.</summary>
public sealed class Clan : Row
{
    public const int MostMembers = 50;

    /// <summary>The lowest rank that may join, by <see cref="Limit"/>.</summary>
    public static readonly int[] LowestRanks = [0, 5, 20, 40, 55];

    /// <summary>Never changes.</summary>
    public string Name { get; set => field = Use(value); } = "";

    public DateTimeOffset Founded { get; set => field = Use(value); }

    /// <summary>The emblem that stands for it.</summary>
    public int Mark { get; set => field = Use(value); }

    public int Limit { get; set => field = Use(value); }

    /// <summary>Takes everybody in without asking the master.</summary>
    public bool IsOpen { get; set => field = Use(value); }

    /// <summary>For the members.</summary>
    public string Notice { get; set => field = Use(value); } = "";

    /// <summary>For those who look for a clan.</summary>
    public string Call { get; set => field = Use(value); } = "";

    public int Games { get; set => field = Use(value); }

    public int Wins { get; set => field = Use(value); }

    public int Losses { get; set => field = Use(value); }

    public int Points { get; set => field = Use(value); }

    /// <summary>In the order in which they came.</summary>
    public List<ClanMember> Members { get => Use(field); set => field = Use(value); } = [];

    public List<ClanApplicant> Applicants { get => Use(field); set => field = Use(value); } = [];

    /// <summary>Numbers of the accounts that may come in without asking.</summary>
    public List<int> Invited { get => Use(field); set => field = Use(value); } = [];

    public ClanMember Master => Members.First(m => m.Grade == GradeInClan.GRADE_ADMIN);

    public bool IsFull => Members.Count >= MostMembers;

    public ClanMember? Find(Account? account) => Members.Find(m => m.Account == account?.Number);

    public bool Admits(Account account) => account.Rank >= LowestRanks[Limit];

    protected internal override bool IsSound() =>
        Name.Length > 0 && Limit >= 0 && Limit < LowestRanks.Length && Members.Count(m => m?.Grade == GradeInClan.GRADE_ADMIN) == 1;
}

/// <summary>A member, and what he has done in this clan's matches.</summary>
public sealed class ClanMember : Kept
{
    public int Account { get; set; }

    public GradeInClan Grade { get; set; } = GradeInClan.GRADE_REGULAR;

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public int Assists { get; set; }

    public int RifleKills { get; set; }

    public int SniperKills { get; set; }

    public int GrenadeKills { get; set; }
}

public sealed class ClanApplicant : Kept
{
    public int Account { get; set; }

    public DateTimeOffset Since { get; set; }
}
