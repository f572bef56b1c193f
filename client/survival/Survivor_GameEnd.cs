namespace Ironveil.Client;

/// <summary>The end of a survival match on the result screen.</summary>
[Later]
public class Survivor_GameEnd : Component
{
    public void init()
    {
    }

    /// <param name="index">Place, from 0.</param>
    public static int Rank_Point(int index) => -1;

    public static int Rank_Sp(int index) => -1;

    public static int Rank_SurvivorPoint(int index) => -1;
}
