using System.Numerics;

namespace Ironveil.Client;

public partial class PlayerMove
{
    /// <summary>Where the server last saw another player.</summary>
    [NotStored] public Vector3 TargetPosition = NotInput;
    [NotStored] public Vector3 TargetAngle = NotInput;

    /// <summary>A report of another player's move.</summary>
    public void OtherTick(Vector3 pos, Vector3 rot, Vector3 dir)
    {
    }
}
