using System.Numerics;

namespace Ironveil.Client;

/// <summary>Red carries an object home.</summary>
[Later]
public class PlunderMission
{
    public void ResultGame(bool result)
    {
    }

    public void GetObjectRun(ushort id)
    {
    }

    public void PlayerIsDeath(Vector3 position)
    {
    }
}
