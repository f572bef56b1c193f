namespace Ironveil.Client;

/// <summary>
/// The missions of team and clan rooms. In other rooms, and on maps without markers, it does nothing.
/// </summary>
public class MissionManager : SingleTon<MissionManager>
{
    public BlastingMission _BlastingMission { get; } = new();

    public EscapeMission _EscapeMission { get; } = new();

    public PlunderMission _PlunderMission { get; } = new();

    /// <summary>Survival has no missions.</summary>
    [Unused] public SurvivorMIssion _SurvivorMIssion { get; } = new();

    public EGameModeType eGameModeType { get; set; } = EGameModeType.INVALID_MODE_TYPE;

    static Character? LocalPlayer => Character.MyPlayer.OrNull();

    Mission? Current =>
        eGameModeType.HasMissions() && Of(LocalPlayer?.GetMISSIONMODE()) is { IsOnMap: true } mission ? mission : null;

    Mission? Of(eMISSIONMODE? mode) => mode switch
    {
        eMISSIONMODE.BLASTING => _BlastingMission,
        eMISSIONMODE.ESCAPE => _EscapeMission,
        eMISSIONMODE.PLUNDER => _PlunderMission,
        _ => null,
    };

    /// <summary>Selects the mission of the room's map, and puts its markers on the map.</summary>
    public void SettingMap()
    {
        var mission = MapMissions.Of(UserInfo.instance.myStats.gameRoomData.map);
        if (!eGameModeType.HasMissions() || mission == eMISSIONMODE.NONE || LocalPlayer is not { } player)
            return;

        player.PlayData.eMISSIONMODE = mission;
        MissionItem.PutOnMap(mission);
    }

    /// <summary>Called once, while the match loads. This also starts the first round.</summary>
    public void SettingInit()
    {
        Current?.Begin();
        Current?.StartRound();
    }

    /// <summary>
    /// Runs in every frame of a round, also while the local player is dead. Spectators don't take part, whatever the
    /// team of their slot.
    /// </summary>
    public void Update()
    {
        if (LocalPlayer is { isObserver: false } player)
            Current?.Check(player);
    }

    /// <summary>Called at the start of each later round.</summary>
    public void MissionRoundStart() => Current?.StartRound();

    public void MissionRoundEnd() => Current?.EndRound();

    public void DeathDuringMission() => Current?.Die();
}
