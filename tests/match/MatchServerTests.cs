using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// A match on a server: joining it, the messages that the client sends, and how it reacts to the servers' messages.
/// </summary>
public class MatchServerTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    static string Hex(params object[] fields) => Payload.Hex(fields);

    [Fact]
    public void The_client_repeats_its_request_until_the_match_server_answers()
    {
        Assert.Equal(["KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ"], Requests());
        Host.Run(1);
        Assert.Empty(Datagrams());

        SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        Host.Run(1.3);
        var knock = "NG_ENTER_REQ " + Hex(OwnId, 110012, 0, 4711L, (byte)2, "", (byte)2, "Recruit");
        Assert.Equal([knock, knock], Datagrams());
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
        Assert.DoesNotContain(knock, Datagrams());
    }

    [Fact]
    public void Every_message_to_the_match_server_is_exact()
    {
        Start();
        var a = new Vector3(1, 2, 3);
        var b = new Vector3(4, 5, 6);
        var c = new Vector3(7, 8, 9);
        object[] A = [1f, 2f, 3f], B = [4f, 5f, 6f], C = [7f, 8f, 9f];
        (Action Send, string Expected)[] cases =
        [
            (() => InGameSend.Fire(1, [a, a], [b, b], [c, c], ["Bip01 Head", ""], [OtherId, 0], [40, -1],
                [18, 0], "KESTREL 7"),
                "NG_GAME_PROTOCOL_FIRE_REQ "
                    + Hex(OwnId, "KESTREL 7", 1, OtherId, 40, true, A, B, C, "Bip01 Head", 18)),
            (() => InGameSend.Fire(0, [], [], [], [], [], [], [], "TERN"),
                "NG_GAME_PROTOCOL_FIRE_REQ " + Hex(OwnId, "TERN", 0)),
            (() => InGameSend.CharacterMove(a, b, c, 350),
                "NG_GAME_PROTOCOL_MOVE_REQ " + Hex(OwnId, A, 5f, 7f, 9f, 350f)),
            (() => InGameSend.InputKey(KeyEvent.Reload, true, true),
                "NG_GAME_PROTOCOL_INPUT_REQ " + Hex(OwnId, 7, true, true)),
            (() => InGameSend.InputKey(KeyEvent.Reload, false, true), ""),
            (() => InGameSend.InputKey(KeyEvent.Fire, true, true), ""),
            (() => InGameSend.Animation(PlayerAnimator.AnimationType.Fire, PlayerAnimator.ThirdType.Knife),
                "NG_GAME_PROTOCOL_ANIMATION_REQ " + Hex(OwnId, 3, 3)),
            (() => InGameSend.Bomb(a, [70, 30], "Bomb3", [Other], Grenade.Type.Bomb, [60002]),
                "NG_GAME_PROTOCOL_BOMB_REQ "
                    + Hex(OwnId, 1, 2, OtherId, (ushort)60002, 70, 30, Own.Inven!.Weapons[3]?.name ?? "", "Bomb3", A)),
            (() => InGameSend.SendKillInfo(OwnId, OtherId, "TERN", true),
                "NG_GAME_PROTOCOL_KILL_INFO_REQ " + Hex(OwnId, OtherId, "TERN", true)),
            (Network_Ingame.DisconnectDedicate, "NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ " + Hex(OwnId)),
            (() => InGameSend.MissionObject_Install_REQ(OwnId, 2),
                "NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ " + Hex(OwnId, 2)),
            (() => InGameSend.MissionObject_Dismantling_REQ(OwnId),
                "NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ " + Hex(OwnId)),
            (InGameSend.MissionObject_Explosion_REQ, "NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ"),
            (() => InGameSend.ThrowGrenade(a, b, "Flashbang", 5, Grenade.Type.Flash),
                "NG_GAME_PROTOCOL_THROW_GRENADE_REQ " + Hex(OwnId, (byte)2, A, B, "Flashbang", 5)),
            (() => InGameSend.SitWalk(true, false), "NG_GAME_PROTOCOL_SIT_WALK_REQ " + Hex(OwnId, true, false)),
            (() => InGameSend.AllAround_TeamWInInfoFoNewUser(OtherId, 3, 4),
                "NG_GAME_PROTOCOL_ALL_AROUND_REQ " + Hex((byte)2, OtherId, 3, 4)),
            (() => InGameSend.AllAround_EscapeResult(true), "NG_GAME_PROTOCOL_ALL_AROUND_REQ " + Hex((byte)10, true)),
            (() => InGameSend.AllAround_PlunderResult(false),
                "NG_GAME_PROTOCOL_ALL_AROUND_REQ " + Hex((byte)11, false)),
            (() => InGameSend.AllAround_PlunderRun(true, OwnId, a),
                "NG_GAME_PROTOCOL_ALL_AROUND_REQ " + Hex((byte)12, true, OwnId, A)),
            (() => InGameSend.PickUp(OtherId, "TERN"),
                "NG_GAME_PROTOCOL_ALL_AROUND_REQ " + Hex((byte)16, OwnId, OtherId, "TERN")),
            (() => InGameSend.Ladder(true), "NG_GAME_PROTOCOL_ALL_AROUND_REQ " + Hex((byte)17, OwnId, true)),
            (() => InGameSend.WeaponType(3), "NG_WEAPONTYPE_REQ " + Hex(OwnId, 3)),
            (() => InGameSend.Damage(OtherId, 12, "TERN"),
                "NG_GAME_PROTOCOL_DAMAGE_REQ " + Hex(OwnId, OtherId, 12, "TERN")),
            (() => InGameSend.Ingame_SurvivorMode_Get_Item(31), "NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ " + Hex(OwnId, 31)),
            (() => InGameSend.Ingame_SurvivorMode_Use(10001), "NG_GAME_PROTOCOL_USE_ITEM_REQ " + Hex(OwnId, 10001)),
            (() => InGameSend.Ingame_SurvivorMode_Skill_Use(2),
                "NG_GAME_PROTOCOL_USE_SKILL_REQ " + Hex(OwnId, 2, 0f, 0f, 0f)),
            (() => InGameSend.Ingmae_Survival_Ride_On_Car(OtherId, 5),
                "NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ " + Hex(OtherId, 5)),
            (() => InGameSend.Ingame_Survival_Cat_Ride_off_Send(OtherId, 5),
                "NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ " + Hex(OtherId, 5)),
            (() => InGameSend.Ingmae_Survival_Car_Move_Send(5, 1, 2, 3, 4, 5, 6, 12.5f, true),
                "NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ " + Hex(5, A, B, 12.5f, true)),
            (() => InGameSend.Ingame_Survival_Crash_Car(5, OtherId, 60, 7, 8, 9),
                "NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ " + Hex(5, OtherId, 60, C)),
            (InGameSend.SendLatencyCheck, "NG_PLAY_LATENCY_REQ " + Hex(OwnId)),
            (() => SendFromMatch(NG_ALIVE_CHECK_ACK), "NG_ALIVE_CHECK_REQ " + Hex(false)),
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
        InGameSend.AllAround_GameInfoForNewUser(9);

        Assert.Equal(
            "NG_GAME_PROTOCOL_ALL_AROUND_REQ "
                + Hex((byte)1, (ushort)9, 61.5f, 2, OwnId, 35, 1f, 2f, 3f, 4, 2, 2, OtherId, 100, 4f, 5f, 6f, 0, 0, 0),
            Assert.Single(Datagrams()));
    }

    /// <summary>The codes of each type of item; 0 for types that nobody asks for.</summary>
    [Fact]
    public void Survival_items_are_requested_by_code()
    {
        const int given = 20345;
        Start();
        int[] codes =
        [
            0, given, given, 0, 10002, 10004, 10003, 10001, 10005, given, 10006, 10007, 10008, 10009, 10010,
            10011, 10012, 10013, 10014,
            10015, 10016, 0, 0, 0, 0,
        ];
        for (var kind = 0; kind < codes.Length; kind++)
        {
            InGameSend.Ingame_SurvivorMode_Get_Item((SurvivorItem.SurvivorItemType)kind, 31, given, 2);
            Assert.Equal(codes[kind] == 0 ? "" : "NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ "
                + Hex(OwnId, 31, codes[kind], (byte)2), string.Join('|', Datagrams()));
        }

        InGameSend.Ingame_SurvivorMode_Get_Item(SurvivorItem.SurvivorItemType.MainWeapone, 31, 10017, 0);
        InGameSend.Ingame_SurvivorMode_Get_Item(SurvivorItem.SurvivorItemType.Potion, 31, int.MinValue, 0);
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

    /// <summary>The times in seconds at which position reports were sent.</summary>
    List<double> Reports(double seconds, float delta = 1 / 60f)
    {
        var times = new List<double>();
        var start = Clock.Now;
        while (Clock.Now < start + seconds)
        {
            Host.Step(delta);
            times.AddRange(Datagrams()
                .Where(d => d.StartsWith("NG_GAME_PROTOCOL_MOVE_REQ"))
                .Select(_ => Clock.Now - start));
        }

        return times;
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(1 / 144f)]
    public void A_player_who_stands_still_sends_nothing_and_a_moving_one_ten_positions_a_second(float delta)
    {
        Start();
        Host.Run(1);
        Datagrams();
        Assert.Empty(Reports(1, delta));

        Player.Press(Key.W);
        Assert.InRange(Reports(1, delta).Count, 8, 10);
        Player.Release(Key.W);
        // The player slides for 0.2 s.
        Assert.InRange(Reports(1, delta).Count, 3, 5);

        Player.MoveMouse(new Vector2(3, 0));
        Assert.InRange(Reports(1, delta).Count, 1, 3);
        Assert.Empty(Reports(1, delta));

        // 0.8 s in the air, and half a second more on the ground.
        Player.Press(Key.Space);
        Assert.InRange(Reports(2, delta).Count, 10, 14);
        Assert.Empty(Reports(1, delta));
    }

    [Fact]
    public void Remote_players_move_to_the_reported_positions()
    {
        Start();
        var start = Other.Transform.Position;
        void Report(Vector3 at, float yaw) =>
            SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, at.X, at.Y, at.Z, yaw, 0f, 1f, 350f);

        Report(start + new Vector3(4, 0, 0), 350);
        Host.Step();
        Assert.Equal(4 * 7 / 60f, Other.Transform.Position.X - start.X, 2);
        Assert.Equal((350f, -10f), (MathF.Round(Other.Transform.Euler.Y), Other.Move!.AimAngle));
        Assert.True(Host.RunUntil(() => Other.Transform.Position == start + new Vector3(4, 0, 0), 1));

        Report(start + new Vector3(11.6f, 0, 0), 350);
        Host.Step();
        Assert.Equal(start.X + 11.6f, Other.Transform.Position.X, 4);

        // Above a hundred frames per second, a turn takes several frames, in the shorter direction.
        Report(start, 20);
        Host.Step(1 / 200f);
        Assert.Equal(5, Other.Transform.Euler.Y, 1);

        var own = Own.Transform.Position;
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OwnId, 0f, 0f, 0f, 0f, 0f, 0f, 0f);
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, float.NaN, 0f, 0f, 0f, 0f, 0f, 0f);
        Host.Step();
        Assert.Equal(own, Own.Transform.Position);
        Assert.Empty(Errors);
    }

    /// <summary>Positions arrive ten times per second; frames are drawn far more often.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    [InlineData(10)]
    public void Remote_players_move_smoothly_between_two_reports(float pace)
    {
        Start();
        var at = Other.Transform.Position;
        var (slowest, fastest) = (float.MaxValue, 0f);
        for (var frame = 0; frame < 140; frame++)
        {
            if (frame % 7 == 0)
                SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, at.X + pace * frame / 60, at.Y, at.Z, frame * 2f,
                    0f, 1f, 0f);

            var before = Other.Transform.Position;
            var turned = Other.Head.Euler.Y;
            Host.Step();
            if (frame < 40)
                continue;

            var speed = Vector3.Distance(before, Other.Transform.Position) * 60;
            slowest = MathF.Min(slowest, speed);
            fastest = MathF.Max(fastest, speed);
            Assert.InRange(MathF.Abs(Angles.Difference(turned, Other.Head.Euler.Y)), 0, 5);
        }

        Assert.Equal(pace, slowest, 0.15 * pace);
        Assert.Equal(pace, fastest, 0.15 * pace);
    }

    [Fact]
    public void If_the_match_server_is_silent_the_lobby_server_is_asked()
    {
        Start();
        SendFromMatch((IngameProtocol)147);
        Host.Run(1.9);
        Assert.Empty(Requests());
        Host.Run(0.2);
        Assert.All(Requests(), r => Assert.Equal("KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ", r));
        SendFromMatch((IngameProtocol)147);
        Host.Run(1);
        Assert.Empty(Requests());

        Host.Run(1.5);
        SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        Assert.Equal(0, Network_Ingame.ReceiveElapsed);
        Assert.Null(Network_Ingame.CanDedicateToDo);
        InGameSend.ReadyToSend = false;
        Requests();
        Host.Run(3);
        Assert.Empty(Requests());
    }

    /// <summary>Counts that no message can hold must not fill the memory or freeze the game.</summary>
    [Theory]
    [InlineData(NG_GAME_PROTOCOL_FIRE_ACK)]
    [InlineData(NG_GAME_PROTOCOL_BOMB_ACK)]
    [InlineData(NG_GAME_PROTOCOL_ALL_AROUND_ACK)]
    public void Messages_with_wrong_counts_are_dropped(Enum message)
    {
        Start();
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
        Start();
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "TERN", false, 0);
        SendFromLobby(KX_USER_DEAD_NOTICE, OtherId, OtherId, "TERN", false, 0);
        SendFromLobby(KX_USER_DEAD_NOTICE, (ushort)99, OwnId, "TERN", false, 0);
        Assert.Equal((1, 0), (Own.PlayData.KillCount, Own.PlayData.DeadCount));
        Assert.Equal((0, 2, 1), (Other.PlayData.KillCount, Other.PlayData.DeadCount, Other.PlayData.Suicide));
    }

    [Fact]
    public void Reports_of_the_result_and_of_weapon_wear_are_exact()
    {
        Start();
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.kx_character.Add(new KX_CHARACTER { ig_usn = 5, exp = 100 });
        user.fg_usn = 6;
        Own.PlayData.KillCount = 4;
        Own.PlayData.DeadCount = 3;
        Own.PlayData.RewardPoint = 50;
        Own.PlayData.RewardSP = 60;
        Own.PlayData.HeadShotKill = 2;
        Own.Status.Profile.HitAll = 9;
        InGameSend.SAVEGameResultToGameServer(Own, null);
        const int secret = 58213746;
        var result = Hex(true, 6, 100, secret - 50, (short)0, (short)0, (short)4, (short)3, 0, 0, 60, (ushort)0,
            (byte)0, secret, (ushort)9, (byte)0,
            (byte)0, (ushort)0, (byte)2, (byte)0, (byte)0, (byte)0, false, (byte)0);
        Assert.Equal(["KX_SAVEGAMEPOINTINDB_REQ " + result], Requests());
        Assert.Equal((150, true), (user.kx_character[0].exp, Room.success_played_game));

        // Loadout B was used: its rifle wears, a costume piece does not.
        user.kx_item[70] = new KX_ITEM { iasn = 70, itemcode = "A011", duration = 9000 };
        user.kx_item[71] = new KX_ITEM { iasn = 71, itemcode = "B001", duration = 9000 };
        user.kx_item[72] = new KX_ITEM { iasn = 72, itemcode = "A034", duration = 9000 };
        user.kx_ware.Add(new KX_WARE { iware = [72, 71] });
        user.kx_ware.Add(new KX_WARE { iware = [70, 71, 0, 1] });
        InGameSend.useType = [false, true, false, false];
        InGameSend.SAVEEquipResultToGameServer(Own);
        Assert.Equal(["KX_SAVEEQUIPDURATIONINDB_REQ " + Hex((byte)2, 72, (ushort)0, 70, (ushort)1000)], Requests());
        Assert.Equal((8000, 9000), (user.kx_item[70].duration, user.kx_item[72].duration));

        InGameSend.SUPPLYBOX_KEYREQ(Own);
        InGameSend.SAVEClanUserSaveGamePointToGameServer(Own, null);
        InGameReceive.GoToLobby(false);
        Network_Ingame.LeaveMatch();
        Assert.Equal(
        [
            "KX_SUPPLYBOX_KEY_REQ " + Hex(1909, 4),
            "KX_PLATFORM_SAVE_CLAN_POINT_REQ "
                + Hex((short)0, (short)0, (short)4, (short)3, (byte)0, (ushort)9, (ushort)0, (byte)2),
            "KX_EXITGAME_REQ " + Hex(false, new byte[40]),
            "KX_SAVEEQUIPDURATIONINDB_REQ " + Hex((byte)2, 72, (ushort)0, 70, (ushort)1000),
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
