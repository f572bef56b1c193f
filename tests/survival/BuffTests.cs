using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

public class BuffTests : SurvivalFixture
{
    const int Shrike = 116, Heron = 130;

    /// <summary>The slots of <see cref="Character.BuffEffect"/> that buffs use, from the table of buffs.</summary>
    const int EndlessSlot = 2, ShieldSlot = 3, DecoySlot = 6, StunSlot = 9, StunnedSlot = 12;

    static IEnumerable<SurvivorItemType> Icons => Display.Buff_IconManager.ShowList.Select(i => i.MyType);

    static int[] ShownSlots(Character character) =>
        [.. character.BuffEffect.Index().Where(e => e.Item?.Active == true).Select(e => e.Index)];

    /// <summary>The opacity of the most transparent part of a model.</summary>
    static float Opacity(Component model) =>
        model.Transform.Owner.GetAllBelow<ModelRenderer>().SelectMany(r => r.Materials)
        .Min(m => m.Shader == "Custom/Simple_Trans" ? m.GetNumber("_Alpha") : 1);

    [Fact]
    public void Every_buff_is_shown_on_its_target_and_runs_out()
    {
        foreach (var kind in (SurvivorItemType[])[AttackUp, Shield, SpeedUp, Reflex, Immune, Stun, Rader,
            EndlessGrenades, EndlessAmmo, Nuclear])
        {
            Buff(OwnId, kind, 0.2f);
            Buff(OtherId, kind, 0.2f);
            Assert.All([Own, Other],
                c => Assert.True(c.BuffManager.isBuffTime(kind) && ShownSlots(c).Length > 0, kind.ToString()));
            // The nuclear bomb is not shown among the buffs.
            Assert.Equal(kind == Nuclear ? [] : [kind], Icons);
            Host.Run(0.3);
            Assert.All([Own, Other], c => Assert.False(c.BuffManager.isBuffTime(kind) || ShownSlots(c).Length > 0));
        }

        Assert.Empty(Own.BuffEffect.OfType<SceneObject>().Intersect(Other.BuffEffect));
    }

    [Fact]
    public void Icons_close_gaps_and_a_shared_effect_lasts_as_long_as_the_longer_buff()
    {
        Buff(OwnId, EndlessAmmo, 1);
        Buff(OwnId, EndlessGrenades);
        Buff(OwnId, Stun);
        Host.Run(1.1);
        Assert.Equal([(EndlessGrenades, -20), (Stun, 30)],
            Display.Buff_IconManager.ShowList.Select(i => (i.MyType, i.Transform.LocalPosition.X)));
        Assert.Equal([EndlessSlot, StunSlot], ShownSlots(Own));

        SendFromMatch(NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, OwnId, OtherId);
        Assert.Equal([EndlessGrenades], Icons);
        Assert.True(Other.BuffManager.isBuffTime(Stuning) && !Own.BuffManager.isBuffTime(Stun));
    }

    [Fact]
    public void Stealth_is_only_revealed_by_a_stun_and_the_radar()
    {
        Buff(OtherId, Shield);
        Buff(OtherId, SpeedUp, 0.5f);
        Buff(OtherId, Stealth, 6);
        Find(OtherId, Shrike);
        SendFromMatch(NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, OwnId, OtherId);
        Host.Run(1.5);
        Assert.Equal([StunnedSlot], ShownSlots(Other));
        Assert.Equal((0, 0, "SHRIKE 5"),
            (Opacity(Other), Opacity(Other.Inven!.CurrentWeapon!), Other.Inven.CurrentWeapon!.OriginName));

        Buff(OwnId, Rader, 1);
        Assert.Equal(0.2f, Opacity(Other));
        Host.Run(1.1);
        Assert.Equal(0, Opacity(Other));
        Host.Run(4);
        Assert.Equal(1, Opacity(Other));
        Assert.Equal([ShieldSlot], ShownSlots(Other));
    }

    [Fact]
    public void Stealth_hides_an_enchanted_gun_and_continues_with_the_next_weapon()
    {
        Find(OtherId, Shrike, grade: 9);
        Host.Run(1.5);
        var effect = Other.Inven!.CurrentWeapon!.EnchantEffect!;
        (string, bool) Glow() =>
            (effect.GetBelow<ModelRenderer>()!.Materials[0].Shader, effect.GetBelow<Particles>()!.IsEmitting);
        Buff(OtherId, Stealth, 1);
        Assert.Equal(("Invisible/InvisibleShadowCaster", false), Glow());

        Buff(OwnId, Stealth, 2);
        Find(OwnId, Shrike, grade: 9);
        Host.Run(1.5);
        Assert.Equal(("Glow", true), Glow());
        var own = Own.Inven!.CurrentWeapon!;
        Assert.Equal(("SHRIKE 5", 0.3f), (own.OriginName, Opacity(own)));
        Assert.False(own.Third!.EnchantEffect!.GetBelow<Particles>()!.IsEmitting);
        Host.Run(1);
        Assert.Equal(1, Opacity(own));
    }

    [Fact]
    public void A_decoy_stands_on_the_ground_ahead_and_never_in_the_air()
    {
        Buff(OwnId, Scarecrow);
        var decoy = Own.BuffEffect[DecoySlot]!;
        Assert.InRange(Vector3.Dot(decoy.Transform.Position - Own.Transform.Position, Own.Transform.Forward), 0.3f, 30);

        Own.SetPosition(Own.Transform.Position + Vector3.UnitY * 300);
        Buff(OwnId, Scarecrow);
        Assert.False(decoy.Active || Own.BuffManager.isBuffTime(Scarecrow));
        Assert.Equal([Scarecrow], Icons);
    }

    [Fact]
    public void A_resurrection_keeps_the_found_items_and_is_not_the_end()
    {
        Find(OwnId, Code(Resurrection));
        Find(OwnId, Shrike);
        Own.Inven!.ReceiveType(Inventory.TypeValue.A);
        Find(OwnId, Heron);
        Host.Run(2);
        var place = Match.Survivor_Player_Spawn_Position[9].Position;
        // Another player shoots the own one, who comes back at a spawn point after a moment.
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OtherId, OwnId, 0, "TERN");
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OwnId, "TERN");
        Host.Run(3);
        SendFromLobby(KX_USER_STUCK_RECOVER_NOTICE, (byte)1, OwnId, (int)Inventory.TypeValue.A, place.X,
            place.Y, place.Z, 100);
        Host.Run(2);
        Assert.Equal((100, "X 0", "HERON 50"),
            (Own.Status.Current.HP, Display.uiResurection.Value, Own.Inven!.Weapons[0]!.OriginName));
        Assert.False(Screens.IsOpen<ResultUI>() || FreePointer.AnyShown);
    }
}
