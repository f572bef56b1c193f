namespace Ironveil.Client;

// The parts of a body that can be hit.
public partial class HitBox
{
    public enum Part
    {
        None = 0,
        Head = 1,
        Arm = 2,
        Leg = 3,
        Body = 4,
    }
}
