using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Converts the channels of a pose to positions and rotations of objects.</summary>
abstract class AnimationRig
{
    /// <summary>Creates the rig that a controller names, bound to the objects below the animator's object.</summary>
    public static AnimationRig For(AnimatorController controller, Animator animator) => controller.Rig switch
    {
        "Body" => new BodyRig(controller.Channels, animator, controller.Ground),
        "Hands" => new HandsRig(controller.Channels, animator.Transform),
        _ => new ObjectRig(controller.Channels, animator.Transform),
    };

    /// <summary>Called when the animator was enabled again, possibly in another place.</summary>
    public virtual void Restart()
    {
    }

    /// <summary>Runs in every frame before the states are chosen, while the objects still have their last pose.</summary>
    public virtual void Update(float delta)
    {
    }

    public abstract void Apply(ReadOnlySpan<Vector3> pose);

    /// <summary>The names that an enum's channels have in clip files. They start with a lower-case letter.</summary>
    protected static string[] NamesOf<T>() where T : struct, Enum =>
        Array.ConvertAll(Enum.GetNames<T>(), name => char.ToLowerInvariant(name[0]) + name[1..]);
}
