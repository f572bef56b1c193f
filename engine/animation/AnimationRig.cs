using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Converts the channels of a pose to positions and rotations of objects.</summary>
abstract class AnimationRig
{
    /// <summary>Creates the rig that a controller names, bound to the objects below the animator's object.</summary>
    public static AnimationRig For(AnimatorController controller, Transform root) => controller.Rig switch
    {
        "Body" => new BodyRig(controller.Channels, root),
        "Hands" => new HandsRig(controller.Channels, root),
        _ => new ObjectRig(controller.Channels, root),
    };

    public abstract void Apply(ReadOnlySpan<Vector3> pose);
}
