using System.Numerics;

namespace Ironveil.Client;

/// <summary>A shell that flies out of a gun.</summary>
[Later]
public class Cartridge : Effect
{
    public static void Create(Vector3 velocity, Vector3 position, Vector3 forward, Weapon weapon)
    {
    }

    public static void Create(Transform parents, Weapon weapon, bool isLeft)
    {
    }
}
