using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>The effects of items that players use in survival, on themselves or on others.</summary>
public class BuffTests : SurvivalFixture
{
    /// <summary>The places of some effects in <see cref="Character.BuffEffect"/>.</summary>
    const int EndlessPlace = 2, ShieldPlace = 3, DecoyPlace = 6, StunPlace = 9, StunnedPlace = 12;

    /// <summary>Guns that can be found.</summary>
    const int Shrike = 116, Heron = 130;

    /// <summary>The icons at the edge of the player's screen.</summary>
    static IEnumerable<SurvivorItemType> Icons => Display.Buff_IconManager.ShowList.Select(i => i.MyType);

    /// <summary>The places of the effects that are visible on a character.</summary>
    static int[] ShownEffects(Character character) =>
        [.. character.BuffEffect.Index().Where(e => e.Item?.Active == true).Select(e => e.Index)];

    /// <summary>The opacity of the most transparent part of a body or weapon.</summary>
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
                c => Assert.True(c.BuffManager.isBuffTime(kind) && ShownEffects(c).Length > 0, kind.ToString()));
            // The big explosion has no icon.
            Assert.Equal(kind == Nuclear ? [] : [kind], Icons);
            Host.Run(0.3);
            Assert.All([Own, Other], c => Assert.False(c.BuffManager.isBuffTime(kind) || ShownEffects(c).Length > 0));
        }

        Assert.Empty(Own.BuffEffect.OfType<SceneObject>().Intersect(Other.BuffEffect));
    }

    [Fact]
    public void Icons_close_gaps_and_a_shared_effect_lasts_as_long_as_the_longer_buff()
    {
        // Endless ammunition and endless grenades look the same.
        Buff(OwnId, EndlessAmmo, 1);
        Buff(OwnId, EndlessGrenades);
        Buff(OwnId, Stun);
        Host.Run(1.1);
        // The first icon is always at -20, and the next one 50 to the right of it.
        Assert.Equal([(EndlessGrenades, -20), (Stun, 30)],
            Display.Buff_IconManager.ShowList.Select(i => (i.MyType, i.Transform.LocalPosition.X)));
        Assert.Equal([EndlessPlace, StunPlace], ShownEffects(Own));

        // The player's next hit uses up the stun, and the target is stunned.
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
        // The body, the gun and the shield are invisible, but not the effect of the stun, which lasts for two seconds.
        Assert.Equal([StunnedPlace], ShownEffects(Other));
        var gun = Other.Inven!.CurrentWeapon!;
        Assert.Equal("SHRIKE 5", gun.OriginName);
        Assert.Equal((0, 0), (Opacity(Other), Opacity(gun)));

        Buff(OwnId, Rader, 1);
        Assert.Equal(0.2f, Opacity(Other));
        Host.Run(1.1);
        Assert.Equal(0, Opacity(Other));
        Host.Run(4);
        // The six seconds of stealth are over, and the shield lasts longer.
        Assert.Equal(1, Opacity(Other));
        Assert.Equal([ShieldPlace], ShownEffects(Other));
    }

    [Fact]
    public void Stealth_hides_an_enchanted_gun_and_continues_with_the_next_weapon()
    {
        Find(OtherId, Shrike, grade: 9);
        Host.Run(1.5);
        var effect = Other.Inven!.CurrentWeapon!.EnchantEffect!;
        (string Shader, bool HasSparks) Glow() =>
            (effect.GetBelow<ModelRenderer>()!.Materials[0].Shader, effect.GetBelow<Particles>()!.IsEmitting);
        Buff(OtherId, Stealth, 1);
        Assert.Equal(("Invisible/InvisibleShadowCaster", false), Glow());
        // The server says again which guns the others have. That adds no new glow.
        Find(OtherId, Shrike, grade: 9);
        Assert.Same(effect, Other.Inven.CurrentWeapon!.EnchantEffect);

        // The other player is visible again, and the local player finds the same gun while invisible.
        Buff(OwnId, Stealth, 2);
        Find(OwnId, Shrike, grade: 9);
        Host.Run(1.5);
        Assert.Equal(("Glow", true), Glow());
        var own = Own.Inven!.CurrentWeapon!;
        Assert.Equal("SHRIKE 5", own.OriginName);
        Assert.Equal(0.3f, Opacity(own));
        Assert.False(own.Third!.EnchantEffect!.GetBelow<Particles>()!.IsEmitting);
        Host.Run(1);
        Assert.Equal(1, Opacity(own));
    }

    [Fact]
    public void A_decoy_stands_on_the_ground_ahead_and_never_in_the_air()
    {
        Buff(OwnId, Scarecrow);
        var decoy = Own.BuffEffect[DecoyPlace]!;
        var toDecoy = decoy.Transform.Position - Own.Transform.Position;
        Assert.InRange(Vector3.Dot(toDecoy, Own.Transform.Forward), 0.3f, 30);

        // Far above the ground, there is no place for another decoy. The first one still disappears, and the new
        // icon is shown without one.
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
        // Now the Shrike counts as the loadout's own weapon. The resurrection selects the loadout again, which in other
        // modes would bring the Shrike back. Here, the Heron has to stay.
        Own.Inven!.ReceiveType(Inventory.TypeValue.A);
        Find(OwnId, Heron);
        Host.Run(2);
        var place = Match.Survivor_Player_Spawn_Position[9].Position;
        const int dead = 0, fullHealth = 100;
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OtherId, OwnId, dead, "TERN");
        // Despite its name, this message tells everybody about a death that a resurrection follows.
        SendFromLobby(KX_USER_STUCK_NOTICE, OtherId, OwnId, "TERN");
        Host.Run(3);
        const byte playerCount = 1;
        SendFromLobby(KX_USER_STUCK_RECOVER_NOTICE, playerCount, OwnId, (int)Inventory.TypeValue.A, place.X,
            place.Y, place.Z, fullHealth);
        Host.Run(2);
        Assert.Equal(fullHealth, Own.Status.Current.HP);
        Assert.Equal("X 0", Display.uiResurection.Value);
        Assert.Equal("HERON 50", Own.Inven!.Weapons[MatchSlot.Primary]!.OriginName);
        Assert.False(Screens.IsOpen<ResultUI>() || FreePointer.AnyShown);
    }
}
