namespace Ironveil.Client;

/// <summary>Points to the safe zone of the survival mode.</summary>
[Later]
public class Survivor_MagneticArrow : Component
{
    /// <summary>Shown while the player stands outside and takes damage.</summary>
    [Optional] public SceneObject? MagDamage;
}
