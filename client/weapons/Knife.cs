namespace Ironveil.Client;

[Later]
public class Knife : Weapon
{
    /// <summary>Shown while the blade can hit.</summary>
    [Optional] public SceneObject? TrailEffect;
}
