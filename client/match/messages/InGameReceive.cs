using System.Numerics;

namespace Ironveil.Client;

/// <summary>What the servers tell during a match. Turning points of the match go out as events.</summary>
public static partial class InGameReceive
{
    /// <summary>Killer, dead, weapon, kills of the killer.</summary>
    public static event Action<ushort, ushort, string, int>? KillEvent;
    public static event Action? GameStopEvent;
    /// <summary>The winner.</summary>
    public static event Action<eTEAMFLAG>? RoundEndEvent;
    public static event Action<Character>? ExitPlayerEvent;
    /// <summary>Somebody joins a running match.</summary>
    public static event Action<ushort>? IntrusionPlayerEvent;
    /// <summary>The match server knows the player with this id.</summary>
    public static event Action<ushort>? DediServerConnectSuccessEvent;
    /// <summary>Who planted a bomb, and in which area.</summary>
    public static event Action<ushort, int>? MissionObjectInstallEvent;
    public static event Action<ushort>? MissionObjectDismantlingEvent;
    public static event Action? MissionObjectExplosionEvent;
    public static event Action<bool>? MissionObjectEscapeEvent;
    public static event Action<bool>? MissionObjectPlunderResultEvent;
    /// <summary>Whether the object is carried, by whom, and where it is.</summary>
    public static event Action<bool, ushort, Vector3>? MissionObjectPlunderRunEvent;
    public static event Action<ushort>? CaptainChangeEvent;
    /// <summary>Rounds of blue and of red.</summary>
    public static event Action<int, int>? RefreshTeamWinInfoEvent;
    public static event Action? RefreshKillInfoEvent;
    public static event Action? GameStartEvent;
    /// <summary>The player joined late.</summary>
    public static event Action? IntrusionWaitEvent;
    /// <summary>Seconds of the match.</summary>
    public static event Action<float>? TimerStartEvent;
    public static event Action? GameRoundStartEvent;

    static InGameReceive() => Host.Forgetting += () =>
    {
        KillEvent = null;
        GameStopEvent = null;
        RoundEndEvent = null;
        ExitPlayerEvent = null;
        IntrusionPlayerEvent = null;
        DediServerConnectSuccessEvent = null;
        MissionObjectInstallEvent = null;
        MissionObjectDismantlingEvent = null;
        MissionObjectExplosionEvent = null;
        MissionObjectEscapeEvent = null;
        MissionObjectPlunderResultEvent = null;
        MissionObjectPlunderRunEvent = null;
        CaptainChangeEvent = null;
        RefreshTeamWinInfoEvent = null;
        RefreshKillInfoEvent = null;
        GameStartEvent = null;
        IntrusionWaitEvent = null;
        TimerStartEvent = null;
        GameRoundStartEvent = null;
    };

    /// <summary>A character that takes part, by its id; null for 0.</summary>
    public static Character? Find(ushort id)
    {
        if (id == 0)
            return null;

        foreach (var character in PoolingManager.Character.GetList())
        {
            if (character.Id == id)
                return character;
        }

        return null;
    }

    /// <summary>Practice has no match server: the match itself says that the player is known.</summary>
    public static void ConnectedToDedicateServer(ushort id) => DediServerConnectSuccessEvent?.Invoke(id);

    /// <summary>Answer to a message box: leaves the match.</summary>
    public static void GoToLobby(bool isOK)
    {
        if (!isOK)
            return;

        Network_Ingame.LeaveMatch();
        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    public static void BackToTitle(bool isOK) => Network_Ingame.BackToTitle(isOK);

    /// <summary>The lobby server says that the match may go on.</summary>
    public static void Ingame_Possible_check() => Ingame.Instance.OrNull()?.start_DedicatedConnect();
}
