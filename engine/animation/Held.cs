namespace Ironveil.Engine;

/// <summary>
/// Stands on a thing that is made to be held. Its place below the hand bone says how the right hand grips it; a figure
/// turns arm and hand so that the thing points where the animation wants it.
/// </summary>
public sealed class Held : Component
{
    /// <summary>Where the left hand's bone belongs, a direct child of the object; none leaves that hand free.</summary>
    [Optional] public Transform? LeftHand;
}
