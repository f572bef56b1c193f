namespace Ironveil.Client;

/// <summary>Red plants a bomb, blue defuses it.</summary>
[Later]
public class BlastingMission
{
    public void InstallBomb(int area)
    {
    }

    public void ReleaseBomb()
    {
    }

    public void AllMessage(int text)
    {
    }
}
