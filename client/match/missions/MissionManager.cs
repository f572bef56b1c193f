namespace Ironveil.Client;

/// <summary>The missions of team matches.</summary>
[Later]
public class MissionManager : SingleTon<MissionManager>
{
    public BlastingMission _BlastingMission { get; } = new();

    public EscapeMission _EscapeMission { get; } = new();

    public PlunderMission _PlunderMission { get; } = new();

    public EGameModeType eGameModeType { get; set; } = EGameModeType.INVALID_MODE_TYPE;

    public void SettingMap()
    {
    }

    public void SettingInit()
    {
    }

    /// <summary>Every frame, for the own player.</summary>
    public void Update()
    {
    }

    public void MissionRoundStart()
    {
    }

    public void MissionRoundEnd()
    {
    }

    public void DeathDuringMission()
    {
    }
}
