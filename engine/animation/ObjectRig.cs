using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Animates objects by name: the channel "Lid.turn" rotates the object Lid below the animator. "at" is the position,
/// "shift" the offset from the position in the template, "size" the scale, and "opacity" (x) the opacity of an object
/// on a screen. A channel without a name refers to the animator's own object.
/// </summary>
sealed class ObjectRig : AnimationRig
{
    readonly List<Action<Vector3>?> setters = [];

    /// <summary>Ignores the named channels, which another rig uses.</summary>
    public ObjectRig(List<string> channels, Transform root, params ReadOnlySpan<string> except)
    {
        foreach (var channel in channels)
            setters.Add(except.Contains(channel) ? null : SetterFor(channel, root));
    }

    static Action<Vector3>? SetterFor(string channel, Transform root)
    {
        var dot = channel.LastIndexOf('.');
        var target = dot < 0 ? root : ModelRenderer.FindBelow(root, channel[..dot]);
        if (target is null)
        {
            Log.Warning($"{root.Owner.Name}: no object for the channel {channel}");
            return null;
        }

        var restPosition = target.LocalPosition;
        switch (channel[(dot + 1)..])
        {
            case "at":
                return value => target.LocalPosition = value;
            case "shift":
                return value => target.LocalPosition = restPosition + value;
            case "turn":
                return value => target.LocalEuler = value;
            case "size":
                return value => target.LocalScale = value;
            case "opacity" when target is UiRect rect:
                return value => rect.Opacity = value.X;
            default:
                Log.Warning($"{root.Owner.Name}: the channel {channel} doesn't exist");
                return null;
        }
    }

    public override void Apply(ReadOnlySpan<Vector3> pose)
    {
        for (var i = 0; i < pose.Length; i++)
            setters[i]?.Invoke(pose[i]);
    }
}
