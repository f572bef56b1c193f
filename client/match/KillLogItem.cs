namespace Ironveil.Client;

/// <summary>A kill.</summary>
[Later]
public class KillLogItem : Component
{
    public Image weaponImg = null!;
    public Text uiKiller = null!;
    public Text uiVictim = null!;

    [NotStored] public int posIndex;

    /// <summary>Seconds it has been shown.</summary>
    [NotStored] public float time;
}
