namespace Ironveil.Client;

/// <summary>The bar of the experience that the next rank takes.</summary>
public class ExperienceUI : UIBase
{
    /// <summary>Experience at which each rank ends.</summary>
    public static readonly int[] rankMaxPoint =
    [
        3499, 4055, 4666, 5338, 6077, 6890, 7785, 8769, 9852, 11042, 12352, 13793, 15378, 17121, 19039, 21149, 23469,
        26022, 28829, 31918, 35315, 39392, 44284, 50155, 57200, 65654, 75798, 87972, 102580, 120110, 141145, 166388,
        196680, 233029, 276649, 328993, 391805, 467180, 557630, 666169, 796417, 952714, 1140271, 1365339, 1635420,
        1959518, 2348436, 2815137, 3375178, 4047228, 4853687, 5821438, 6982739, 8376301, 10048575, 12055304, 14463379,
        17353068, 20820696, 24981849, 29975232, 35967292, 43157765, 51786331, 62140611, 74565747, 88233397, 103267812,
        119805668, 137997309, 158008115, 180020002, 204233077, 230867460, 300000000,
    ];

    [Optional] public Text? TextLevel;
    [Optional] public Text? TextExp;
    public Image ImageExp = null!;
    [Optional] public SceneObject? BackGround;

    /// <summary>Shows how far the player is.</summary>
    public void Init()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        var experience = Math.Max(0, user.kx_character.Sum(c => (long)c.exp));
        ImageExp.FillAmount = ShareOfRank(user.rank, experience);
    }

    /// <summary>How far a player of that rank is on his way to the next one; behind the last rank the bar is full.</summary>
    public static float ShareOfRank(int rank, long experience)
    {
        if (rank >= rankMaxPoint.Length)
            return 1;

        var start = rank <= 0 ? 0 : rankMaxPoint[rank - 1];
        return (experience - start) / (float)(rankMaxPoint[Math.Max(0, rank)] - start);
    }
}
