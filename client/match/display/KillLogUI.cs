namespace Ironveil.Client;

/// <summary>The kill feed.</summary>
public class KillLogUI : Component
{
    public KillLogItem[] killLogItems = [];

    /// <summary>The positions of the lines.</summary>
    public Transform[] killLogPos = [];

    protected override void WhenCreated()
    {
        foreach (var line in killLogItems)
            line.Owner.SetActive(false);
    }

    /// <param name="killer">Null if the zone of a survival match killed the player.</param>
    public void SetKillLogData(Character? killer, Character victim, string weaponName)
    {
        // If all lines are in use, reuse the first one.
        var index = Math.Max(0, Array.FindIndex(killLogItems, l => !l.Owner.Active));
        killLogItems[index].SetData(index, killer, victim, weaponName);
        killLogItems[index].Owner.SetActive(true);
    }

    /// <summary>Called when the local player has died. The feed already has a line for it.</summary>
    public void SetDeathLogData(Character killer, string weaponName)
    {
    }
}
