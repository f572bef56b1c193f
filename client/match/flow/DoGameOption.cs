namespace Ironveil.Client;

/// <summary>Applies the player's shadow option to a scene, and removes its fog. For indoor maps.</summary>
public class DoGameOption : Component
{
    protected override void WhenStarted()
    {
        Game_Optione.instance.DoShadow();
        Quality.Fog = false;
    }

    protected override void WhenDestroyed() => Quality.Fog = true;
}
