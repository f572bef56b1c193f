using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Converts the channels of a pose to positions and rotations of objects.</summary>
abstract class AnimationRig
{
    /// <summary>Creates the rig that a controller names, bound to the objects below the animator's object.</summary>
    public static AnimationRig For(AnimatorController controller, Transform root) => controller.Rig switch
    {
        "Body" => new BodyRig(controller.Channels, root, controller.Ground),
        "Hands" => new HandsRig(controller.Channels, root),
        _ => new ObjectRig(controller.Channels, root),
    };

    public abstract void Apply(ReadOnlySpan<Vector3> pose);

    /// <summary>The names that an enum's channels have in clip files. They start with a lower-case letter.</summary>
    protected static string[] NamesOf<T>() where T : struct, Enum =>
        Array.ConvertAll(Enum.GetNames<T>(), name => char.ToLowerInvariant(name[0]) + name[1..]);
}
