using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>
/// A running survival match with sixteen players, with one pick-up of each type at the spawn point of the same
/// number.
/// </summary>
public abstract class SurvivalFixture : ServerMatchFixture
{
    protected const int NoItem = SurvivorCodes.NoItem;

    protected SurvivalFixture(
        MAP_INDEX map = MAP_INDEX.MAP_SURVIVAL_DESERT, PlatformKind platform = PlatformKind.Desktop)
        : base(EGameModeType.MODETYPE_SURVIVOR, map, platform: platform)
    {
        UserInfo.instance.myStats.lobbyuserData.id = OwnId;
        SendInitialState(radius: 100);
        Start();
        SendFromMatch(NG_TIMER_ACK, 240f);
    }

    protected static MIniSurvivorScoreUI Display => MIniSurvivorScoreUI.Current!;

    protected static Survivor_Status Status => Survivor_Status.instance;

    /// <summary>The number of an item in messages. Guns have their own numbers.</summary>
    protected static int Code(SurvivorItemType kind) => SurvivorCodes.CodeOf(kind);

    /// <summary>
    /// The first message of a match. It gives the local player five skill slots, with a shield in the first, and two
    /// potions. Fifteen of the sixteen players are left.
    /// </summary>
    /// <param name="radius">The radius of the zone.</param>
    /// <param name="cars">The cars, each as <see cref="CarRecord"/> returns it.</param>
    protected static void SendInitialState(float radius, params object[][] cars)
    {
        // The id, the number of slots, the codes of their items, and the number of potions.
        const ushort kitCount = 2;
        object[] otherKit = [OtherId, 1, Code(Stun), 9];
        object[] ownKit = [OwnId, 5, Code(Shield), NoItem, NoItem, NoItem, NoItem, 2];

        // Each pick-up has its place and its type.
        const ushort pickUpCount = (ushort)GoldBox;
        var pickUps = Enumerable.Range(1, pickUpCount).SelectMany(kind => new object[] { kind, kind });
        const int players = 16, playersLeft = 15;
        const float zoneX = 3, zoneZ = 40;
        SendFromLobby(KX_SURVIVAL_INFO_INIT_NOTICE,
            [kitCount, .. otherKit, .. ownKit, pickUpCount, .. pickUps, players, playersLeft, radius, zoneX, zoneZ,
            (ushort)cars.Length, .. cars.SelectMany(c => c)]);
    }

    /// <summary>The fields with which messages describe a car.</summary>
    /// <param name="id">It also determines the car's spawn point.</param>
    /// <param name="kind">The row of the table of cars.</param>
    protected static object[] CarRecord(int id, int kind, string name, int hp, int oil)
    {
        const byte unused = 0;
        const int maxSpeed = 120, armour = 5, otherArmour = 6;
        return [id, unused, (ushort)kind, name, hp, oil, maxSpeed, armour, otherArmour];
    }

    /// <summary>A player uses an item. It lasts for some seconds, or for its usual time if none are given.</summary>
    protected static void Buff(ushort id, SurvivorItemType kind, float seconds = 0)
    {
        const int slot = 0;
        SendFromMatch(NG_GAME_PROTOCOL_USE_SKILL_NOTICE, id, slot, Code(kind), seconds);
    }

    /// <summary>A player gets the item or gun with this number.</summary>
    protected static void Find(ushort id, int code, byte grade = 0)
    {
        const int success = 0, noPickUp = 99;
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, success, id, noPickUp, code, grade);
    }

    /// <summary>Presses and releases a key.</summary>
    protected void Press(Key key)
    {
        Player.Press(key);
        Host.Step();
        Player.Release(key);
        Host.Step();
    }

    /// <summary>Moves the player to the pick-up of a type.</summary>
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
        SendContents(kind, codes);
        Host.Step();
    }

    /// <summary>The server's answer about the contents of a box.</summary>
    protected static void SendContents(SurvivorItemType kind, params int[] codes)
    {
        const int success = 0;
        SendFromMatch(NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK,
            [success, (int)kind, (ushort)codes.Length, .. codes.Cast<object>()]);
    }
}
