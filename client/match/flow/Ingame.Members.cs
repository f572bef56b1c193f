namespace Ironveil.Client;

// Players who join late or leave, and what their leaving changes for the others.
public partial class Ingame
{
    /// <summary>Whether this client simulates the vehicles of a survival match.</summary>
    public bool isCaptioneRoom { get; private set; }

    /// <summary>The player whose client simulates the vehicles.</summary>
    public ushort captineID { get; set; }

    /// <summary>The players who take over the vehicles when the current one leaves, the next one first.</summary>
    public List<ushort> cationCandidate { get; } = [];

    /// <summary>Late joiners who have no character yet.</summary>
    public List<ushort> CreateWaitintrusionUsers { get; } = [];

    /// <summary>Any participant: players, dummies and spectators.</summary>
    public static Character? FindUserByID(ushort id) => InGameReceive.Find(id);

    /// <summary>Returns whether a late joiner is waiting for a character, and removes them from the list.</summary>
    public bool FindIntrusionUserInWaitList(ushort IntrusionUserID) => CreateWaitintrusionUsers.Remove(IntrusionUserID);

    /// <summary>Called when somebody joins the running match. The room's host sends them the current state.</summary>
    public void InitializeIntrusionPlayer(ushort intrusion_userid)
    {
        if (IsCaptain)
        {
            InGameSend.AllAround_GameInfoForNewUser(intrusion_userid);
            if (TeamPlayInfo is { } score)
                InGameSend.AllAround_TeamWInInfoFoNewUser(intrusion_userid, score[eTEAMFLAG.BLUETEAM],
                    score[eTEAMFLAG.REDTEAM]);
        }

        // In modes with rounds, the player has to wait for the next one.
        if (CurrentGameMode.HasRounds())
            CreateWaitintrusionUsers.Add(intrusion_userid);
        else
            CreateIntrusionPlayer(intrusion_userid);
    }

    public void CreateIntrusionPlayer(ushort intrusionUserID)
    {
        if (!Room.room_userdata.TryGetValue(intrusionUserID, out var member)
            || FindUserByID(intrusionUserID) is not null)
            return;

        if (SpawnPointOf(member.pos, out var team) is not { } spawnPoint
            || AddToTeam(member, spawnPoint, team, isLocal: false) is null)
            return;

        SetAllCharacterNicknameSetting();
        ShowTeams();
    }

    /// <summary>
    /// Called when the local player has joined late. In modes with rounds, they can only watch until the next one.
    /// </summary>
    public void IntrusionWait()
    {
        hasJoined = true;
        ShowGoal();
        if (!CurrentGameMode.HasRounds())
        {
            InputBlock.All = false;
            return;
        }

        // The player doesn't wait if the server has already ordered them to spawn.
        if (Player is not { Status.CheckForIntrusion: false } player)
            return;

        const int deadlyDamage = 1000;
        player.Inven?.Hide();
        // A player who waits for the next round counts as dead.
        player.Status.IsWatch = true;
        player.Status.Damage(deadlyDamage);
        ingameUI?.WaitForRound();
        FollowTeamMate();
    }

    /// <summary>
    /// Shows the round through a team mate if the player has to wait for the next one. Called several times, because
    /// the state of the match can arrive before or after the order to wait, and is repeated.
    /// </summary>
    void FollowTeamMate()
    {
        if (Player is { Status.IsWatch: true, _PlayerCamera: { m_index: < 0 } view })
            view.FollowNext();
    }

    public void RemoveExitPlayer(Character removePlayer)
    {
        var team = TeamInfo.GetValueOrDefault(removePlayer.GetTeamFlag());
        // The result also lists players who leave after the end of the match. The last player of a team is removed,
        // because a team without players has lost.
        if (IsResultDue && team?.Count > 1)
            return;

        team?.Remove(removePlayer);
        removePlayer.Remove();
        ShowTeams();
    }

    void ShowTeams() => ingameUI?.scoreUI?.Init(CurrentGameMode, TeamInfo);

    /// <summary>
    /// Called when the room has a new host. This only matters if it is the local player. The flag of the previous host
    /// stays set.
    /// </summary>
    public void CaptainChange(ushort NewCaptainID)
    {
        if (Player is not { } player || player.Id != NewCaptainID)
            return;

        IsCaptain = true;
        player.PlayData.IsCaptain = true;
    }

    /// <summary>
    /// Called in survival when a player has died but will return with a resurrection item. This looks like any other
    /// death, but doesn't count as one.
    /// </summary>
    public void StuckUser(ushort Attackid, ushort victimid, string weapone)
    {
        if (FindUserByID(Attackid) is not { } attacker || FindUserByID(victimid) is not { } victim)
            return;

        if (attacker == Player && victim != Player)
            ingameUI?.SetKillMarkUI(isHead: false);

        if (victim == Player)
        {
            ingameUI?.weaponInfoUI?.AppearChangeBtn(active: true);
            ingameUI?.killLogUI?.SetDeathLogData(attacker, weapone);
        }

        victim.ReceiveOtherDeath(isHeadshot: false, Attackid);
    }

    /// <summary>Starts or stops simulating the vehicles from their current positions.</summary>
    public void ChanreCaptionRoom(bool isCap)
    {
        isCaptioneRoom = isCap;
        foreach (var vehicle in PoolingManager.SurvivorCar.GetList().ToArray())
        {
            vehicle.IsCaptineRoomCheck(isCap);
            if (isCap)
                vehicle.Set_other_Move(vehicle.Transform);
        }
    }
}
