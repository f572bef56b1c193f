using System.Collections;

namespace Ironveil.Client;

// Creating the players and starting the match.
public partial class Ingame
{
    const int TutorialDummies = 15;

    static Color Red => Theme.Color("matchRed");

    static Color Blue => Theme.Color("matchBlue");

    /// <summary>
    /// Waits for the loading screen. Then creates the players, the display and the mission; a practice starts at once.
    /// </summary>
    IEnumerator ICreateCharacter()
    {
        var loading = UIManager.instance.GetUI<LoadingUI>(true);
        while (loading.OrNull() is { i_progress.FillAmount: < 1 })
            yield return null;

        InitializePlayersCharacter();
        // Free the memory used for loading behind the loading screen, and not during the first fight.
        GC.Collect();
        InitializeUI();
        ChooseVehicleMaster();
        // When the answer arrives, start_DedicatedConnect connects to the match server.
        InGameSend.Ingame_Possible_TCP_check();
        var isPractice = CurrentGameMode.IsPractice();
        if (CurrentGameMode == EGameModeType.MODETYPE_TUTORIAL)
            BringTargetsIntoView();

        // In a practice room, the condition is the number of dummies.
        if (isPractice)
            Training.Create(CurrentGameMode == EGameModeType.MODETYPE_TUTORIAL ? TutorialDummies : Room.condition,
                IndividualSpawnPosition);

        var missions = MissionManager.Instance;
        missions.eGameModeType = CurrentGameMode;
        missions.SettingMap();
        missions.SettingInit();
        yield return null;

        if (!isPractice)
            yield break;

        // In other modes, the servers send the messages that start the match.
        GameStart();
        if (Character.MyPlayer.OrNull() is { } player)
            InGameReceive.ConnectedToDedicateServer(player.Id);
    }

    void InitializePlayersCharacter()
    {
        InitializeTeamInfo();
        // ChooseVehicleMaster takes the first player in this list, so it is ordered.
        cationCandidate.Clear();
        cationCandidate.AddRange(Room.room_userdata.Keys.Order());
        foreach (var member in Room.room_userdata.Values.ToArray())
            CreateMember(member);

        SetAllCharacterNicknameSetting();
    }

    void InitializeTeamInfo()
    {
        CountForVictory = Room.condition;
        TeamInfo.Clear();
        TeamPlayInfo = null;
        if (isIndividualMode)
        {
            TeamInfo[eTEAMFLAG.INDIVIDUAL] = [];
            return;
        }

        TeamInfo[eTEAMFLAG.REDTEAM] = [];
        TeamInfo[eTEAMFLAG.BLUETEAM] = [];
        TeamPlayInfo = new() { [eTEAMFLAG.REDTEAM] = 0, [eTEAMFLAG.BLUETEAM] = 0 };
    }

    void CreateMember(KX_GAMEROOM_USERINFO member)
    {
        var isLocal = member.nickname == UserInfo.instance.myStats.lobbyuserData.nick;
        if (isLocal)
            UserInfo.instance.GameID = member.id;

        var slot = CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR
            ? Survivor_CharacterPos(member.id, member.pos)
            : member.pos;
        if (SpawnPointOf(slot, out var team) is not { } spawnPoint)
        {
            Log.Error($"the map has no spawn point for slot {slot}");
            return;
        }

        if (Room.IsSpectator(member))
        {
            if (isLocal && !Room.isObserverUI)
            {
                Room.isObserverUI = true;
                var observerUI = ingameUI?.ObserverUI.OrNull()?.GetBelow<ObserverUI>(includeHidden: true);
                observerUI?.HpUI.InitHpUIBar(CurrentGameMode);
            }

            Character.CreateObserverCahracter(member, spawnPoint, isLocal, team);
            return;
        }

        if (AddToTeam(member, spawnPoint, team, isLocal) is not { } character || !isLocal)
            return;

        Network_Ingame.MyCharacter = character;
        IsCaptain = member.captain;
    }

    /// <summary>Creates the character of a room member in their team.</summary>
    Character? AddToTeam(KX_GAMEROOM_USERINFO member, Transform spawnPoint, eTEAMFLAG team, bool isLocal)
    {
        if (Character.CreateCharacter(member, spawnPoint, isLocal) is not { } character)
            return null;

        character.InitializeWeapons(member);
        character.InitialzieEquipItem(member);
        TeamInfo[team].Add(character);
        character.PlayData.InitPlayData(member.captain, team);
        return character;
    }

    /// <summary>
    /// Makes sure that a new player in practice sees targets. Spawn points are hidden from each other, so the last
    /// dummies are moved in front of the player.
    /// </summary>
    void BringTargetsIntoView()
    {
        var targets = SceneObject.Find("Targets")?.Transform.Children.ToArray() ?? [];
        IndividualSpawnPosition = [.. IndividualSpawnPosition.SkipLast(targets.Length), .. targets];
    }

    /// <summary>
    /// The spawn point and team for a slot of the room. Slots after the last spawn point start again from the first.
    /// </summary>
    Transform? SpawnPointOf(byte slot, out eTEAMFLAG team)
    {
        team = isIndividualMode ? eTEAMFLAG.INDIVIDUAL : GameModes.TeamOfSlot(slot);
        var spawnPoints = team switch
        {
            eTEAMFLAG.BLUETEAM => BlueTeamSpawnPosition,
            eTEAMFLAG.REDTEAM => RedTeamSpawnPosition,
            _ => CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR
                ? Survivor_Player_Spawn_Position
                : IndividualSpawnPosition,
        };
        if (spawnPoints.Length == 0)
            return null;

        // The slots of the two teams alternate.
        var index = isIndividualMode ? slot : slot / 2;
        return spawnPoints[index % spawnPoints.Length];
    }

    /// <summary>
    /// Colours the names: enemies red, team mates yellow and always visible; for a spectator the colours of the
    /// teams.
    /// </summary>
    public void SetAllCharacterNicknameSetting()
    {
        if (isIndividualMode)
        {
            ColourNames(eTEAMFLAG.INDIVIDUAL, Red, isShown: false);
            return;
        }

        if (Character.MyPlayer.OrNull() is not { } player)
            return;

        var localTeam = player.GetTeamFlag();
        var friendColor = Character.FriendColor;
        var enemyColor = Red;
        if (player.isObserver)
        {
            var isBlue = localTeam == eTEAMFLAG.BLUETEAM;
            friendColor = isBlue ? Blue : Red;
            enemyColor = isBlue ? Red : Blue;
        }

        ColourNames(localTeam, friendColor, isShown: true);
        ColourNames(localTeam.OtherTeam(), enemyColor, isShown: false);
    }

    void ColourNames(eTEAMFLAG team, Color color, bool isShown)
    {
        foreach (var character in TeamInfo.GetValueOrDefault(team) ?? [])
        {
            character.SetNicknameColorByTeam(color);
            if (isShown)
                character.SetActiveNickNameUI(true);
        }
    }

    void InitializeUI()
    {
        const int waitingTitle = 2204;
        const int waitingText = 2205;

        UIManager.instance.Open<InGameUI>();
        UIManager.instance.OpenNoticeUI(waitingTitle, waitingText);
        UIManager.instance.CloseUI(eUItype.LoadingUI);
        if (ingameUI is null)
            return;

        ingameUI.weaponInfoUI?.SetModeInit(CurrentGameMode);
        ingameUI.miniScoreUI?.InitMiniScore(CurrentGameMode, CountForVictory, GameLength);
        ingameUI.scoreUI?.Init(CurrentGameMode, TeamInfo);
    }

    /// <summary>The length of the match in seconds, displayed until the server sends it.</summary>
    int GameLength => CurrentGameMode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => 900,
        _ when isIndividualMode || CurrentGameMode.HasPoints() => 600,
        _ => 210,
    };

    /// <summary>
    /// In survival, the client of the player with the lowest id simulates the vehicles for everybody. Bots can't. When
    /// this player leaves, the next one in <see cref="cationCandidate"/> takes over.
    /// </summary>
    void ChooseVehicleMaster()
    {
        // isCaptioneRoom is always false here, because nobody was chosen yet.
        if (CurrentGameMode != EGameModeType.MODETYPE_SURVIVOR || isCaptioneRoom)
            return;

        foreach (var id in cationCandidate)
        {
            if (FindUserByID(id) is not { } candidate || candidate.Nickname.Contains(VehicleRules.DummyName))
                continue;

            var isLocal = id == Character.MyPlayer.OrNull()?.Id;
            ChanreCaptionRoom(isLocal);
            captineID = id;
            cationCandidate.Remove(id);
            return;
        }
    }
}
