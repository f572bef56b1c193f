using System.Numerics;

namespace Ironveil.Client;

/// <summary>Processes the servers' messages during a match. Important changes are raised as events.</summary>
public static partial class InGameReceive
{
    /// <summary>The killer, the victim, the weapon, and the killer's number of kills.</summary>
    public static event Action<ushort, ushort, string, int>? KillEvent;
    public static event Action? GameStopEvent;

    /// <summary>The winner.</summary>
    public static event Action<eTEAMFLAG>? RoundEndEvent;
    public static event Action<Character>? ExitPlayerEvent;

    /// <summary>Somebody joins a running match.</summary>
    public static event Action<ushort>? IntrusionPlayerEvent;

    /// <summary>The match server has accepted the player with this id.</summary>
    public static event Action<ushort>? DediServerConnectSuccessEvent;

    /// <summary>The player who planted a bomb, and the site.</summary>
    public static event Action<ushort, int>? MissionObjectInstallEvent;

    /// <summary>The player who defused the bomb.</summary>
    public static event Action<ushort>? MissionObjectDismantlingEvent;
    public static event Action? MissionObjectExplosionEvent;

    /// <summary>Whether red has escaped.</summary>
    public static event Action<bool>? MissionObjectEscapeEvent;

    /// <summary>Whether the case was delivered.</summary>
    public static event Action<bool>? MissionObjectPlunderResultEvent;

    /// <summary>Whether the case is being carried, the carrier and the position.</summary>
    public static event Action<bool, ushort, Vector3>? MissionObjectPlunderRunEvent;

    /// <summary>The new host of the room.</summary>
    public static event Action<ushort>? CaptainChangeEvent;

    /// <summary>The rounds won by blue and by red.</summary>
    public static event Action<int, int>? RefreshTeamWinInfoEvent;

    /// <summary>The state of the match has arrived, because the local player has joined late.</summary>
    public static event Action? RefreshKillInfoEvent;
    public static event Action? GameStartEvent;

    /// <summary>The local player has joined late.</summary>
    public static event Action? IntrusionWaitEvent;

    /// <summary>The length of the match in seconds.</summary>
    public static event Action<float>? TimerStartEvent;
    public static event Action? GameRoundStartEvent;

    static InGameReceive() => Host.Resetting += () =>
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

    /// <summary>The character of a participant by id; null for 0.</summary>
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

    /// <summary>Practice has no match server, so the match itself reports that the player was accepted.</summary>
    public static void ConnectedToDedicateServer(ushort id) => DediServerConnectSuccessEvent?.Invoke(id);

    /// <summary>Callback for a message box: leaves the match.</summary>
    public static void GoToLobby(bool isOK)
    {
        if (!isOK)
            return;

        Network_Ingame.LeaveMatch();
        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    public static void BackToTitle(bool isOK) => Network_Ingame.BackToTitle(isOK);

    /// <summary>The lobby server confirms that the match continues.</summary>
    public static void Ingame_Possible_check() => Ingame.Instance.OrNull()?.start_DedicatedConnect();
}
