using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Small components that animate, change or hide something. Time passes in eighths of a second.</summary>
public class EffectComponentTests : EngineFixture
{
    const float Frame = 0.125f;

    /// <summary>An object with a component whose fields are set before it starts.</summary>
    static T Thing<T>(Action<T>? set = null, Transform? parent = null) where T : Component, new() =>
        Make(SceneObject.Create(typeof(T).Name, parent), set);

    /// <summary>A graphic of the interface with such a component.</summary>
    static T Control<TGraphic, T>(Action<T>? set = null) where TGraphic : Graphic, new() where T : Component, new()
    {
        var holder = SceneObject.Copy(new SceneObject("Control", new UiRect()));
        holder.Add<TGraphic>();
        return Make(holder, set);
    }

    static T Make<T>(SceneObject holder, Action<T>? set) where T : Component, new()
    {
        var effect = holder.Add<T>();
        set?.Invoke(effect);
        return effect;
    }

    static Material MaterialOf(Component effect) => effect.Get<ModelRenderer>()!.Materials[0];

    /// <summary>The value after each of this many frames.</summary>
    T[] Watch<T>(int frames, Func<T> value) => [.. Enumerable.Range(0, frames).Select(_ =>
    {
        Host.Step(Frame);
        return value();
    })];

    [Fact]
    public void Texts_can_blink_and_change_to_capitals()
    {
        var text = Control<Text, BlinkAnim>().Get<Text>()!;
        text.Add<upperText>();
        text.Value = "quiet";
        // One second down to a half and back. The text stays opaque for one more frame before it starts again.
        Assert.Equal([1, 0.875f, 0.75f, 0.625f, 0.5f, 0.625f, 0.75f, 0.875f, 1, 1, 0.875f],
            Watch(11, () => text.Color.A));
        Assert.Equal("QUIET", text.Value);
    }

    [Fact]
    public void Objects_pulse_hop_turn_follow_and_scroll()
    {
        var pulse = Thing<BounceAnim>(b =>
        {
            b._size = 2;
            b._upSizeTime = 0.25f;
        });
        var hop = Thing<AnimateBounce>();
        var follower = Thing<follow>(f => f.follower = hop.Transform);

        // Two components with nearly the same name. The first one always turns by ten degrees per second.
        var usualTurn = Thing<RotateObject>();
        var ownTurn = Thing<Rotateobject>(r => r.speed = 40);
        var ticker = Thing<MoveText>(m => m.Transform.Position = new Vector3(330, 0, 0));

        // The pulse grows by 2 per second for a quarter of a second, and rests for one more frame before the next one.
        Assert.Equal([1, 1.25f, 1.5f, 1.25f, 1, 1, 1.25f, 1.5f], Watch(8, () => pulse.Transform.LocalScale.X));
        // After one second, the hop is at the sine of twice the time.
        Assert.Equal(MathF.Sin(2), follower.Transform.LocalPosition.Y, 0.001);
        Assert.Equal(10, MathF.Round(usualTurn.Transform.Euler.Y));
        Assert.Equal(40, MathF.Round(ownTurn.Transform.Euler.Y));
        // The text went left by 3 in each frame, and from 320 back to 1600 in the fourth.
        Assert.Equal(1588, ticker.Transform.Position.X);
    }

    [Fact]
    public void An_image_fades_and_changes_colour_back_and_forth()
    {
        // The opacity goes down to 0, and red to one half.
        var image = Control<Image, UIImage>(effect =>
        {
            effect.IsAlpha = true;
            effect.AlphaSpeed = 4;
            effect.IsColor = true;
            effect.ColorSpeed = 2;
            effect.Goal = new Color(0.5f, 1, 1);
        }).Get<Image>()!;
        Assert.Equal([(1, 1), (0.5f, 0.75f), (0, 0.5f), (0.5f, 0.75f), (1, 1)],
            Watch(5, () => (image.Color.A, image.Color.R)));
    }

    [Fact]
    public void A_shine_effect_waits_and_then_moves_back_and_forth()
    {
        var shine = Control<Image, ShineAnim>(s =>
        {
            s.Offset = 0.25f;
            s.TimePlus = 1;
            s.Maximum = 1;
            s.Minumum = -1;
        });
        // It starts at -0.5 and waits for two frames. Then it moves by 1 in each frame, and turns round when it has
        // passed a limit.
        Assert.Equal([-0.5f, -0.5f, 0.5f, 1.5f, 0.5f, -0.5f, -1.5f, -0.5f], Watch(8, () => shine.value));
    }

    [Fact]
    public void Materials_glow_scroll_and_flip_without_changing_the_shared_material()
    {
        Sprite[] pages = [Assets.Load<Sprite>("UI/logo")!, Assets.Load<Sprite>("UI/mark")!];
        var glow = Thing<AnimateGlowColor>();
        var drift = Thing<GlowFX.AnimateTexture>();
        var book = Thing<TextureAni2>(t =>
        {
            t.Texturelist = pages;
            t.AniSpeed = Frame;
        });
        foreach (var effect in (Component[])[glow, drift, book])
            effect.Add<ModelRenderer>();

        // The glow turns red within half a second, and the book turns a page in every second frame.
        Assert.Equal(
            [(0.25f, null), (0.5f, pages[1]), (0.75f, pages[1]), (1, pages[0]), (0.75f, pages[0])],
            Watch(5, () => (MaterialOf(glow).Color.R, MaterialOf(book).Texture)));
        // The texture moves by 0.01 per second, here for five frames.
        Assert.Equal(0.00625, MaterialOf(drift).GetNumber("_OffsetX"), 1e-6);
        Assert.Equal(Color.White, Material.Default.Color);
        Assert.Null(Material.Default.Texture);
    }

    [Fact]
    public void Delayed_changes_happen_once()
    {
        var early = new Material("early");
        var late = new Material("late") { Shader = "nowhere" };
        const int usualQueue = 2000, ownQueue = 7;
        var changer = Thing<ChangeMateriel>(c =>
        {
            c.Get = late;
            c.Target = c.Add<ModelRenderer>();
        });
        var queue = Thing<RenderQueue_Changer>(q =>
        {
            q._mat3 = early;
            q._renderQueue = ownQueue;
        });
        var fixer = Thing<animFixer>(f =>
        {
            f.animator = Thing<Animator>(a => a.Enabled = false);
            f.controller = Assets.Load<AnimatorController>("Animations/Body")!;
        });
        fixer.StartRoutine(fixer.setAnimater());
        Assert.Null(fixer.animator.Controller);

        Host.Step(Frame);
        // The drawing order can only be changed in the first frame of a scene, so this has no effect.
        Thing<RenderQueue_Changer>(q =>
        {
            q._mat = late;
            q._renderQueue = 9;
        });
        // This component uses its material when it is created. Thing sets the material only after that, but a copy has
        // it from the start. The game has no shader called "nowhere", so the material keeps that name.
        SceneObject.Copy(Thing<SkyBoxSetting>(s => s.skyBox = late));
        Host.Step(Frame);
        Assert.Equal(ownQueue, early.Queue);
        // The component removes itself when it is done.
        Assert.True(queue == null);
        Assert.Equal((usualQueue, "nowhere"), (late.Queue, late.Shader));
        Assert.Same(late, MaterialOf(changer));
        Assert.Same(fixer.controller, fixer.animator.Controller);
    }

    [Fact]
    public void Reveal_and_flash_effects_restart_each_time_they_are_shown()
    {
        var holder = SceneObject.Create("Effect");
        holder.SetActive(false);
        var light = Thing<Light>(l => l.IsSun = false, holder.Transform);
        holder.Add<LightManage>();
        holder.Add<DelayTimer>().delayTime = 0.25f;
        // The second time, the effect is hidden after a single frame.
        foreach (var frames in (int[])[3, 1, 3])
        {
            holder.SetActive(true);
            // The light appears after 0.25 seconds. Its intensity already falls from 1 by 5 per second, and ends at 0.
            Assert.Equal(new[] { (false, 0.375f), (true, -0.25f), (true, 0) }[..frames],
                Watch(frames, () => (light.Owner.Active, light.Intensity)));
            Assert.Null(Light.Sun);
            holder.SetActive(false);
        }
    }

    [Fact]
    public void A_mask_only_reacts_to_the_pointer_inside_its_outline()
    {
        // A triangle with its tip at the top: x and y of each corner.
        var mask = Control<Image, RaycastMask>(m => m.myCollider = [-50, -50, 50, -50, 0, 50]);
        var rect = (UiRect)mask.Transform;
        Assert.True(mask.IsHit(rect.ToScreen(new Vector2(0, 30))));
        Assert.False(mask.IsHit(rect.ToScreen(new Vector2(40, 30))));
    }

    [Fact]
    public void A_billboard_flickers_without_a_camera_and_faces_one()
    {
        // The first one flickers by being hidden, and the second one by its opacity.
        var board = Thing<SimpleBillboard>(b =>
        {
            b.eBillBoardType = SimpleBillboard.EBillboardType.Y_AXIS;
            b.eFlickerType = SimpleBillboard.EFlickerType.STANTARD_TIME;
            b.fCycleTime = 0.25f;
        });
        var model = board.Add<ModelRenderer>();
        var fading = Thing<SimpleBillboard>(b =>
        {
            b.eFlickerType = SimpleBillboard.EFlickerType.STANTARD_TIME;
            b.bUseAlpha = true;
            b.objRenderer = b.Add<ModelRenderer>();
        });
        Assert.Equal([(true, 0.875f), (true, 0.75f), (false, 0.625f)],
            Watch(3, () => (model.Enabled, MaterialOf(fading).Color.A)));

        // The camera is to the east and far above, but the billboard only turns round the vertical axis.
        Thing<Camera>(c =>
        {
            c.Owner.Tag = "MainCamera";
            c.Transform.Position = new Vector3(4, 9, 0);
        });
        Host.Step(Frame);
        Assert.True(Vector3.Distance(Vector3.UnitX, board.Transform.Forward) < 0.001);
    }
}
