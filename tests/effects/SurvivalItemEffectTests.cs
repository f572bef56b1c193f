/*
 * Measures what an item changes by taking a figure, giving the player the item and taking the same
 * figure again, then looks for the promised percentage in the item's text. The figure methods act
 * through key presses and read the result from the player's state or from the request sent to the
 * server. Each starts with Stand, which restores positions and view but takes no item away. Items
 * of the table without a figure must be listed as exceptions.
 */
using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>
/// What the items for survival change that the player's own client calculates. <see cref="SurvivalRulesTests"/> checks
/// those that the server calculates.
/// </summary>
public class SurvivalItemEffectTests : SurvivalFixture
{
    /// <summary>The numbers of a rifle and a grenade.</summary>
    const int Shrike = 116, Frag = 109;

    /// <summary>The player and an enemy stand on a platform above the map.</summary>
    static readonly Vector3 Spot = new(0, 300, 0);

    /// <summary>The items whose effects the server calculates, or that only open a map or a list.</summary>
    static readonly SurvivorItemType[] others =
    [
        Potion, Resurrection, Shield, Stealth, Scarecrow, Reflex, Immune, Stun, Rader, Changesafezone, Teleport, Nuclear,
        MainWeapone, SubWeapone, Bomb, WoodBox, GoldBox,
    ];

    /// <summary>
    /// Items given for one row aren't taken back before the next, so a figure must not depend on
    /// the items above it. The grenade row is last because it changes the weapon in hand, which the
    /// other figures fire.
    /// </summary>
    [Fact]
    public void Items_do_what_their_texts_say()
    {
        var platform = SceneObject.Create("Platform");
        platform.Layer = Layers.NumberOf("Stone");
        platform.Transform.Position = Spot - Vector3.UnitY;
        platform.Add<BoxCollider>().Size = new Vector3(60, 2, 60);
        Find(OwnId, Shrike);
        Host.Run(2);

        // A figure without and with the item, and the percentage in its text.
        (SurvivorItemType Item, Func<double> Figure, double Without, double With, int[] Promise)[] rows =
        [
            (AttackUp, DamageOfHeadshot, 88, 132, [50]),
            (SpeedUp, Speed, 5.9, 11.8, []),
            (EndlessAmmo, RoundsOfShot, 1, 0, []),
            (EndlessGrenades, GrenadesOfThrow, 1, 0, []),
        ];
        var all = Table.Read("Server/SurvivalItems").Select(row => row.Enum<SurvivorItemType>("KIND"));
        // An item that is new in the table fails here until it gets a row or joins the exceptions,
        // and so does one that is listed twice.
        Assert.Equal(all.Order(), rows.Select(row => row.Item).Concat(others).Order());
        foreach (var (item, figure, without, with, promise) in rows)
        {
            var before = figure();
            Buff(OwnId, item);
            var after = figure();
            Assert.Equal((item, without, with), (item, Math.Round(before, 1), Math.Round(after, 1)));
            const int firstText = 7620;
            // The texts are in the order of the item codes, so the item three after the first has
            // text 7623. With no promised numbers, only the existence of the text is checked.
            PromisedNumbers.AssertIn(firstText + Code(item) - SurvivorCodes.First, promise);
        }
    }

    void Stand()
    {
        Own.SetPosition(Spot, Vector3.Zero);
        Own._PlayerCamera!.RotateValue(0, 0);
        var place = Spot + Vector3.UnitZ * 1.5f;
        Other.SetPosition(place);
        Other.Move!.OtherTick(place, new Vector3(0, 180, 0), default);
        Host.Run(0.5);
        // Takes away the messages sent so far, so that the first fire request read later belongs
        // to the next shot.
        Datagrams();
    }

    double DamageOfHeadshot()
    {
        Stand();
        Press(Key.MouseLeft);
        var shot = new Packet();
        shot.SetBufferForParsing(FieldsOf(Datagrams(NG_GAME_PROTOCOL_FIRE_REQ)[0]));
        // The fields can only be read in order, so the four before the damage are read with their
        // types and dropped.
        shot.Read(out ushort _);
        shot.Read(out string _);
        shot.Read(out int _);
        shot.Read(out ushort _);
        shot.Read(out int damage);
        return damage;
    }

    double Speed()
    {
        Stand();
        Player.Press(Key.S);
        // The first second lets the player reach full speed. The distance of the next half second
        // is doubled to get metres per second, so 2.95 metres give 5.9. Even at 11.8 the run of
        // 1.5 seconds covers less than 18 metres and stays on the platform, which reaches 30 from
        // its centre.
        Host.Run(1);
        var start = Own.Transform.Position;
        Host.Run(0.5);
        Player.Release(Key.S);
        return Vector3.Distance(start, Own.Transform.Position) * 2;
    }

    double RoundsOfShot()
    {
        Stand();
        var gun = Own.Inven!.CurrentWeapon!;
        var before = gun.CurrentMagazine;
        Press(Key.MouseLeft);
        return before - gun.CurrentMagazine;
    }

    double GrenadesOfThrow()
    {
        Stand();
        // Supplies a grenade for each measurement, as the one before may have been thrown.
        Find(OwnId, Frag);
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon4, true, false);
        Host.Run(2);
        // Keeps the grenade itself, because another weapon may be in hand after the throw.
        var grenade = Own.Inven!.CurrentWeapon!;
        var before = grenade.CurrentMagazine;
        Press(Key.MouseLeft);
        Host.Run(2);
        return before - grenade.CurrentMagazine;
    }
}
