namespace Ironveil.Client;

/// <summary>A rifle with a scope.</summary>
[Later]
public class Sniper : Gun
{
    /// <summary>The scope is open.</summary>
    public bool IsZoom { get; private set; }

    public void Zoom(bool value)
    {
    }

    /// <summary>Whether the rifle with this animator cycles a bolt after each shot.</summary>
    public static bool CheckBoltaction(string animatorName) => false;
}
