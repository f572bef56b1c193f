/*
 * Opens screens from markup, changes them, and compares pictures that ScreenPainter.Draw makes in
 * a MemoryTarget. The painter keeps what it has drawn from one picture to the next, even though
 * Picture creates a new target for each; ScreenPainter.Reset makes it draw everything again. Tests
 * therefore take the partly redrawn picture first, then reset, and use the second picture as the
 * reference. The counters AreasDrawn and Layout.Runs show whether work was done that the pixels
 * alone would not reveal.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// Draws screens in main memory and checks the pictures, and that only changed areas are drawn again.
/// </summary>
public class PaintTests : ScreenFixture
{
    /// <summary>The size of the window in pixels. Each covers two by two of a screen's 1920 by 1080 points.</summary>
    const int WindowWidth = 960, WindowHeight = 540;

    /// <summary>Differences below this are invisible, and only come from rounding.</summary>
    const int VisibleDifference = 4;

    /// <summary>Draws the screens over a scene that has a single colour.</summary>
    static byte[] Picture(uint scene = 0xFF102030)
    {
        // The scene's colour goes in first, because the painter draws the screens over it. ToArray
        // copies the pixels while the surface still exists, as the window is disposed when the
        // method returns.
        using var window = new MemoryTarget(WindowWidth, WindowHeight);
        window.Surface.Canvas.Clear(scene);
        ScreenPainter.Draw(window);
        return window.Surface.PeekPixels().GetPixelSpan().ToArray();
    }

    /// <summary>
    /// The largest difference between two pictures. It can be 1 to 3 where only part of something was redrawn, because
    /// rounding differs there.
    /// </summary>
    static int Difference(byte[] one, byte[] other)
    {
        // The loop runs over the first picture only, so that one may be shorter: a cut-off picture
        // is compared with the same leading rows of a whole one. The other way round, the index
        // would run out of range.
        var largest = 0;
        for (var i = 0; i < one.Length; i++)
            largest = Math.Max(largest, Math.Abs(one[i] - other[i]));

        return largest;
    }

    [Fact]
    public void A_tool_tip_is_drawn_above_higher_screens()
    {
        // The button spans the heights from 500 to 560, just below the red panel of the second
        // screen, so the pointer can reach it. The tool tip has to appear over the red area; drawn
        // beneath that panel, it would leave the upper rows unchanged.
        Open("""<Screen><Button at="800 500" size="200 60" tip="Create room" name="it"/></Screen>""");
        var button = Part<Button>("it");
        Open("""<Screen><Panel color="red" at="0 0" size="1920 500"/></Screen>""");
        // The upper 480 points, where only the tool tip can change something. A pixel has four bytes.
        const int upperRows = 240 * WindowWidth * 4;
        var before = Picture()[..upperRows];
        PointAt(Middle(button));
        Host.Run(0.6);
        Assert.NotEqual(0, Difference(before, Picture()));
    }

    /// <summary>Makes a random change. Together the changes cover everything that affects how a screen looks.</summary>
    void ChangeSomething(Random random, UiRect screen)
    {
        // Entry 0 is left out of the choice, so the list needs at least two entries. Hidden parts
        // are included, which lets a later change show them again.
        var parts = screen.Owner.GetAllBelow<UiRect>(includeHidden: true);
        var rect = parts[random.Next(1, parts.Count)];
        var offset = new Vector3(random.Next(-80, 80), random.Next(-80, 80), 0);
        // The numbers run from 0 to 12. 12 has no case of its own and moves the pointer, as does 9
        // once only ten or fewer parts are left, so that the screen can't be emptied by
        // destroying.
        switch (random.Next(13))
        {
            case 0:
                rect.LocalPosition += offset;
                break;
            // The offset is halved, so a side grows or shrinks by at most 40 points.
            case 1:
                rect.Size += new Vector2(offset.X, offset.Y) / 2;
                break;
            case 2:
                rect.Owner.SetActive(!rect.Owner.Active);
                break;
            // Gives 0, 0.5 or 1, and so covers hidden, translucent and opaque parts.
            case 3:
                rect.Opacity = random.Next(3) / 2f;
                break;
            case 4:
                rect.LocalEuler = new Vector3(0, 0, random.Next(4) * 90);
                break;
            // Gives half, normal or one and a half times the size.
            case 5:
                rect.LocalScale = new Vector3(random.Next(1, 4) / 2f);
                break;
            case 6:
                rect.SiblingIndex = random.Next(4);
                break;
            case 7:
                rect.Clips = !rect.Clips;
                break;
            case 8:
                SceneObject.Copy(rect.Owner, rect.Parent);
                break;
            case 9 when parts.Count > 10:
                SceneObject.Destroy(rect.Owner);
                break;
            // Picks one of the string's ten characters for each text. Some are Thai vowel and tone
            // marks, which combine with the character before them and reach above the letters, so
            // the area to redraw can grow without the text getting wider.
            case 10:
                foreach (var text in rect.Owner.GetAllBelow<Text>())
                    text.Value += "พื้นที่ Ag"[random.Next(10)];

                break;
            case 11:
                foreach (var control in rect.Owner.GetAllBelow<Control>())
                    control.IsSelected = !control.IsSelected;

                break;
            default:
                PointAt(new Vector2(random.Next(1920), random.Next(1080)));
                break;
        }
    }

    /// <summary>
    /// The seed makes a failing sequence repeatable. The 25 changes add up on the same screen, so
    /// later ones meet parts that are already rotated, clipped, copied or hidden.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_partially_redrawn_screen_looks_like_a_completely_drawn_one(int seed)
    {
        Open<ProbeControls>("""
            <Screen class="ProbeControls">
              <Panel style="popup" at="200 100" size="700 500">
                <Text text="น้ำที่ดี Title" style="title" at="40 20" size="400 60"/>
                <Button text="Go" icon="mail" at="40 120" size="300 64"/>
                <Toggle at="400 120"/>
                <Panel style="tray" at="40 220" size="300 200">
                  <Image color="signal" amount=".75" fillFrom="Clock" at="20 10" size="60 52"/>
                  <Slider value=".4" at="20 80" size="200 40"/>
                </Panel>
              </Panel>
              <Panel style="badge" at="1000 300" size="300 200">
                <Icon icon="bell" at="10 10"/>
                <DropDown at="20 60" size="240 56"><Option text="One"/></DropDown>
              </Panel>
            </Screen>
            """);
        var screen = (UiRect)SceneObject.FindOne<ProbeControls>()!.Transform;
        var random = new Random(seed);
        for (var i = 0; i < 25; i++)
        {
            ChangeSomething(random, screen);
            // Long enough for all colour transitions to finish.
            Host.Run(0.2);
            // This picture must be taken before the reset, since it is the one that reuses what
            // was drawn earlier. The one after the reset is drawn completely and serves as the
            // reference.
            var partlyRedrawn = Picture();
            ScreenPainter.Reset();
            Assert.True(Difference(Picture(), partlyRedrawn) < VisibleDifference, $"after change {i}");
        }
    }

    [Fact]
    public void A_panel_that_is_redrawn_under_the_pointer_looks_as_before()
    {
        var row = Open<Panel>("""<Screen><Panel style="row" at="0 0" size="600 64"/></Screen>""");
        var before = Picture();
        PointAt(Middle(row));
        // Without the reset, the kept drawing could be shown again and the comparison would prove
        // nothing about drawing under the pointer.
        ScreenPainter.Reset();
        Assert.Equal(0, Difference(before, Picture()));
    }

    [Fact]
    public void A_long_list_that_scrolls_is_redrawn_as_one_area()
    {
        // 80 rows of 40 points are 3200 points high, while the clipped object shows only 300 of
        // them.
        var rows = string.Concat(Enumerable.Range(0, 80).Select(i => $"""<Text text="Row {i}" size="300 40"/>"""));
        Open<ProbeControls>($"""
            <Screen class="ProbeControls">
              <Text text="Above"/>
              <Object at="200 300" size="400 300" clip="true"><List>{rows}</List></Object>
            </Screen>
            """);
        var list = SceneObject.FindOne<ListLayout>()!.Transform;
        Host.Run(0.5);
        // Draws the whole screen once, so that the loop counts only what the scrolling causes.
        Picture();
        for (var i = 0; i < 3; i++)
        {
            // Every row moves up by one.
            list.Child(0).SetAsLastSibling();
            Host.Step();
            // Read anew in each round, because the complete drawing at the end of the round before
            // may have raised the counter too.
            var areas = ScreenPainter.AreasDrawn;
            var partlyRedrawn = Picture();
            Assert.Equal(areas + 1, ScreenPainter.AreasDrawn);
            ScreenPainter.Reset();
            Assert.True(Difference(Picture(), partlyRedrawn) < VisibleDifference);
        }
    }

    [Fact]
    public void An_unchanged_screen_is_neither_redrawn_nor_arranged_and_allocates_nothing()
    {
        // A visible spinner would be redrawn in every frame. This one is hidden, so it must not cost anything.
        Open<ProbeControls>("""
            <Screen class="ProbeControls">
              <List><Button text="Go"/><Text text="Text"/></List>
              <Spinner active="false" name="it"/>
            </Screen>
            """);
        // One target serves all the drawing, so that creating it doesn't count as garbage of the
        // painter.
        using var window = new MemoryTarget(1280, 720);
        void Draw() => ScreenPainter.Draw(window);

        Draw();
        // Lets the opening transitions finish. The drawing after it takes in their last changes,
        // and only then are the counters read.
        Host.Run(1);
        Draw();
        var areas = ScreenPainter.AreasDrawn;
        var layouts = Layout.Runs;
        Assert.Equal(0, GarbageOf(Draw, times: 10));
        Host.Run(0.1);
        Draw();
        Assert.Equal((areas, layouts), (ScreenPainter.AreasDrawn, Layout.Runs));
    }

    [Fact]
    public void A_screen_that_moves_or_fades_as_a_whole_is_not_redrawn()
    {
        Open<ProbeControls>("""
            <Screen class="ProbeControls"><Panel style="popup" at="100 100" size="400 300"/></Screen>
            """);
        var screen = (UiRect)SceneObject.FindOne<ProbeControls>()!.Transform;
        var before = Picture();
        var areas = ScreenPainter.AreasDrawn;
        screen.LocalPosition = new Vector3(0, -16, 0);
        screen.Opacity = 0.5f;
        screen.LocalScale = new Vector3(0.97f);
        // Proves that the move, fade and scaling are visible. Otherwise an unchanged count of
        // areas could also mean that nothing had happened.
        Assert.NotEqual(before, Picture());
        screen.LocalPosition = Vector3.Zero;
        screen.Opacity = 1;
        screen.LocalScale = Vector3.One;
        Assert.Equal(before, Picture());
        Assert.Equal(areas, ScreenPainter.AreasDrawn);
    }

    /// <summary>
    /// For example the loading screen, after the slow frame that has created the new scene. But if the player goes back
    /// to the lobby's main page, its menus are visible at once, and would lie over the texts of the old page.
    /// </summary>
    [Theory]
    [InlineData("FadeOut", false, true)]
    [InlineData("Page", true, true)]
    [InlineData("Page", false, false)]
    public void A_screen_is_still_complete_in_the_frame_that_hides_it_unless_it_reveals_a_page(
        string motion, bool isReplaced, bool isVisible)
    {
        const float slowFrame = 1;
        // No screen is open yet, so this is the bare scene.
        var empty = Picture();
        var next = Open("""<Screen motion="Page"/>""");
        next.SetActive(false);
        var screen = Open($"""<Screen motion="{motion}"><Panel style="popup" at="100 100" size="400 300"/></Screen>""");
        Host.Run(0.5);
        var complete = Picture();
        // The screen is hidden right after a frame of a whole second, with no step in between. The
        // long frame must not use up the time of the fade that starts now, so the next picture
        // still shows the screen complete. Only the second slow frame ends the fade.
        Host.Step(slowFrame);
        screen.SetActive(false);
        next.SetActive(isReplaced);
        Assert.Equal(isVisible ? complete : empty, Picture());
        Host.Step(slowFrame);
        Assert.Equal(empty, Picture());
    }

    /// <summary>For example the loading screen, if a match has started before the player restores the window.</summary>
    [Fact]
    public void A_screen_hidden_while_the_window_is_minimised_does_not_appear_again()
    {
        var empty = Picture();
        var screen = Open("""<Screen motion="Page"><Panel style="popup" at="100 100" size="400 300"/></Screen>""");
        Host.Run(0.5);
        Assert.NotEqual(empty, Picture());
        // No picture is taken between hiding the screen and the end of the wait, just as nothing
        // is drawn for a minimised window. The first picture afterwards must not start the fade
        // late.
        screen.SetActive(false);
        Host.Run(0.5);
        Assert.Equal(empty, Picture());
    }

    [Fact]
    public void The_scene_hardly_shines_through_while_one_page_replaces_another()
    {
        // The page fills the screen with one dark colour and the scene is white, so any gap in the
        // cover during the change shows as a large difference. Up to 20 of 255 is accepted, from
        // the very first frame on.
        const string page = """<Screen motion="Page"><Panel color="ink0" fill="true"/></Screen>""";
        const uint brightScene = 0xFFFFFFFF;
        var last = Open(page);
        Host.Run(0.5);
        var covered = Picture(brightScene);
        last.SetActive(false);
        Open(page);
        for (var frame = 0; frame < 15; frame++)
        {
            Assert.InRange(Difference(covered, Picture(brightScene)), 0, 20);
            Host.Step();
        }
    }

    [Fact]
    public void A_backdrop_keeps_the_picture_of_the_scene_behind_it()
    {
        const uint changedScene = 0xFFAA0000;
        var empty = Picture();
        // The first picture after this fixes what the backdrop shows. The second has another scene
        // behind it but must look the same.
        var page = Open("""<Screen><Backdrop/></Screen>""");
        Assert.Equal(empty, Picture());
        Assert.Equal(empty, Picture(changedScene));
        Assert.True(Backdrop.Covers(WindowWidth, WindowHeight));

        ((UiRect)page.Transform).Opacity = 0.5f;
        Assert.False(Backdrop.Covers(WindowWidth, WindowHeight));
        page.SetActive(false);
        Assert.NotEqual(empty, Picture(changedScene));
    }

    [Fact]
    public void Every_rank_emblem_title_and_country_has_its_picture()
    {
        const string lobby = "UI/Lobby/Image/";
        const int rankCount = 75, countryCount = 7;
        // The first cells of all rows below the heading.
        string[] Ids(string table) => Assets.Load<TextAsset>("CSV/" + table)!.Text.Split('\n',
            StringSplitOptions.RemoveEmptyEntries)[1..].Select(l => l.Split(',')[0]).ToArray();
        // The sequence is evaluated only by the assertion, which then lists the paths that failed.
        // A path fails if its sprite doesn't load or has no width.
        var missing = Enumerable.Range(0, rankCount)
            .SelectMany(n => new[] { $"{lobby}RankImage/66x66/s_rank_{n}", $"{lobby}RankImage/120x120/rank_{n}" })
            .Concat(Ids("EmblemList").SelectMany(id =>
                new[] { $"{lobby}EmblemImage/emblem_{id}", $"{lobby}EmblemImage/80x80_emblem_{id}" }))
            .Concat(Ids("TitleList").SelectMany(id =>
                new[] { $"{lobby}TitleImage/title_{id}", $"{lobby}TitleImage/444x60_title_{id}" }))
            .Concat(Enumerable.Range(0, countryCount).Select(n => $"Images/Flag/Flag_{n}"))
            .Where(path => Assets.Load<Sprite>(path) is not { Size.X: > 0 });
        Assert.Empty(missing);
    }

    /// <summary>Counts the pixels of the interface that are drawn over the scene.</summary>
    sealed class PixelCounter() : MemoryTarget(WindowWidth, WindowHeight)
    {
        public float Pixels { get; private set; }

        /// <summary>
        /// Adds up the area of the sheet's part instead of painting it, so parts that overlap count
        /// twice and opacity makes no difference.
        /// </summary>
        public override void DrawSheet(ScreenSheet sheet, SkiaSharp.SKRect part,
            in SkiaSharp.SKMatrix place, float opacity) =>
            Pixels += part.Width * part.Height;
    }

    [Fact]
    public void A_screen_that_was_covered_briefly_costs_nothing_afterwards()
    {
        static float PixelsDrawn()
        {
            using var window = new PixelCounter();
            ScreenPainter.Draw(window);
            return window.Pixels;
        }

        // The two small panels lie in opposite corners. A single rectangle around both would cover
        // almost the whole window, so the narrow range below holds only if they are drawn as
        // separate parts. The veil forces one full area of 960 by 540 pixels, and hiding it must
        // bring the separate parts back.
        var screen = Open<ScreenPanel>("""
            <Screen class="ScreenPanel">
              <Panel color="ink0" at="20 20" size="100 100"/>
              <Panel color="ink0" at="1800 900" size="100 100"/>
              <Panel color="ink0 .5" fill="true" active="false" field="veil"/>
            </Screen>
            """);
        // Two panels of 50 by 50 pixels, with a small border.
        const int panels = 2 * 50 * 50, border = 1000;
        Assert.InRange(PixelsDrawn(), panels, panels + border);
        screen.veil.SetActive(true);
        Assert.Equal(WindowWidth * WindowHeight, PixelsDrawn());
        screen.veil.SetActive(false);
        Assert.InRange(PixelsDrawn(), panels, panels + border);
    }
}

/// <summary>A screen that can be covered with a veil.</summary>
public class ScreenPanel : Component
{
    /// <summary>
    /// Set from the markup element with the attribute field="veil" when the screen is opened, so
    /// the names must match.
    /// </summary>
    public SceneObject veil = null!;
}
