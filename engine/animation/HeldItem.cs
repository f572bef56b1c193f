namespace Ironveil.Engine;

/// <summary>
/// Marks an object that a figure holds. Its position below the hand bone defines the grip of the right hand. The
/// figure rotates arm and hand so that the object points where the animation wants it.
/// </summary>
public sealed class HeldItem : Component
{
    /// <summary>
    /// The position of the left hand, as a direct child of the object. Without it that hand stays free.
    /// </summary>
    [Optional] public Transform? LeftHand;
}
