namespace Ironveil.Client;

/// <summary>Applies the player's options to a scene.</summary>
public class DoGameOption : Component
{
    protected override void WhenStarted()
    {
        Game_Optione.instance.DoShadow();
        Quality.Fog = false;
    }
}
