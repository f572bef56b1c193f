namespace Ironveil.Engine;

/// <summary>
/// Marks an object that a figure holds. Its position below the hand bone defines the grip of the right hand. The
/// figure rotates arm and hand so that the object points where the animation wants it. If the figure falls as a
/// ragdoll, the object drops to the ground beside the hand.
/// </summary>
public sealed class HeldItem : Component
{
    const float LengthWithoutMuzzle = 0.25f;

    /// <summary>
    /// The position of the left hand, as a direct child of the object. Without it that hand stays free.
    /// </summary>
    [Optional] public Transform? LeftHand;

    float? length;

    /// <summary>Only set while the figure is a ragdoll.</summary>
    DroppedItem? dropped;

    /// <summary>The distance from the grip to the muzzle in metres. Blades and grenades have a usual length.</summary>
    internal float Length =>
        length ??= ModelRenderer.FindBelow(Transform, "flame")?.LocalPosition.Z ?? LengthWithoutMuzzle;

    protected internal override void AfterFrame()
    {
        if (Owner.GetAbove<Figure>() is not { IsFallen: true } figure)
        {
            TakeBack();
            return;
        }

        dropped ??= new DroppedItem(Transform, figure, Length, figure.Get<Animator>()?.Controller?.Ground ?? 0);
        dropped.Update(Clock.Delta);
    }

    protected internal override void WhenDisabled() => TakeBack();

    /// <summary>Puts it into the hand again.</summary>
    void TakeBack()
    {
        dropped?.Restore();
        dropped = null;
    }
}
