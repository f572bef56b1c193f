using System.Numerics;

namespace Ironveil.Client;

// The course of a match as reported by the servers.
public partial class Ingame
{
    static MissionManager Missions => MissionManager.Instance;

    /// <summary>
    /// Whether the lobby server has let the local player into the match. From then on, it counts a result for them.
    /// </summary>
    bool hasJoined;

    static Character? Player => Character.MyPlayer.OrNull();

    public void GameStart()
    {
        hasJoined = true;
        InputBlock.All = false;
        InGameSend.ReadyToSend = true;
        UIManager.instance.CloseUI(eUItype.NoticeUI);
        if (ingameUI == null)
            ingameUI = InGameUI.instance;

        RadioBrief();
        ShowGoal();
        if (CurrentGameMode.IsPractice())
            ingameUI?.weaponInfoUI?.AppearChangeBtn(active: true);

        if (CurrentGameMode == EGameModeType.MODETYPE_TUTORIAL)
            StartTutorial();

        InputManager.ClearTouchEvent();
        if (CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR && Player is { } player)
            ReportPosition(player);
    }

    /// <summary>
    /// Sends the player's position, so that the others know it before the player moves for the first time.
    /// </summary>
    static void ReportPosition(Character player)
    {
        var slightMovement = new Vector3(0.1f, 0, 0);
        var aimAngle = player._PlayerCamera?.GetAimAngle ?? 0;
        InGameSend.CharacterMove(player.Transform.Position, player.Transform.Euler, slightMovement, aimAngle);
    }

    void StartTutorial()
    {
        const int kills = 3;
        Tutorial.Instance.TargetDeath = 0;
        ingameUI?.miniScoreUI?.InitMiniScore(CurrentGameMode, kills, _gameTime: 0);
        UIManager.instance.GetUI<Tutorial_Manager>(true)?.Tutorial_IngameInfo();
    }

    /// <summary>
    /// Shows the player's team and the goal of the match or round. Dead players and spectators see it too, because they
    /// watch. The lobby explains survival.
    /// </summary>
    void ShowGoal()
    {
        if (CurrentGameMode.IsPractice() || CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR)
            return;

        const int blueText = 5008, redText = 5009;
        var goal = UIBase.GetLanguageText(GoalTexts.Of(CurrentGameMode, Room.map));
        if (CurrentGameMode.HasTeams() && Player is { isObserver: false } player)
            goal = UIBase.GetLanguageText(player.GetTeamFlag() == eTEAMFLAG.BLUETEAM ? blueText : redText) + "\n" + goal;

        // One sentence per line. Otherwise, the last word often stands alone.
        MissionUI.ShowGoal(goal.Replace(". ", ".\n"));
    }

    /// <summary>Gives the team its orders, in modes with missions.</summary>
    void RadioBrief()
    {
        if (Player is not { } player || !CurrentGameMode.HasMissions())
            return;

        var team = player.GetTeamFlag() == eTEAMFLAG.BLUETEAM ? "blue" : "red";
        var mission = player.GetMISSIONMODE() switch
        {
            eMISSIONMODE.BLASTING => "destroy",
            eMISSIONMODE.ESCAPE => "escape",
            eMISSIONMODE.PLUNDER => "takeback",
            _ => null,
        };
        if (mission is not null)
            Effect.Radio($"{mission}_{team}_brief");
    }

    /// <param name="GameTime">In seconds.</param>
    public void StartTimer(float GameTime) => ingameUI?.miniScoreUI?.StartTimeUI(GameTime);

    public void RoundStart()
    {
        CurrentRound++;
        if (ingameUI is not null)
        {
            ingameUI.scoreUI?.Owner.SetActive(false);
            ingameUI.SetRoundWin(isOpen: false, eTEAMFLAG.INDIVIDUAL);
            ingameUI.InGameChattingSetting(check: false);
        }

        // The player must not touch the mission's objects while they are put into place.
        var body = Player?.m_controller.OrNull();
        if (body is not null)
            body.Enabled = false;

        Missions.MissionRoundStart();
        if (body is not null)
            body.Enabled = true;

        InGameObject.DeathBlock = false;
        InGameSend.ReadyToSend = true;
        Network_Ingame.YouCantSendEndReq = false;
        InputBlock.All = false;
        PoolingManager.Effect.removeAll();
        ShowGoal();
    }

    public void RoundEnd(eTEAMFLAG WinTeam)
    {
        if (ingameUI is not null)
        {
            ingameUI.scoreUI?.Owner.SetActive(true);
            ingameUI.SetRoundWin(isOpen: true, WinTeam);
            UIManager.instance.CloseUI(eUItype.ResponUI);
            ingameUI.miniScoreUI?.StopTimeUI();
        }

        CountRound(WinTeam);
        Missions.MissionRoundEnd();
        InGameObject.DeathBlock = true;
        InGameSend.ReadyToSend = false;
        IngameEffect.EffectOff("Smoke");
        InputBlock.All = true;
        StopEverybody();
    }

    static void StopEverybody()
    {
        foreach (var character in PoolingManager.Character.GetList())
        {
            character.Move.OrNull()?.Init();
            character._observerMove.OrNull()?.Init();
        }
    }

    /// <summary>In modes without teams, the end of a round doesn't change the score.</summary>
    void CountRound(eTEAMFLAG winner)
    {
        if (TeamPlayInfo is null || !TeamPlayInfo.TryGetValue(winner, out var rounds))
            return;

        TeamPlayInfo[winner] = rounds + 1;
        foreach (var character in TeamInfo[winner])
            character.PlayData.RoundWin++;

        foreach (var character in TeamInfo[winner.OtherTeam()])
            character.PlayData.RoundLose++;

        ShowTeamScore();
    }

    void ShowTeamScore()
    {
        if (TeamPlayInfo is not null)
            ingameUI?.miniScoreUI?.TeamUI.ScoreUp(TeamPlayInfo);
    }

    /// <summary>
    /// Called when the match is over. The answer to this request contains the room's bonus and opens the result.
    /// </summary>
    public void GameStop()
    {
        // The match has ended before the player could join it, so the result would be a draw without a single kill.
        if (!hasJoined)
        {
            ResultUI.ReturnToRoom();
            return;
        }

        ingameUI?.miniScoreUI?.StopTimeUI();
        GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_GERILA_EVENT_INFO_REQ);
    }

    /// <summary>Called when somebody has died.</summary>
    /// <param name="killCount">The killer's number of kills, as counted by the server.</param>
    public void KillAndDeadUserUpdate(ushort KillUserID, ushort DeadUserID, string weapon, int killCount)
    {
        var killer = FindUserByID(KillUserID);
        if (FindUserByID(DeadUserID) is not { } dead)
            return;

        // In survival, the zone kills without a killer. In other modes, the killer has just left.
        if (killer is null && CurrentGameMode != EGameModeType.MODETYPE_SURVIVOR)
            return;

        var isKill = killer is not null && killer != dead;
        var isEnemy = isKill && (isIndividualMode || killer!.GetTeamFlag() != dead.GetTeamFlag());
        // Late joiners get the score of the match. It may include a kill that they hear of afterwards.
        var isInScore = killCount > 0 && killer?.PlayData.KillCount >= killCount;
        if (isEnemy)
        {
            killer!.IncreaseKillCount();
            // In team modes, the number that the server has counted replaces this one.
            if (!isIndividualMode)
                killer.PlayData.KillCount = killCount;
        }

        if (killer == dead)
            dead.PlayData.Suicide++;

        foreach (var helper in dead.HelpersOf(killer))
            helper.PlayData.AssistCount++;

        dead.IncreaseDeadCount();
        ShowKill(killer, dead, weapon, isEnemy);
        if (isEnemy && !isInScore && CurrentGameMode.HasPoints())
            CheckDeathMatchGameEndAndSendEndToServer(killer!.GetTeamFlag());

        if (CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR)
            LeaveSurvival(dead);
    }

    /// <param name="isEnemy">Whether the kill counts. Killing a team mate is not announced.</param>
    void ShowKill(Character? killer, Character dead, string weapon, bool isEnemy)
    {
        if (ingameUI is null)
            return;

        ingameUI.killLogUI?.SetKillLogData(killer, dead, weapon);
        ingameUI.scoreUI?.RefreshScoreData();
        ingameUI.scoreUI?.UpdateDeadUser(dead, isDead: true);
        if (isEnemy && killer == Player)
            ingameUI.SetKillMarkUI(isHead: false);

        if (dead != Player)
            return;

        ingameUI.weaponInfoUI?.AppearChangeBtn(active: true);
        if (killer is not null)
            ingameUI.killLogUI?.SetDeathLogData(killer, weapon);
    }

    void LeaveSurvival(Character dead)
    {
        Survivor_Status.instance.GetDeadUser(dead.Id);
        if (dead != Player)
            return;

        SetReward();
        OpenResult();
        Magnetic.OrNull()?.SetActive(false);
    }

    public void RefreshWinTeamInfo(int _BlueWinCount, int _RedWinCount)
    {
        if (TeamPlayInfo is null)
            return;

        TeamPlayInfo[eTEAMFLAG.BLUETEAM] = _BlueWinCount;
        TeamPlayInfo[eTEAMFLAG.REDTEAM] = _RedWinCount;
        CurrentRound = _BlueWinCount + _RedWinCount + 1;
        ShowTeamScore();
    }

    /// <summary>Called when the state of a running match has arrived.</summary>
    public void RefreshKillInfo()
    {
        ShowTeams();
        FollowTeamMate();
    }

    /// <summary>A kill gives the team points. The server decides when they are enough to win.</summary>
    public void CheckDeathMatchGameEndAndSendEndToServer(eTEAMFLAG ScoreUpTeam)
    {
        if (TeamPlayInfo is null || !TeamPlayInfo.ContainsKey(ScoreUpTeam))
            return;

        TeamPlayInfo[ScoreUpTeam] += WinConditions.PointsForKill;
        ShowTeamScore();
    }

    public void MissionObjectInstallComplete(ushort id, int area)
    {
        Missions._BlastingMission.CheckPlanter(id);
        Missions._BlastingMission.InstallBomb(area);
    }

    public void MissionObjectDismantlingComplete(ushort id) => Missions._BlastingMission.ReleaseBomb();

    public void MissionObjectExplosion() => Missions._BlastingMission.Explode();

    public void EscapeMissionResult(bool result)
    {
        Missions._EscapeMission.ResultGame(result);
        // Despite its name, this blocks further reports until the next round, even if nobody has escaped.
        Missions._EscapeMission.CheckSuccessEscape = true;
    }

    public void PlunderMissionResult(bool result) => Missions._PlunderMission.ResultGame(result);

    /// <summary>A player runs away with the object of the mission, or has lost it at the given position.</summary>
    public void PluderMissionRun(bool run, ushort id, Vector3 position)
    {
        if (run)
            Missions._PlunderMission.GetObjectRun(id);
        else
            Missions._PlunderMission.PlayerIsDeath(position);
    }
}
