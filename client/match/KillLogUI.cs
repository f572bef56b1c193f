/*
 * Holds the kill log's rows and their places; only SetKillLogData accepts a null killer.
 */
namespace Ironveil.Client;

/// <summary>Who killed whom.</summary>
[Later]
public class KillLogUI : Component
{
    public KillLogItem[] killLogItems = [];
    public Transform[] killLogPos = [];

    public void SetKillLogData(Character? killer, Character victim, string weaponName)
    {
    }

    public void SetDeathLogData(Character killer, string weaponName)
    {
    }
}
