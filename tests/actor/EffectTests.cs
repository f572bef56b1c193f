using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Effects of a match, such as flashes, smoke and sounds, and the pool that keeps them for reuse.</summary>
public class EffectTests : MatchFixture
{
    /// <summary>The seconds that the sound "Bell" takes, and the particles of the effects "Puff" and "Fire".</summary>
    const double BellLength = 1.5, PuffLength = 0.5 + 0.7, FlameLife = 1;

    /// <summary>The result of <see cref="TimeOf"/> for an effect that doesn't end.</summary>
    const double Endless = -1;

    static EffectPoolingList Pool => PoolingManager.Effect;

    public EffectTests()
    {
        Provide("Sound/Bell.sound", "sine pitch=400 rise=.01 hold=1.4 fall=.09");
        Provide("Effect/Puff.xml", """
            <Object class="Effect">
              <Object name="Dust" class="Particles" Duration="0.5" Lifetime="0.7"/>
            </Object>
            """);
        Provide("Effect/Fire.xml", """
            <Object class="Effect" m_loop="true">
              <Object name="Flame" class="Particles" Duration="0.5" Lifetime="1"/>
            </Object>
            """);
        Provide("Effect/Carrier.xml", """<Object class="Effect SoundSource" MaxDistance="20"/>""");
        Provide("Effect/Flash.xml",
            """<Object class="Effect" isCanTurnOff="true"><Object name="Light" class="Particles"/></Object>""");
    }

    /// <summary>
    /// The time in seconds until the effect is hidden, to the nearest 0.05, or <see cref="Endless"/>.
    /// </summary>
    double TimeOf(Effect effect)
    {
        var start = Clock.Now;
        var ends = Host.RunUntil(() => !effect.Owner.Active, seconds: 20);
        return ends ? Math.Round((Clock.Now - start) * 20) / 20 : Endless;
    }

    [Fact]
    public void An_effect_lasts_as_long_as_its_sound_or_its_particles()
    {
        Assert.Equal(BellLength, SoundResource.Get("bell")!.Length, 2);
        Assert.Equal(PuffLength, TimeOf(Effect.Create("Puff")!));
        // At the end of its sound, an effect always waits for the lifetime of its particles, here 0.7 seconds.
        Assert.Equal(BellLength + 0.7, TimeOf(Effect.Create("Puff", "Bell")!), 2);
        Assert.Equal(0, TimeOf(Effect.Create("Carrier", "no such sound")!), 1);
        Assert.Equal(BellLength, TimeOf(Effect.Create("Carrier", "BELL")!));
        Assert.Equal(Endless, TimeOf(Effect.Create("Fire", "Bell")!));

        const float ownTime = 3;
        var mark = Effect.Create("Puff")!;
        mark.Change_hide_time(ownTime);
        Assert.Equal(ownTime, TimeOf(mark));
    }

    [Fact]
    public void A_looping_effect_plays_until_it_is_returned()
    {
        var fire = Effect.Create("Fire", "Bell")!;
        var source = fire.Get<SoundSource>()!;
        Host.Run(BellLength + 0.1);
        Assert.True(source.IsPlaying);

        // The last flames burn out.
        fire.Remove();
        Assert.True(fire.Owner.Active);
        Assert.False(fire.Owner.GetBelow<Particles>()!.IsEmitting);
        Assert.Equal(FlameLife, TimeOf(fire));

        // This ends all fires at once.
        fire = Effect.Create("Fire", "Bell")!;
        Pool.EffectOff("fire");
        Assert.False(fire.Owner.Active);
    }

    [Fact]
    public void Idle_effects_are_reused_from_the_pool()
    {
        // An ended effect isn't reused while its gun is hidden, because it would be invisible and silent.
        var gun = SceneObject.Create("Gun");
        var atGun = Effect.Create("Carrier", "Bell", gun.Transform)!;
        atGun.SetDistance(90);
        atGun.Owner.SetActive(false);
        gun.SetActive(false);
        var free = Effect.Create("CARRIER", "Bell")!;
        Assert.NotSame(atGun, free);
        Assert.True(free.Get<SoundSource>()!.IsPlaying);

        // When the gun is visible again, the effect is reused at its old place, with the values of its template.
        gun.SetActive(true);
        Assert.Same(atGun, Effect.Create("Carrier", "Bell"));
        Assert.Equal(20, atGun.Get<SoundSource>()!.MaxDistance);
        Assert.Same(gun.Transform, atGun.Transform.Parent);
        Assert.NotSame(atGun, Effect.Create("Carrier", "Bell", gun.Transform));

        SceneObject.Destroy(gun);
        Host.Step();
        Assert.Equal([free], Pool.GetList("Carrier"));
        var place = new Vector3(1, 2, 3);
        Assert.Equal(place, Pool.Create("Puff", place)!.Transform.Position);
        Assert.Null(Effect.Create("Sound/Bell"));
        Assert.Null(Effect.Create(null));
    }

    [Fact]
    public void Parts_of_an_effect_can_be_left_out()
    {
        var flash = Effect.Create("Flash", openEffect: false)!;
        Assert.False(flash.Transform.Child(0).Owner.Active);
        flash.Owner.SetActive(false);
        Assert.Same(flash, Effect.Create("Flash"));
        Assert.True(flash.Transform.Child(0).Owner.Active);
    }

    [Fact]
    public void Effects_fade_at_a_new_round_and_end_with_the_scene()
    {
        var fire = Effect.Create("Fire")!;
        Pool.removeAll();
        Assert.Equal(FlameLife, TimeOf(fire));
        PoolingManager.ClearAll();
        Host.Step();
        Assert.True(fire == null);
        Assert.NotNull(Effect.Create("Fire"));
    }

    [Fact]
    public void Common_effects_are_created_before_the_match_starts()
    {
        Assets.BuiltIn = Shipped;
        PoolingManager.PreLoad();
        Assert.False(PoolingManager.IsLoad);
        // PreLoad creates 7 of each frequent effect, and one of each other.
        Assert.Equal(7, Pool.GetList("spps_metal_Impact").Count);
        Assert.Single(Pool.GetList("Smoke"));
        Assert.Empty(SceneObject.FindAll<Effect>());

        var made = Pool.GetList("Sound3D").ToArray();
        Assert.Contains(Effect.Create("Sound3D", "hit2"), made);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Lights_fade_in_and_out()
    {
        Provide("Lamp.xml", """
            <Object class="Light EffectLightsFade" Intensity="8" totalTime="2" fadeInTime="0.5" fadeOutTime="1"/>
            """);
        var lamp = SceneObject.Copy(Assets.Load<SceneObject>("Lamp")!).Get<Light>()!;
        // The brightness every half second.
        var seen = new List<float>();
        for (var i = 0; i < 5; i++)
        {
            seen.Add(MathF.Round(lamp.Intensity));
            Host.Run(0.5, delta: 0.05f);
        }

        Assert.Equal([0, 8, 8, 4, 0], seen);
    }
}
