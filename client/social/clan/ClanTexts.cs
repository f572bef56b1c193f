namespace Ironveil.Client;

/// <summary>Texts about clans, the same on every screen.</summary>
public static class ClanTexts
{
    /// <summary>The title of all messages about clans.</summary>
    public const int Title = 1500;

    /// <summary>The names of the minimum ranks that a clan can require.</summary>
    static readonly int[] Limits = [51, 56, 59, 63, 66];

    public static int LimitCount => Limits.Length;

    static string Text(int id) => TLanguageManager.GetText(id);

    public static string SetGradeInClan(GradeInClan grade) => grade switch
    {
        GradeInClan.GRADE_AWAITER => Text(1560),
        GradeInClan.GRADE_REGULAR => Text(1555),
        GradeInClan.GRADE_STEP => Text(1554),
        GradeInClan.GRADE_ADMIN => Text(1504),
        _ => "",
    };

    public static Color SetColorGrade(GradeInClan grade) => grade switch
    {
        GradeInClan.GRADE_ADMIN => new Color(1, 0.7529412f, 0),
        GradeInClan.GRADE_STEP => new Color(0.6156863f, 0.7647059f, 0.9019608f),
        _ => Color.White,
    };

    public static string SetLimitGrade(int limit) => limit < Limits.Length ? Text(Limits[limit]) : "";

    public static string LimitSentence(int limit) => UIUtil.GetLanguageText(1559, SetLimitGrade(limit));

    /// <summary>Whether the master must approve new members.</summary>
    public static string SetClanJoinKind(int kind) => kind switch { 0 => "Y", 1 => "N", _ => "" };

    public static string JoinKindSentence(int kind) => Text(kind == 0 ? 1507 : 1518);

    public static string Rank(uint rank) => rank == 0 ? "-" : Numbers.Whole(rank);

    public static string Games(long games) => Numbers.Whole(games) + Text(1529);

    public static string Wins(uint wins) => Numbers.Whole(wins) + Text(1530);

    public static string Losses(uint losses) => Numbers.Whole(losses) + Text(1531);

    public static string Record(uint wins, uint losses) => $"{Wins(wins)} {Losses(losses)}";

    /// <summary>Converts yyyymmdd to yyyy.mm.dd. Shorter numbers stay unchanged.</summary>
    public static string Date(int date)
    {
        var digits = Numbers.Whole(date);
        return digits.Length < 7 ? digits : digits.Insert(6, ".").Insert(4, ".");
    }
}
