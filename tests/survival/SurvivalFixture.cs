using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>
/// A running survival match with sixteen players, with one pick-up of each type at the spawn point of the same
/// number.
/// </summary>
public abstract class SurvivalFixture : ServerMatchFixture
{
    protected const int NoItem = SurvivorCodes.NoItem;

    protected SurvivalFixture(MAP_INDEX map = MAP_INDEX.MAP_SURVIVAL_DESERT)
        : base(EGameModeType.MODETYPE_SURVIVOR, map)
    {
        UserInfo.instance.myStats.lobbyuserData.id = OwnId;
        Greet(radius: 100);
        Start();
        SendFromMatch(NG_TIMER_ACK, 240f);
    }

    protected static MIniSurvivorScoreUI Display => MIniSurvivorScoreUI.Current!;

    protected static Survivor_Status Status => Survivor_Status.instance;

    protected static int Code(SurvivorItemType kind) => SurvivorCodes.CodeOf(kind);

    /// <summary>Gives the local player five skill slots, with a shield in the first, and two potions.</summary>
    /// <param name="cars">The fields of the cars' records.</param>
    protected static void Greet(float radius, params object[][] cars)
    {
        // A player's slots and potions.
        object[] other = [OtherId, 1, Code(Stun), 9];
        object[] own = [OwnId, 5, Code(Shield), NoItem, NoItem, NoItem, NoItem, 2];
        var spawns = Enumerable.Range(1, (int)GoldBox).SelectMany(kind => new object[] { kind, kind });
        const int players = 16, alive = 15;
        const float zoneX = 3, zoneZ = 40;
        SendFromLobby(KX_SURVIVAL_INFO_INIT_NOTICE,
            [(ushort)2, .. other, .. own, (ushort)GoldBox, .. spawns, players, alive, radius, zoneX, zoneZ,
            (ushort)cars.Length, .. cars.SelectMany(c => c)]);
    }

    protected static void Buff(ushort id, SurvivorItemType kind, float seconds = 0) =>
        SendFromMatch(NG_GAME_PROTOCOL_USE_SKILL_NOTICE, id, 0, Code(kind), seconds);

    /// <summary>A player finds an item at a place that the map doesn't have.</summary>
    protected static void Find(ushort id, int code, byte grade = 0)
    {
        const int done = 0, unknownPlace = 99;
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, done, id, unknownPlace, code, grade);
    }

    protected void Press(Key key)
    {
        Player.Press(key);
        Host.Step();
        Player.Release(key);
        Host.Step();
    }

    protected void GoTo(SurvivorItemType kind)
    {
        Own.SetPosition(Match.SurvivorItems[(int)kind].Transform.Position);
        Host.Run(0.1);
    }

    /// <summary>Moves the player to an item box, opens it, and delivers the answer.</summary>
    protected void Open(SurvivorItemType kind, params int[] codes)
    {
        GoTo(kind);
        Assert.True(Display.GetButton.IsShown);
        Press(Key.G);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, OwnId, (int)kind)],
            Datagrams(NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK,
            [0, (int)kind, (ushort)codes.Length, .. codes.Cast<object>()]);
        Host.Step();
    }
}
