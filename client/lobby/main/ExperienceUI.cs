namespace Ironveil.Client;

/// <summary>The progress bar towards the next rank.</summary>
public class ExperienceUI : UIBase
{
    /// <summary>The experience at which each rank ends.</summary>
    public static int[] rankMaxPoint => Ranks.Ends;

    // No template sets the optional parts at the moment.
    [Optional, Unused] public Text? TextLevel;
    [Optional, Unused] public Text? TextExp;
    public Image ImageExp = null!;
    [Optional, Unused] public SceneObject? BackGround;

    /// <summary>Updates the player's progress.</summary>
    public void Init()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        var experience = Math.Max(0, user.kx_character.Sum(c => (long)c.exp));
        ImageExp.FillAmount = ShareOfRank(user.rank, experience);
    }

    /// <summary>
    /// The progress from a rank to its end, which the highest rank has too. The bar is full for a rank that the table
    /// doesn't have.
    /// </summary>
    public static float ShareOfRank(int rank, long experience)
    {
        if (rank >= rankMaxPoint.Length)
            return 1;

        var start = rank <= 0 ? 0 : rankMaxPoint[rank - 1];
        return (experience - start) / (float)(rankMaxPoint[Math.Max(0, rank)] - start);
    }
}
