namespace Ironveil.Client;

/// <summary>Who killed whom.</summary>
public class KillLogUI : Component
{
    public KillLogItem[] killLogItems = [];

    /// <summary>Where each line stands.</summary>
    public Transform[] killLogPos = [];

    protected override void WhenCreated()
    {
        foreach (var line in killLogItems)
            line.Owner.SetActive(false);
    }

    /// <param name="killer">None when the zone of a survival match killed.</param>
    public void SetKillLogData(Character? killer, Character victim, string weaponName)
    {
        // With all lines taken, the first one makes room.
        var index = Math.Max(0, Array.FindIndex(killLogItems, l => !l.Owner.Active));
        killLogItems[index].SetData(index, killer, victim, weaponName);
        killLogItems[index].Owner.SetActive(true);
    }

    public void SetDeathLogData(Character killer, string weaponName)
    {
    }
}
