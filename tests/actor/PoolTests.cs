/*
 * Runs the object pools of a match against small XML templates that the tests supply as text. A
 * test takes objects with Create, gives them back with Remove, and moves time on with Host.Step,
 * because several effects only show after a frame. ProbePooled writes down each callback it gets,
 * and Heard returns and empties that record, so each check sees only what happened since the one
 * before. The last test uses the weapon pool instead, and follows how the shaders of a model
 * change with the quality option.
 */
namespace Ironveil.Tests;

/// <summary>A pooled object that records what the pool tells it.</summary>
public sealed class ProbePooled : Pooling
{
    public readonly List<string> Calls = [];

    public override void OnAwake() => Calls.Add("awake");

    public override void OnInit() => Calls.Add("init");

    public override void OnStart() => Calls.Add("start");

    public override void OnActive() => Calls.Add("active");

    public override void OnUpdate() => Calls.Add("update");

    public override void OnRemove() => Calls.Add("remove");

    /// <summary>The calls since the last time.</summary>
    public string Heard()
    {
        var heard = string.Join(' ', Calls);
        Calls.Clear();
        return heard;
    }
}

/// <summary>Objects that a match takes from a pool and returns to it, because creating them takes time.</summary>
public class PoolTests : MatchFixture
{
    readonly PoolingList<Pooling> pool;

    public PoolTests()
    {
        pool = PoolingManager.Pooling;
        // The short name leads to the file: Create("Crate") on this pool finds Pooling/Crate.xml,
        // just as the weapon pool finds "Probe" in Weapon/Probe.xml.
        Provide("Pooling/Crate.xml", """<Object class="ProbePooled"/>""");
        // This template is hidden, yet a barrel is in GetList right after Take, so Create has to
        // show what it makes.
        Provide("Pooling/Barrel.xml", """<Object class="ProbePooled" active="false"/>""");
        Provide("Pooling/Plain.xml", "<Object/>");
    }

    ProbePooled Take(string name, bool search = true) => (ProbePooled)pool.Create(name, search)!;

    [Fact]
    public void Objects_are_notified_when_taken_shown_and_returned()
    {
        var crate = Take("Crate");
        // Both calls come from within Create, as no frame has run yet.
        Assert.Equal("awake init", crate.Heard());
        Host.Step();
        Host.Step();
        // Over two frames, start and active come once, ahead of the first update, and update comes
        // once per frame.
        Assert.Equal("start active update update", crate.Heard());

        crate.Remove();
        Host.Step();
        // The frame after Remove adds no "update", so a returned object stops being updated at
        // once.
        Assert.Equal("remove", crate.Heard());
        Assert.False(crate.Owner.Active);

        Assert.Same(crate, Take("Crate"));
        // The same object comes back, so awake and start aren't repeated, but init and active are.
        Assert.Equal("init", crate.Heard());
        Host.Step();
        Assert.Equal("active update", crate.Heard());
    }

    [Fact]
    public void Outside_of_maps_pooled_objects_are_ordinary_objects()
    {
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        var crate = Take("Crate");
        Host.Step();
        crate.Remove();
        Assert.Equal("", crate.Heard());
        Assert.False(crate.Owner.Active);
        Assert.Equal("Crate", crate.name);
    }

    [Fact]
    public void A_hidden_object_is_reused_under_its_old_parent()
    {
        var hand = SceneObject.Create("Hand").Transform;
        var first = pool.Create("Crate", hand, search: true)!;
        Assert.Same(hand, first.Transform.Parent);
        first.Remove();

        // Without a parent, with "search" turned off, or from another template, a new object is made.
        Assert.NotSame(first, Take("Crate"));
        // These checks have to come before the reuse below. Once first is visible again, it would
        // be passed over anyway, and they would prove nothing.
        Assert.NotSame(first, pool.Create("Crate", hand, search: false));
        Assert.NotSame(first, pool.Create("Barrel", hand, search: true));
        Assert.Same(first, pool.Create("Crate", hand, search: true));
        Assert.NotSame(first, pool.Create("Crate", hand, search: true));
        // The five are first, the one from Take, the one made without search, the barrel and the
        // last crate. Reusing first added none.
        Assert.Equal(5, pool.GetList().Count);
    }

    /// <summary>
    /// "Plain" exists but has no pooled class. "../Pooling/Crate" would lead back to an existing
    /// template if the name were followed as a path.
    /// </summary>
    [Theory]
    [InlineData("Missing")]
    [InlineData("Plain")]
    [InlineData("../Pooling/Crate")]
    [InlineData("")]
    [InlineData(null)]
    public void A_missing_template_gives_no_object(string? name)
    {
        Assert.Null(pool.Create(name, search: true));
        // Without a parent there is no object either. The shorter Create uses the pool's own holder.
        Assert.Null(pool.Create("Crate", null, search: true));
        Assert.Empty(pool.GetList());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Lists_contain_the_visible_objects()
    {
        var crate = Take("Crate");
        var barrel = Take("Barrel");
        Assert.Equal([crate, barrel], pool.GetList());
        Assert.Same(pool.GetList(), pool.GetList());
        barrel.Remove();
        Assert.Equal([crate], pool.GetList());
        Assert.Empty(pool.GetList("Barrel"));
        Assert.Equal([crate], pool.GetList("Crate"));
        Assert.Equal([crate], pool.GetList<ProbePooled>());

        // Destroying the owner bypasses Remove, so the pool has to notice by itself that the crate
        // is gone.
        SceneObject.Destroy(crate.Owner);
        Host.Step();
        Assert.Empty(pool.GetList());
        Assert.NotNull(pool.Create("Crate", search: true));
    }

    [Fact]
    public void A_scene_change_empties_the_pools()
    {
        var crate = Take("Crate");
        var kept = Take("Crate");
        var gone = Take("Crate");
        kept.NoDestroyLoadScene = true;
        // This one is already gone when ClearAll runs, and the pool must get past it without
        // logging an error.
        SceneObject.Destroy(gone.Owner);
        Host.Step();

        PoolingManager.ClearAll();
        Host.Step();
        // The variable still holds its reference, so this is true only because == treats a
        // destroyed object as null. Assert.Null would fail here.
        Assert.True(crate == null);
        Assert.False(kept == null);
        // The kept object survives, but the pool no longer lists it.
        Assert.Empty(pool.GetList());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Only "Body" and "Trail" change. Hidden objects, those on an effect layer and those with a lower-case "trail" in
    /// their names don't.
    /// </summary>
    [Fact]
    public void Models_use_the_quality_from_the_options()
    {
        Provide("Weapon/Probe.xml", """
            <Object class="Weapon">
              <Object name="Body" class="ModelRenderer"/>
              <Object name="trail" class="ModelRenderer"/>
              <Object name="Trail" class="ModelRenderer"/>
              <Object name="Glow" layer="Effect2" class="ModelRenderer"/>
              <Object name="Hidden" active="false" class="ModelRenderer"/>
            </Object>
            """);
        const int highQuality = 0, lowQuality = 1;
        Game_Optione.instance.OptimizationValue = highQuality;
        var weapon = PoolingManager.Weapon.Create("Probe", search: true)!;

        // The shaders of the five parts, in the order of the template.
        string Shaders() => string.Join(' ',
            weapon.Transform.Owner.GetAllBelow<ModelRenderer>(includeHidden: true).Select(r => r.Materials[0].Shader));

        PoolingManager.SetShader(weapon);
        Assert.Equal("Standard Standard Standard Standard Standard", Shaders());
        Assert.Same(Material.Default, weapon.Transform.Owner.GetBelow<ModelRenderer>()!.Materials[0]);

        PoolingManager.SetSimple_TransShader(weapon, isTransparency: true);
        Assert.Equal("Custom/Simple_Trans Standard Custom/Simple_Trans Standard Standard", Shaders());
        // The parts started out sharing Material.Default, so a changed part needs a material of
        // its own. Otherwise every other user of the default would change too.
        Assert.Equal("Standard", Material.Default.Shader);

        Game_Optione.instance.OptimizationValue = lowQuality;
        PoolingManager.SetSimple_TransShader(weapon, isTransparency: false);
        Assert.Equal("Mobile/Diffuse Standard Mobile/Diffuse Standard Standard", Shaders());
    }
}
