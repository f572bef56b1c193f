using System.Numerics;
using System.Text;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>
/// The messages of both servers during a match, field by field, and how the client handles them. Each case has the
/// message, its fields, and what must have changed afterwards. Most values mean nothing: they only differ, so that a
/// field that is read in the wrong place is noticed.
/// </summary>
public class MatchWireTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    /// <summary>Two positions.</summary>
    static readonly object[] A = [1f, 2f, 3f], B = [4f, 5f, 6f];

    [Fact]
    public void Messages_of_the_match_server_are_read_correctly()
    {
        // What the last event has reported.
        object? told = null;
        InGameReceive.MissionObjectInstallEvent += (id, area) => told = (id, area);
        InGameReceive.MissionObjectDismantlingEvent += id => told = id;
        InGameReceive.MissionObjectExplosionEvent += () => told = "bang";
        InGameReceive.MissionObjectEscapeEvent += result => told = result;
        InGameReceive.MissionObjectPlunderResultEvent += result => told = result;
        InGameReceive.MissionObjectPlunderRunEvent += (run, id, place) => told = (run, id, place);
        InGameReceive.ExitPlayerEvent += character => told = character;
        InGameReceive.TimerStartEvent += seconds => told = seconds;
        Start();
        Host.Run(1.5);
        var weapon = Other.Inven!.CurrentWeapon!.OriginName;
        var clock = InGameUI.instance!.miniScoreUI!;

        (Enum Message, object[] Fields, Func<object?> Result, object Expected)[] cases =
        [
            // Two bullets; the first one hits nobody. Each has its target, the target's remaining hit points, whether
            // it is a headshot, direction, point, normal, bone and layer.
            (NG_GAME_PROTOCOL_FIRE_ACK,
                [OtherId, weapon, 2, (ushort)0, -1, false, A, B, A, "", 0, OwnId, 60, true, A, B, A, "Bip01 Head", 18],
                () => Own.Status.Current.HP, 60),
            // The 50 are the remaining hit points too, and not the damage.
            (NG_GAME_PROTOCOL_DAMAGE_ACK, [OtherId, OwnId, 50, "TERN"], () => Own.Status.Current.HP, 50),
            (NG_GAME_PROTOCOL_SIT_WALK_ACK, [OtherId, true, false],
                () => (Other._PlayerSit!.IsSit, Other.Move!.IsWalk), (true, false)),
            (NG_GAME_PROTOCOL_ANIMATION_ACK,
                [OtherId, (int)PlayerAnimator.AnimationType.Reload, (int)PlayerAnimator.ThirdType.Rifle],
                () => Other.AnimatorManager!.GetCurrent(),
                PlayerAnimator.AnimationType.Reload),
            (NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, [OtherId, 2], () => told, (OtherId, 2)),
            (NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK, [OtherId], () => told, OtherId),
            (NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK, [], () => told, "bang"),
            (NG_GAME_PROTOCOL_ALL_AROUND_ACK, [(byte)ESCAPE_DATA_RESULT, true], () => told, true),
            (NG_GAME_PROTOCOL_ALL_AROUND_ACK, [(byte)PLUNDER_DATA_RESULT, false], () => told, false),
            (NG_GAME_PROTOCOL_ALL_AROUND_ACK, [(byte)PLUNDER_DATA_RUN, true, OtherId, A], () => told,
                (true, OtherId, new Vector3(1, 2, 3))),
            (NG_GAME_PROTOCOL_ALL_AROUND_ACK, [(byte)Ladder, OtherId, true], () => Other.Move!.m_isLadder, true),
            // Despite its name, the flag is true while the character is dead.
            (NG_GAME_PROTOCOL_ALL_AROUND_ACK, [(byte)Death, OtherId, true, OwnId], () => Other.HasDied, true),
            (NG_GAME_PROTOCOL_ALL_AROUND_ACK, [(byte)RandomSpawn, (byte)1, OtherId, 1, (byte)3],
                () => (Other.Inven.m_currentType, Other.Status.IsAlive), (Inventory.TypeValue.B, true)),
            (NG_TIMER_ACK, [300f], () => told, 300f),
            // The seconds left, to which the clock is corrected.
            (NG_PLAY_LATENCY_ACK, [250f], () => MathF.Round(clock.GameTime - clock.timeValue), 250f),
            (NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, [OtherId], () => told, Other),
        ];
        foreach (var (message, fields, result, expected) in cases)
        {
            told = null;
            SendFromMatch(message, fields);
            Host.Run(0.3);
            Assert.Equal((message, expected), (message, result()));
        }

        Assert.Empty(Errors);
    }

    [Fact]
    public void Messages_of_the_lobby_server_are_read_correctly()
    {
        object? told = null;
        InGameReceive.IntrusionPlayerEvent += id => told = id;
        Start();
        // The numbers of the fields from 1. Two of them are int32 and the others uint16.
        var weapons = Enumerable.Range(1, 19).Select(i => i is 6 or 12 ? (object)i : (ushort)i).ToArray();
        var clothes = Enumerable.Range(1, 20).ToArray();
        var flags = Enumerable.Range(0, 16).Select(i => i % 2 == 0).ToArray();
        KX_GAMEROOM_USERINFO Member() => Room.room_userdata[OtherId];

        (Enum Message, object[] Fields, Func<object?> Result, object Expected)[] cases =
        [
            (KX_USERDBINFO_NOTICE, [(byte)1, (ushort)2, OtherId, (ushort)1001, (byte)1, (byte)4, "Clan", (byte)5,
                "mark", (byte)42, (byte)6, (byte)7, 332, 390, 8, 3,
                    Encoding.UTF8.GetBytes("Trinity".PadRight(16, '\0')), (ushort)1, weapons, clothes],
                () => (Member().id_in_room, Member().pos, Member().clan_mark, Member().rank, Member().nCode,
                    Member().nickname, Member().kx_equip_weapon_info[0].melee_enchant_2nd_category,
                    Member().character_equip_itemcode[19]),
                ((ushort)2, (byte)4, "mark", (byte)42, 3, "Trinity", (ushort)19, 20)),
            (KX_ALLUSERSTATE_NOTICE, [(byte)1, OtherId, (byte)5], () => Member().ready, (byte)5),
            // The last two flags are point_x2 and add_type.
            (KX_WEBITEMLIST_NOTICE,
                [OtherId, (ushort)0, "7", true, false, "dot", flags, (ushort)21, (ushort)22, (byte)2, 1, 9u, 3],
                () => (Member().color_nickname, Member().crosshair, Member().point_x2, Member().add_type,
                    Member().disguise_character, Member().rainbow_color[0], Member().rainbow_pos[0]),
                ("7", "dot", true, false, (ushort)22, 9u, 3)),
            (KX_BUFFITEMLIST_NOTICE, [OtherId, (ushort)0, 2u, 11, 12],
                () => (Member().buff_count, Member().buffitem_define_id[1]), (2u, 12)),
            (KX_INTRUSIONUSERSERIAL_NOTICE, [OtherId, (byte)6, 0, (ushort)0], () => (told, Member().pos),
                ((object)OtherId, (byte)6)),
            (KX_PLATFORM_INGAMEBACKGROUND_USER_NOTICE, [true, OtherId], () => Other.PlayData.IsBackground, true),
            (KX_USER_DEAD_NOTICE, [OwnId, OtherId, "TERN", true, 3],
                () => (Own.PlayData.KillCount, Other.HasDied), (1, true)),
            (KX_USER_REVIVE_NOTICE, [(byte)1, OtherId, 2, (byte)1],
                () => (Other.Inven!.m_currentType, Other.Status.IsAlive), (Inventory.TypeValue.C, true)),
            (KX_USER_STUCK_RECOVER_NOTICE, [(byte)1, OtherId, 0, 3f, 1f, 4f, 70],
                () => (Other.Inven!.m_currentType, Other.Status.Current.HP), (Inventory.TypeValue.A, 70)),
        ];
        foreach (var (message, fields, result, expected) in cases)
        {
            SendFromLobby(message, fields);
            Host.Run(0.1);
            Assert.Equal((message, expected), (message, result()));
        }

        Assert.Empty(Errors);
    }
}
