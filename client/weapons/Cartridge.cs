using System.Numerics;

namespace Ironveil.Client;

/// <summary>An empty cartridge that is ejected from a gun.</summary>
public class Cartridge : Effect
{
    /// <summary>The distance in metres from which it can't be heard.</summary>
    const float Distance = 20;

    /// <summary>The maximum torque about each axis, in newton metres.</summary>
    const float MaxTorque = 300;

    /// <summary>Whether the gun ejects large cartridges that bounce on the ground.</summary>
    public static bool IsBig(Weapon weapon) => weapon.OriginName.Contains("AA-12");

    static string NameFor(Weapon weapon) => IsBig(weapon) ? "CartridgeBig" : "eff_bullet_shell_001";

    /// <summary>Ejects a large cartridge, which flies and bounces on its own.</summary>
    public static void Create(Vector3 velocity, Vector3 position, Vector3 forward, Weapon weapon)
    {
        if (PoolingManager.Effect.Create(NameFor(weapon), position) is not { } shell)
            return;

        static float RandomTorque() => Random.Shared.Between(-MaxTorque, MaxTorque);
        shell.SetDistance(Distance);
        shell.Transform.Forward = forward;
        if (shell.Get<Body>() is not { } body)
            return;

        body.Velocity = velocity;
        body.AddTorque(new Vector3(RandomTorque(), RandomTorque(), RandomTorque()));
    }

    /// <summary>Ejects a small cartridge, whose flight is an animation attached to the gun.</summary>
    public static void Create(Transform parents, Weapon weapon, bool isLeft)
    {
        var shell = PoolingManager.Effect.Create(NameFor(weapon), parents, search: true)?.Transform;
        // The left gun of a pair ejects to the other side.
        if (shell is { ChildCount: > 0 } && shell.Child(0).ChildCount > 0)
            shell.Child(0).Child(0).LocalScale = new Vector3(1, 1, isLeft ? -1 : 1);
    }
}
