using System.Numerics;
using System.Text;

namespace Ironveil.Tests;

/// <summary>What both servers say during a match, field by field, and what the client makes of it.</summary>
public class MatchWireTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    static readonly object[] A = [1f, 2f, 3f], B = [4f, 5f, 6f];

    [Fact]
    public void The_match_server_is_understood()
    {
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

        (ushort Message, object[] Fields, Func<object?> Result, object Expected)[] cases =
        [
            (801, [OtherId, weapon, 2, (ushort)0, -1, false, A, B, A, "", 0, OwnId, 60, true, A, B, A, "Bip01 Head", 18], () => Own.Status.Current.HP, 60),
            (819, [OtherId, OwnId, 50, "TERN"], () => Own.Status.Current.HP, 50),
            (814, [OtherId, true, false], () => (Other._PlayerSit!.IsSit, Other.Move!.IsWalk), (true, false)),
            (806, [OtherId, 2, 1], () => Other.AnimatorManager!.GetCurrent(), PlayerAnimator.AnimationType.Reload),
            (810, [OtherId, 2], () => told, (OtherId, 2)),
            (811, [OtherId], () => told, OtherId),
            (812, [], () => told, "bang"),
            (815, [(byte)10, true], () => told, true),
            (815, [(byte)11, false], () => told, false),
            (815, [(byte)12, true, OtherId, A], () => told, (true, OtherId, new Vector3(1, 2, 3))),
            (815, [(byte)17, OtherId, true], () => Other.Move!.m_isLadder, true),
            (815, [(byte)15, OtherId, true, OwnId], () => Other.m_isRevive, true),
            (815, [(byte)13, (byte)1, OtherId, 1, (byte)3], () => (Other.Inven.m_currentType, Other.Status.IsAlive), (Inventory.TypeValue.B, true)),
            (816, [300f], () => told, 300f),
            (48, [250f], () => MathF.Round(clock.GameTime - clock.timeValue), 250f),
            (809, [OtherId], () => told, Other),
        ];
        foreach (var (message, fields, result, expected) in cases)
        {
            told = null;
            Say(message, fields);
            Host.Run(0.3);
            Assert.Equal((message, expected), (message, result()));
        }

        Assert.Empty(Errors);
    }

    [Fact]
    public void The_lobby_server_is_understood()
    {
        object? told = null;
        InGameReceive.IntrusionPlayerEvent += id => told = id;
        Start();
        var weapons = Enumerable.Range(1, 19).Select(i => i is 6 or 12 ? (object)i : (ushort)i).ToArray();
        var clothes = Enumerable.Range(1, 20).ToArray();
        var flags = Enumerable.Range(0, 16).Select(i => i % 2 == 0).ToArray();
        KX_GAMEROOM_USERINFO Member() => Room.room_userdata[OtherId];

        (ushort Message, object[] Fields, Func<object?> Result, object Expected)[] cases =
        [
            (508, [(byte)1, (ushort)2, OtherId, (ushort)1001, (byte)1, (byte)4, "Clan", (byte)5, "mark", (byte)42, (byte)6, (byte)7, 332, 390, 8, 3,
                    Encoding.UTF8.GetBytes("Trinity".PadRight(16, '\0')), (ushort)1, weapons, clothes],
                () => (Member().id_in_room, Member().pos, Member().clan_mark, Member().rank, Member().nCode, Member().nickname, Member().kx_equip_weapon_info[0].melee_enchant_2nd_category, Member().character_equip_itemcode[19]),
                ((ushort)2, (byte)4, "mark", (byte)42, 3, "Trinity", (ushort)19, 20)),
            (516, [(byte)1, OtherId, (byte)5], () => Member().ready, (byte)5),
            (619, [OtherId, (ushort)0, "7", true, false, "dot", flags, (ushort)21, (ushort)22, (byte)2, 1, 9u, 3],
                () => (Member().color_nickname, Member().crosshair, Member().point_x2, Member().add_type, Member().disguise_character, Member().rainbow_color[0], Member().rainbow_pos[0]),
                ("7", "dot", true, false, (ushort)22, 9u, 3)),
            (621, [OtherId, (ushort)0, 2u, 11, 12], () => (Member().buff_count, Member().buffitem_define_id[1]), (2u, 12)),
            (1701, [OtherId, (byte)6, 0, (ushort)0], () => (told, Member().pos), ((object)OtherId, (byte)6)),
            (30050, [true, OtherId], () => Other.PlayData.IsBackground, true),
            (627, [OwnId, OtherId, "TERN", true, 3], () => (Own.PlayData.KillCount, Other.m_isRevive), (1, true)),
            (628, [(byte)1, OtherId, 2, (byte)1], () => (Other.Inven!.m_currentType, Other.Status.IsAlive), (Inventory.TypeValue.C, true)),
            (632, [(byte)1, OtherId, 0, 3f, 1f, 4f, 70], () => (Other.Inven!.m_currentType, Other.Status.Current.HP), (Inventory.TypeValue.A, 70)),
        ];
        foreach (var (message, fields, result, expected) in cases)
        {
            Tell(message, fields);
            Host.Run(0.1);
            Assert.Equal((message, expected), (message, result()));
        }

        Assert.Empty(Errors);
    }
}
