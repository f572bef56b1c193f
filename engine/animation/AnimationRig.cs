using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Turns the channels of a pose into places and turns of objects.</summary>
abstract class AnimationRig
{
    /// <summary>The rig that a controller names, bound to the objects below the animator's own.</summary>
    public static AnimationRig For(AnimatorController controller, Transform root) => controller.Rig switch
    {
        "Body" => new BodyRig(controller.Channels, root),
        "Hands" => new HandsRig(controller.Channels, root),
        _ => new ObjectRig(controller.Channels, root),
    };

    public abstract void Apply(ReadOnlySpan<Vector3> pose);
}
