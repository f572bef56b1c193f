using System.Numerics;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>
/// A match on a server: joining it, the messages that the client sends, and how it reacts to the servers' messages.
/// </summary>
public class MatchServerTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    [Fact]
    public void The_client_repeats_its_request_until_the_match_server_answers()
    {
        Assert.Equal(["KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ"], Requests());
        Host.Run(1);
        Assert.Empty(Datagrams());

        SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        Host.Run(1.3);
        // Room 12 in channel 11.
        const int channelAndRoom = 110012, reconnectFlag = 0;
        const long account = 4711;
        const byte team = (byte)eTEAMFLAG.INDIVIDUAL, slot = 2;
        var request = Sent(NG_ENTER_REQ, OwnId, channelAndRoom, reconnectFlag, account, team, "", slot, "Recruit");
        Assert.Equal([request, request], Datagrams());
        Assert.Single(Senders);
        Assert.False(InGameSend.ReadyToSend);

        SendFromMatch(NG_ENTER_ACK, OtherId);
        Assert.Empty(Requests());
        SendFromMatch(NG_ENTER_ACK, OwnId);
        SendFromMatch(NG_ENTER_ACK, OwnId);
        Assert.Equal(["KX_ENDDATALOADING_REQ"], Requests());
        Assert.True(InGameSend.ReadyToSend && InputBlock.All);

        SendFromLobby(KX_GAMESTART_NOTICE);
        Assert.False(InputBlock.All);
        Host.Run(1.3);
        Assert.DoesNotContain(request, Datagrams());
    }

    /// <summary>A firewall may block all datagrams, while the lobby server still answers.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_whom_the_match_server_never_answers_can_return_to_the_lobby(bool answersAfterAll)
    {
        const int cantReachMatch = 2114;
        SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        // Outages of half a minute end by themselves.
        Host.Run(40);
        Assert.False(Screens.IsOpen<TextUI>());
        Host.Run(2);
        Assert.Equal(TLanguageManager.GetText(cantReachMatch), Screens.GetOpen<TextUI>()!.text.Value);
        Datagrams();
        Requests();

        // The client keeps asking. The message closes if it is no longer true.
        Host.Run(1);
        Assert.NotEmpty(Datagrams(NG_ENTER_REQ));
        if (answersAfterAll)
        {
            SendFromMatch(NG_ENTER_ACK, OwnId);
            Assert.False(Screens.IsOpen<TextUI>());
            Assert.Equal(["KX_ENDDATALOADING_REQ"], Requests());
            return;
        }

        Screens.GetOpen<TextUI>()!.Onclick_OK();
        Assert.Contains(Requests(), r => NameOf(r) == nameof(KX_EXITGAME_REQ));
        Assert.Equal(eSceneType.Lobby, LoadSceneManager.instance.currentScene);
    }

    [Fact]
    public void Every_message_to_the_match_server_is_exact()
    {
        Start();
        // Three positions, and their fields in a message.
        var a = new Vector3(1, 2, 3);
        var b = new Vector3(4, 5, 6);
        var c = new Vector3(7, 8, 9);
        object[] A = [1f, 2f, 3f], B = [4f, 5f, 6f], C = [7f, 8f, 9f];
        // An empty text means that nothing is sent.
        (Action Send, string Expected)[] cases =
        [
            // The arrays have room for two bullets, but only one was fired. It hit the head, which is the true in the
            // message.
            (() => InGameSend.Fire(1, [a, a], [b, b], [c, c], ["Bip01 Head", ""], [OtherId, 0], [40, -1],
                [18, 0], "KESTREL 7"),
                Sent(NG_GAME_PROTOCOL_FIRE_REQ, OwnId, "KESTREL 7", 1, OtherId, 40, true, A, B, C, "Bip01 Head", 18)),
            (() => InGameSend.Fire(0, [], [], [], [], [], [], [], "TERN"),
                Sent(NG_GAME_PROTOCOL_FIRE_REQ, OwnId, "TERN", 0)),
            // The position, the yaw, and the direction over ground.
            (() => InGameSend.CharacterMove(a, b, c, 350),
                Sent(NG_GAME_PROTOCOL_MOVE_REQ, OwnId, A, 5f, 7f, 9f, 350f)),
            (() => InGameSend.InputKey(KeyEvent.Reload, true, true),
                Sent(NG_GAME_PROTOCOL_INPUT_REQ, OwnId, 7, true, true)),
            // Released keys and those that others don't see.
            (() => InGameSend.InputKey(KeyEvent.Reload, false, true), ""),
            (() => InGameSend.InputKey(KeyEvent.Fire, true, true), ""),
            (() => InGameSend.Animation(PlayerAnimator.AnimationType.Fire, PlayerAnimator.ThirdType.Knife),
                Sent(NG_GAME_PROTOCOL_ANIMATION_REQ, OwnId, 3, 3)),
            // A grenade of kind 1 hits two targets, a player and the vehicle 60002.
            (() => InGameSend.Bomb(a, [70, 30], "Bomb3", [Other], Grenade.Type.Bomb, [60002]),
                Sent(NG_GAME_PROTOCOL_BOMB_REQ, OwnId, 1, 2, OtherId, (ushort)60002, 70, 30,
                    Own.Inven!.Weapons[MatchSlot.Grenade]?.name ?? "", "Bomb3", A)),
            (() => InGameSend.SendKillInfo(OwnId, OtherId, "TERN", true),
                Sent(NG_GAME_PROTOCOL_KILL_INFO_REQ, OwnId, OtherId, "TERN", true)),
            (Network_Ingame.DisconnectDedicate, Sent(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, OwnId)),
            (() => InGameSend.MissionObject_Install_REQ(OwnId, 2),
                Sent(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, OwnId, 2)),
            (() => InGameSend.MissionObject_Dismantling_REQ(OwnId),
                Sent(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, OwnId)),
            (InGameSend.MissionObject_Explosion_REQ, "NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ"),
            (() => InGameSend.ThrowGrenade(a, b, "Flashbang", 5, Grenade.Type.Flash),
                Sent(NG_GAME_PROTOCOL_THROW_GRENADE_REQ, OwnId, (byte)2, A, B, "Flashbang", 5)),
            (() => InGameSend.SitWalk(true, false), Sent(NG_GAME_PROTOCOL_SIT_WALK_REQ, OwnId, true, false)),
            (() => InGameSend.AllAround_TeamWInInfoFoNewUser(OtherId, 3, 4),
                Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)TEAMWIN_DATA_FOR_NEWUSER, OtherId, 3, 4)),
            (() => InGameSend.AllAround_EscapeResult(true),
                Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ESCAPE_DATA_RESULT, true)),
            (() => InGameSend.AllAround_PlunderResult(false),
                Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PLUNDER_DATA_RESULT, false)),
            (() => InGameSend.AllAround_PlunderRun(true, OwnId, a),
                Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PLUNDER_DATA_RUN, true, OwnId, A)),
            (() => InGameSend.PickUp(OtherId, "TERN"),
                Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PickUp, OwnId, OtherId, "TERN")),
            (() => InGameSend.Ladder(true), Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)Ladder, OwnId, true)),
            (() => InGameSend.WeaponType(3), Sent(NG_WEAPONTYPE_REQ, OwnId, 3)),
            (() => InGameSend.Damage(OtherId, 12, "TERN"),
                Sent(NG_GAME_PROTOCOL_DAMAGE_REQ, OwnId, OtherId, 12, "TERN")),
            (() => InGameSend.Ingame_SurvivorMode_Get_Item(31), Sent(NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, OwnId, 31)),
            (() => InGameSend.Ingame_SurvivorMode_Use(10001), Sent(NG_GAME_PROTOCOL_USE_ITEM_REQ, OwnId, 10001)),
            (() => InGameSend.Ingame_SurvivorMode_Skill_Use(2),
                Sent(NG_GAME_PROTOCOL_USE_SKILL_REQ, OwnId, 2, 0f, 0f, 0f)),
            (() => InGameSend.Ingmae_Survival_Ride_On_Car(OtherId, 5),
                Sent(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, OtherId, 5)),
            (() => InGameSend.Ingame_Survival_Cat_Ride_off_Send(OtherId, 5),
                Sent(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, OtherId, 5)),
            (() => InGameSend.Ingmae_Survival_Car_Move_Send(5, 1, 2, 3, 4, 5, 6, 12.5f, true),
                Sent(NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ, 5, A, B, 12.5f, true)),
            (() => InGameSend.Ingame_Survival_Crash_Car(5, OtherId, 60, 7, 8, 9),
                Sent(NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, 5, OtherId, 60, C)),
            (InGameSend.SendLatencyCheck, Sent(NG_PLAY_LATENCY_REQ, OwnId)),
            (() => SendFromMatch(NG_ALIVE_CHECK_ACK), Sent(NG_ALIVE_CHECK_REQ, false)),
        ];
        foreach (var (send, expected) in cases)
        {
            send();
            Assert.Equal(expected, string.Join('|', Datagrams()));
        }
    }

    [Fact]
    public void Late_joiners_are_told_everybody_s_score()
    {
        Start();
        Screens.GetUI<InGameUI>(false)!.miniScoreUI!.RemainTime = 61.5f;
        Own.Transform.Position = new(1, 2, 3);
        Other.Transform.Position = new(4, 5, 6);
        Own.Status.Current.HP = 35;
        Own.PlayData.KillCount = 4;
        Own.PlayData.DeadCount = 2;
        Own.Inven!.SetWeapon(2);
        const ushort lateId = 9;
        const int playerCount = 2;
        InGameSend.AllAround_GameInfoForNewUser(lateId);

        // Id, hit points, position, kills, deaths and weapon of each player.
        object[] own = [OwnId, 35, 1f, 2f, 3f, 4, 2, 2];
        object[] other = [OtherId, 100, 4f, 5f, 6f, 0, 0, 0];
        Assert.Equal(
            Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)USER_DATA_FOR_NEWUSER, lateId, 61.5f, playerCount, own, other),
            Assert.Single(Datagrams()));
    }

    [Fact]
    public void Survival_items_are_requested_by_code()
    {
        // Weapons and the like have the code of the pick-up. 0 stands for types that are never requested.
        const int given = 20345, pickUp = 31;
        const byte grade = 2;
        Start();
        int[] codes =
        [
            0, given, given, 0, 10002, 10004, 10003, 10001, 10005, given, 10006, 10007, 10008, 10009, 10010,
            10011, 10012, 10013, 10014,
            10015, 10016, 0, 0, 0, 0,
        ];
        for (var kind = 0; kind < codes.Length; kind++)
        {
            InGameSend.Ingame_SurvivorMode_Get_Item((SurvivorItem.SurvivorItemType)kind, pickUp, given, grade);
            var request = Sent(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, OwnId, pickUp, codes[kind], grade);
            Assert.Equal(codes[kind] == 0 ? [] : [request], Datagrams());
        }

        // These codes mean that the pick-up is empty.
        InGameSend.Ingame_SurvivorMode_Get_Item(SurvivorItem.SurvivorItemType.MainWeapone, pickUp, 10017, 0);
        InGameSend.Ingame_SurvivorMode_Get_Item(SurvivorItem.SurvivorItemType.Potion, pickUp, int.MinValue, 0);
        Assert.Empty(Datagrams());
    }

    [Fact]
    public void Player_actions_are_only_sent_during_a_running_match()
    {
        Start();
        InGameSend.ReadyToSend = false;
        InGameSend.CharacterMove(default, default, default, 0);
        InGameSend.InputKey(KeyEvent.Jump, true, false);
        InGameSend.PickUp(OtherId, "TERN");
        InGameSend.SendKillInfo(OwnId, OtherId, "", false);
        Assert.Empty(Datagrams());
    }

    /// <summary>Runs frames of a length, and returns how many position reports were sent.</summary>
    int CountReports(double seconds, float frameTime)
    {
        var count = 0;
        for (var end = Clock.Now + seconds; Clock.Now < end;)
        {
            Host.Step(frameTime);
            count += Datagrams(NG_GAME_PROTOCOL_MOVE_REQ).Count;
        }

        return count;
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(1 / 144f)]
    public void A_player_who_stands_still_sends_nothing_and_a_moving_one_ten_positions_a_second(float frameTime)
    {
        Start();
        Host.Run(2);
        Datagrams();
        Assert.Equal(0, CountReports(1, frameTime));

        Player.Press(Key.W);
        Assert.InRange(CountReports(1, frameTime), 8, 10);
        Player.Release(Key.W);
        // The player slides for 0.2 s. After every movement, three more reports follow at rest, the last one a second
        // later.
        Assert.InRange(CountReports(2, frameTime), 4, 6);

        Player.MoveMouse(new Vector2(3, 0));
        Assert.InRange(CountReports(2, frameTime), 2, 4);
        Assert.Equal(0, CountReports(1, frameTime));

        // 0.8 s in the air and half a second more on the ground, with a report in the first frame after every 0.1 s.
        // Three more follow at rest.
        Player.Press(Key.Space);
        Assert.InRange(CountReports(3, frameTime), 11, 15);
        Assert.Equal(0, CountReports(1, frameTime));
    }

    [Fact]
    public void Remote_players_move_to_the_reported_positions()
    {
        Start();
        var start = Other.Transform.Position;
        void Report(Vector3 position, float yaw)
        {
            const float sideways = 0, forwards = 1, aimAngle = 350;
            SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, position, yaw, sideways, forwards, aimAngle);
        }

        // Over more than three metres, the player covers seven times the distance per second, so that a frame brings
        // 7/60 of it.
        Report(start + new Vector3(4, 0, 0), 350);
        Host.Step();
        Assert.Equal(4 * 7 / 60f, Other.Transform.Position.X - start.X, 2);
        Assert.Equal((350f, -10f), (MathF.Round(Other.Transform.Euler.Y), Other.Move!.AimAngle));
        Assert.True(Host.RunUntil(() => Other.Transform.Position == start + new Vector3(4, 0, 0), 1));

        // More than 7.5 metres are covered at once.
        Report(start + new Vector3(11.6f, 0, 0), 350);
        Host.Step();
        Assert.Equal(start.X + 11.6f, Other.Transform.Position.X, 4);

        // Above a hundred frames per second, a turn takes several frames, in the shorter direction. At two hundred,
        // the first one covers half of the 30 degrees from 350 to 20.
        Report(start, 20);
        Host.Step(1 / 200f);
        Assert.Equal(5, Other.Transform.Euler.Y, 1);

        // Reports about the local player or without a valid position change nothing.
        var own = Own.Transform.Position;
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OwnId, 0f, 0f, 0f, 0f, 0f, 0f, 0f);
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, float.NaN, 0f, 0f, 0f, 0f, 0f, 0f);
        Host.Step();
        Assert.Equal(own, Own.Transform.Position);
        Assert.Empty(Errors);
    }

    /// <summary>Positions arrive about ten times per second; frames are drawn far more often.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    [InlineData(10)]
    public void Remote_players_move_smoothly_between_two_reports(float metresPerSecond)
    {
        const int framesPerSecond = 60, framesPerReport = 7, framesToSpeedUp = 40;
        const float degreesPerFrame = 2, sideways = 0, forwards = 1, aimAngle = 0;
        Start();
        var start = Other.Transform.Position;
        var slowest = float.MaxValue;
        var fastest = 0f;
        for (var frame = 0; frame < 140; frame++)
        {
            if (frame % framesPerReport == 0)
            {
                var position = start + Vector3.UnitX * (metresPerSecond * frame / framesPerSecond);
                SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, position, frame * degreesPerFrame, sideways, forwards,
                    aimAngle);
            }

            var positionBefore = Other.Transform.Position;
            var yawBefore = Other.Head.Euler.Y;
            Host.Step();
            if (frame < framesToSpeedUp)
                continue;

            var speed = Vector3.Distance(positionBefore, Other.Transform.Position) * framesPerSecond;
            slowest = MathF.Min(slowest, speed);
            fastest = MathF.Max(fastest, speed);
            Assert.InRange(MathF.Abs(Angles.Difference(yawBefore, Other.Head.Euler.Y)), 0, 5);
        }

        Assert.Equal(metresPerSecond, slowest, 0.15 * metresPerSecond);
        Assert.Equal(metresPerSecond, fastest, 0.15 * metresPerSecond);
    }

    [Fact]
    public void If_the_match_server_is_silent_the_lobby_server_is_asked()
    {
        // Any message counts as a sign of life, even one that the client doesn't know.
        const IngameProtocol unknown = (IngameProtocol)147;
        Start();
        SendFromMatch(unknown);
        Host.Run(1.9);
        Assert.Empty(Requests());
        Host.Run(0.2);
        Assert.All(Requests(), r => Assert.Equal("KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ", r));
        SendFromMatch(unknown);
        Host.Run(1);
        Assert.Empty(Requests());

        // The client asks again. The answer means that the match continues, so the silence is measured from zero.
        Host.Run(1.5);
        SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        Assert.Equal(0, Network_Ingame.ReceiveElapsed);
        Assert.Null(Network_Ingame.CanDedicateToDo);
        // Without a running match, nothing is asked.
        InGameSend.ReadyToSend = false;
        Requests();
        Host.Run(3);
        Assert.Empty(Requests());
    }

    [Fact]
    public void Positions_that_are_not_numbers_move_nobody()
    {
        Start();
        const byte onePlayer = 1;
        const int one = 1, hp = 100, kills = 3, deaths = 4, slot = 0;
        var own = Own.Transform.Position;
        var nowhere = new Vector3(float.NaN, 0, 0);
        SendFromLobby(KX_USER_STUCK_RECOVER_NOTICE, onePlayer, OwnId, (int)Inventory.TypeValue.None, nowhere, hp);
        SendFromMatch(NG_GAME_PROTOCOL_BOMB_ACK, OtherId, (int)Grenade.Type.Bomb, one, OwnId, hp, "", "Bomb3", nowhere);
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)PLUNDER_DATA_RUN, false, OtherId, nowhere);
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)USER_DATA_FOR_NEWUSER, OwnId, 60f, one, OwnId, hp, nowhere,
            kills, deaths, slot);
        Host.Run(0.1);
        Assert.Equal(own, Own.Transform.Position);
        Assert.Equal(kills, Own.PlayData.KillCount);
        Assert.Empty(Errors);
    }

    /// <summary>The shooter holds another weapon on this client, so only the hit itself counts.</summary>
    [Theory]
    [InlineData(-1, 100)]
    [InlineData(-2, 0)]
    [InlineData(30, 30)]
    public void Only_minus_one_stands_for_no_damage(int hitPoints, int left)
    {
        const int oneRay = 1, layer = 0;
        Start();
        SendFromMatch(NG_GAME_PROTOCOL_FIRE_ACK, OtherId, "WREN 9", oneRay, OwnId, hitPoints, false, Vector3.UnitX,
            Vector3.Zero, Vector3.Zero, "Bip01 Head", layer);
        Assert.Equal(left, Own.Status.Current.HP);
    }

    /// <summary>Counts that no message can hold must not fill the memory or freeze the game.</summary>
    [Theory]
    [InlineData(NG_GAME_PROTOCOL_FIRE_ACK)]
    [InlineData(NG_GAME_PROTOCOL_BOMB_ACK)]
    [InlineData(NG_GAME_PROTOCOL_ALL_AROUND_ACK)]
    public void Messages_with_wrong_counts_are_dropped(Enum message)
    {
        Start();
        // The last field is the count.
        object[] fields = message is NG_GAME_PROTOCOL_ALL_AROUND_ACK
            ? [(byte)1, OwnId, 10f, int.MaxValue]
            : [OtherId, message is NG_GAME_PROTOCOL_FIRE_ACK ? "TERN" : 1, int.MaxValue];
        SendFromMatch(message, fields);
        fields[^1] = -1;
        SendFromMatch(message, fields);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Kills_count_for_the_killer_and_a_suicide_for_nobody()
    {
        const ushort stranger = 99;
        Start();
        // The last field is the killer's number of kills. Without teams, the client ignores it and counts itself.
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "TERN", false, 0);
        SendDeath(OtherId, OtherId, killsOfKiller: 0);
        // A death doesn't count if the killer has already left the match.
        SendDeath(stranger, OwnId, killsOfKiller: 0);
        Assert.Equal((1, 0), (Own.PlayData.KillCount, Own.PlayData.DeadCount));
        Assert.Equal((0, 2, 1), (Other.PlayData.KillCount, Other.PlayData.DeadCount, Other.PlayData.Suicide));
    }

    [Fact]
    public void Reports_of_the_result_and_of_weapon_wear_are_exact()
    {
        Start();
        // This character isn't in the list, so the first one in it gets the points.
        const int selectedCharacter = 6;
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.kx_character.Add(new KX_CHARACTER { ig_usn = 5, exp = 100 });
        user.fg_usn = selectedCharacter;
        Own.PlayData.KillCount = 4;
        Own.PlayData.DeadCount = 3;
        Own.PlayData.RewardPoint = 50;
        Own.PlayData.RewardSP = 60;
        Own.PlayData.HeadShotKill = 2;
        Own.Status.Profile.HitAll = 9;
        InGameSend.SAVEGameResultToGameServer(Own, null);

        // The points are sent as the difference from a constant, which is also in the message. True and false are
        // unused.
        const int constant = 58213746, points = 50, sp = 60, unused = 0, alwaysHundred = 100;
        const short roundsWon = 0, roundsLost = 0, kills = 4, deaths = 3;
        const ushort unusedShort = 0, hits = 9, goodHits = 0;
        const byte unusedByte = 0, assists = 0, rounds = 0, headshots = 2, roundsSurvived = 0, missions = 0;
        Assert.Equal(
            [
                Sent(KX_SAVEGAMEPOINTINDB_REQ, true, selectedCharacter, alwaysHundred, constant - points, roundsWon,
                    roundsLost, kills, deaths, unused, unused, sp, unusedShort, assists, constant, hits, rounds,
                    unusedByte, goodHits, headshots, unusedByte, roundsSurvived, missions, false, unusedByte),
            ],
            Requests());
        Assert.Equal((150, true), (user.kx_character[0].exp, Room.success_played_game));

        // Loadout B was used: its rifle wears, a costume piece does not.
        const int rifle = 70, helmet = 71, pistol = 72, notOwned = 1;
        user.kx_item[rifle] = new KX_ITEM { iasn = rifle, itemcode = "A011", duration = 9000 };
        user.kx_item[helmet] = new KX_ITEM { iasn = helmet, itemcode = "B001", duration = 9000 };
        user.kx_item[pistol] = new KX_ITEM { iasn = pistol, itemcode = "A034", duration = 9000 };
        user.kx_ware.Add(new KX_WARE { iware = [pistol, helmet] });
        user.kx_ware.Add(new KX_WARE { iware = [rifle, helmet, 0, notOwned] });
        InGameSend.useType = [false, true, false, false];
        InGameSend.SAVEEquipResultToGameServer(Own);
        const byte weaponCount = 2;
        const ushort noWear = 0, wear = 1000;
        var wearReport = Sent(KX_SAVEEQUIPDURATIONINDB_REQ, weaponCount, pistol, noWear, rifle, wear);
        Assert.Equal([wearReport], Requests());
        Assert.Equal((8000, 9000), (user.kx_item[rifle].duration, user.kx_item[pistol].duration));

        // Like on the server, the condition never falls below 0.
        user.kx_item[rifle] = user.kx_item[rifle] with { duration = 500 };
        InGameSend.SAVEEquipResultToGameServer(Own);
        Assert.Equal([wearReport], Requests());
        Assert.Equal(0, user.kx_item[rifle].duration);

        const int supplyBoxEvent = 1909;
        InGameSend.SUPPLYBOX_KEYREQ(Own);
        InGameSend.SAVEClanUserSaveGamePointToGameServer(Own, null);
        // The player cancels, so nothing happens.
        InGameReceive.GoToLobby(false);
        // The result screen was never shown, so leaving the match reports the wear again.
        Network_Ingame.LeaveMatch();
        Assert.Equal(
        [
            Sent(KX_SUPPLYBOX_KEY_REQ, supplyBoxEvent, (int)kills),
            Sent(KX_PLATFORM_SAVE_CLAN_POINT_REQ, roundsWon, roundsLost, kills, deaths, assists, hits, goodHits,
                headshots),
            Sent(KX_EXITGAME_REQ, false, new byte[40]),
            wearReport,
        ], Requests());
    }

    [Fact]
    public void The_end_of_the_match_requests_the_bonus()
    {
        Start();
        SendFromLobby(KX_GAMEEND_ACK);
        Assert.Equal(["KX_PLATFORM_GERILA_EVENT_INFO_REQ"], Requests());
        SendFromLobby(KX_PLATFORM_GERILA_EVENT_INFO_ACK, true, 50, 20);
        Assert.Equal((true, 50, 20), (Room.guelilla_eventroom, Room.event_exp, Room.event_sp));
    }
}
