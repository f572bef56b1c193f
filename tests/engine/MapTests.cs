/*
 * Writes small maps as text into the test's data folder, reads them back and checks the result. A
 * map is read in two ways: loading a MapFile gives the points and the bodies that players collide
 * with, and a MapReader with isDrawn gives the triangles to draw from near and from far. Many
 * tests put the same two lines of colors first, which shifts the line numbers in error messages by
 * two. Other tests place maps in scenes, store their lighting in files, or send a character along
 * routes through a built-in map.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Map files: how they are read, and how scenes use them.</summary>
public class MapTests : EngineFixture
{
    /// <summary>The first two lines of the maps that tests write.</summary>
    const string Colors = "color stone B0B0B0 concrete layer=Stone\npaint stone\n";

    /// <summary>Writes the map "Test", and the map "Parts" that it can use.</summary>
    AssetSource Source(string map, string parts = "")
    {
        // The folder may exist already. A second call in the same test then replaces both maps.
        var folder = Directory.CreateDirectory(Path.Combine(Data, "maps")).FullName;
        File.WriteAllText(Path.Combine(folder, "Test.map"), map);
        File.WriteAllText(Path.Combine(folder, "Parts.map"), parts);
        return new AssetSource(folder);
    }

    /// <summary>
    /// Each call writes the files and makes a new source, so a test can read several texts under
    /// the same name.
    /// </summary>
    MapFile Read(string map, string parts = "") => Source(map, parts).Load<MapFile>("Test")!;

    [Theory]
    [InlineData("box 0 0 0 1 1 1\nbux 0 0 0 1 1 1", "Test.map", 4)]
    [InlineData("box 0 0 0 1 1", "Test.map", 3)]
    [InlineData("box 0 0 0 width 1 1", "Test.map", 3)]
    [InlineData("wall 0 5 0 3", "Test.map", 3)]
    [InlineData("sheet 0 0 0 4 3 0 .03", "Test.map", 3)]
    [InlineData("each i 0..3\nend", "Test.map", 3)]
    [InlineData("\nat 0 0 0\nbox 0 0 0 1 1 1", "Test.map", 4)]
    [InlineData("shape post h=1\nbox 0 0 0 1 h 1\nend\npost 0 0 0 hight=3", "Test.map", 6)]
    [InlineData("paint granite", "Test.map", 3)]
    [InlineData("letters 0 0 0  1 a", "Test.map", 3)]
    [InlineData("function hill hill(x,z)\nbox 0 hill(0,0) 0 1 1 1", "Test.map", 4)]
    [InlineData("road 4  0,0 9,9", "Test.map", 3)]
    [InlineData("function flat 0\nterrain 0 0 8 8 4 flat\nroad 4  1,1 1,1", "Test.map", 5)]
    [InlineData("use Missing", "Test.map", 3)]
    [InlineData("use Parts", "Parts.map", 2)]
    public void An_error_is_reported_with_file_and_line_and_the_rest_is_loaded(string lines, string file, int line)
    {
        // The second line of "Parts" is wrong too, but only the last case uses that map.
        var map = Read(Colors + lines + "\npoint Last 1 2 3", "# parts\nbox");

        ExpectError($"{file}({line}):");
        // The point comes after the wrong lines, so it is only there if reading went on to the
        // end.
        Assert.Equal(new Vector3(1, 2, 3), map.Points["Last"][0].Position);
    }

    /// <summary>
    /// The wrong line stops halfway, after it may have chosen another paint, direction or
    /// parameter. None of that may reach the good box in the last line.
    /// </summary>
    [Theory]
    [InlineData("side 1 0")]
    [InlineData("letters left 0 0  2 HI")]
    [InlineData("box 0 0 0  1 1 paint=wood")]
    [InlineData("shape post h=2*width\nend\npost 0 0 0")]
    public void A_wrong_line_does_not_change_the_solids_after_it(string lines)
    {
        var text = $"{Colors}color wood A08050 layer=Wood\nlet x=5\n{lines}\nbox x 0 0  1 2 3";
        var map = Read(text);
        // The same text is read again for drawing, because paint and placement must be restored in
        // both ways of reading.
        var drawn = new MapReader(Source(text).Find("Test")!, isDrawn: true).Drawn;

        ExpectError("Test.map(");
        // Exactly one body with boxes also means that the wrong line left no half-finished box
        // behind.
        var body = Assert.Single(map.Bodies, b => b.Shape.Boxes.Count > 0);
        Assert.Equal("Stone", body.Layer);
        // A box is given by the middle of its base and its full size. So "5 0 0 1 2 3" has its
        // centre at height 1 and half sizes of 0.5, 1 and 1.5.
        Assert.Equal(new SolidBox(new Vector3(5, 1, 0), Quaternion.Identity, new Vector3(0.5f, 1, 1.5f)),
            Assert.Single(body.Shape.Boxes));
        Assert.Equal((true, Matrix4x4.Identity), (drawn.StopsLight, drawn.Placement));
    }

    [Fact]
    public void Only_scenes_with_a_map_wait_for_preparations()
    {
        SceneObject[] title = [SceneObject.Create("Title")];
        var progress = new Progress<float>();

        // The tasks are not awaited: they must be complete when the methods return, as there is no
        // map among these objects.
        Assert.True(SceneMap.Prepare(title, progress).IsCompleted);
        Assert.True(PhysicsWarmUp.Prepare(title, progress).IsCompleted);
    }

    [Fact]
    public void Objects_on_a_terrain_stand_on_the_ground_and_level_areas_stay_level()
    {
        // The map is moved by "at", and the first level area is turned as well, so that mistakes
        // between local and world coordinates show up. The two lists of "each x= z=" advance
        // together and give the four corners of the area of 20 by 10. These points have the height
        // of the level area, whereas the 200 random ones ask ground() for theirs.
        var map = Read(Colors + """
            at 100 0 -50
              function hills 9*noise(x/20,z/20)
              terrain -60 -60  60 60  4 hills
              at 10 3 10 yaw=30
                level 0 0 0  20 10
                each x=-10,10,-10,10 z=-5,-5,5,5
                  point Corner x 0 z
                end
              end
              level 34 -4 10  6 6
              road 6  -50,0 10,10 50,40
              each i=1..200
                let x=random(-59,59) z=random(-59,59)
                point Thing x ground(x,z) z
              end
            end
            """);

        // A ray from above meets the ground at the height of each point.
        using var solids = new MapSolids(map);
        Assert.All(map.Points["Thing"].Concat(map.Points["Corner"]), place =>
        {
            // The ray goes from a height of 50 down to -50, past the highest and lowest ground.
            Assert.True(solids.Ray(place.Position with { Y = 50 }, -Vector3.UnitY, 100, out var ground, out _));
            // One centimetre is allowed between the calculated height and the surface that the ray
            // hits.
            Assert.InRange(place.Position.Y - ground.Y, -0.01f, 0.01f);
        });
    }

    [Fact]
    public void Shapes_can_be_used_repeatedly_with_different_parameters()
    {
        // The outer h is 7 and is used for the third value of "tall". Inside the shape, h is the
        // parameter, and w is worked out from the value that was passed: h=4 gives a width of 1.
        // The last post passes nothing, so it has to get the default 2 and not the outer 7.
        var map = Read(Colors + """
            let h=7
            shape post h=2 w=h/4 paint=stone
              hidden box 0 0 0  w h w
            end
            each x=1..3 tall=1,4,h
              at x 0 0 yaw=90
                post 0 0 x-1 h=tall
              end
            end
            post 0 0 9
            """);

        Assert.Empty(Errors);
        // The hidden boxes still belong to the body, since players collide with them. They share
        // one paint and end up in one body, in the order of the map.
        var boxes = Assert.Single(map.Bodies).Shape.Boxes;
        // The last post has the default height. The width is a quarter of the height.
        Assert.Equal([1, 4, 7, 2], boxes.Select(b => MathF.Round(b.HalfSize.Y * 2)));
        Assert.Equal([0.25f, 1, 1.75f, 0.5f], boxes.Select(b => MathF.Round(b.HalfSize.X * 2, 3)));
        // The shape is turned to the right, so its z axis points along x.
        Assert.Equal([1, 3, 5], boxes.Take(3).Select(b => MathF.Round(b.Centre.X, 3)));
    }

    [Theory]
    [InlineData(0, 1, true)]
    [InlineData(0, 0.2f, false)]
    [InlineData(0, 2.5f, false)]
    [InlineData(-1.5f, 1, false)]
    [InlineData(1.5f, 1, false)]
    public void A_wall_is_only_open_at_its_opening(float x, float height, bool isOpen)
    {
        // The wall is 3 m high and runs from x = -3 to 3. Its opening reaches from -1 to 1
        // sideways and from 0.5 to 2 upwards. The cases go through the middle, below it, above it,
        // and past it on both sides.
        using var solids = new MapSolids(Read(Colors + "wall -3 3 0  3 .3 | -1 1 .5 2"));
        // The line runs along z from one side of the wall to the other, so it is clear only where
        // there is a hole.
        Assert.Equal(isOpen, solids.IsClear(new Vector3(x, height, -1), new Vector3(x, height, 1)));
    }

    [Fact]
    public void A_player_on_the_counter_of_a_market_stall_stands_below_its_roof()
    {
        // The text of the two built-in parts is put in front of the stall, so that its colors and
        // shapes are defined before they are used.
        string Part(string name) => Assets.BuiltIn.Find("Maps/Parts/" + name)!.ReadText();
        using var surfaces = new DrawnSurfaces(Read(Part("colors") + Part("town") + "stall 0 0 0"));

        Assert.Empty(Errors);
        // The edges of the counter are 1.4 and 0.6 m from its middle. A body can stand out by its radius.
        for (var x = -1.7f; x <= 1.7f; x += 0.1f)
        {
            for (var z = -0.9f; z <= 0.9f; z += 0.1f)
                Assert.False(surfaces.CutOff(new Vector3(x, 1 + 1.7f, z)), $"the eyes are above the roof at {x}, {z}");
        }
    }

    /// <summary>In the same plane, the grain of painted wood would flicker where strokes overlap.</summary>
    [Fact]
    public void Each_stroke_of_a_letter_is_in_front_of_the_previous_one()
    {
        var letter = new MapReader(Source(Colors + "letters 0 0 0  1 8").Find("Test")!, isDrawn: true).Drawn;

        // A stroke has two triangles. The reader looks along z.
        var depths = letter.Near.Chunk(6).Select(stroke => letter.Corners[stroke[0]].Point.Z).ToArray();
        // Fixes the number of strokes, so that the comparison of neighbours below can't pass on an
        // empty or shortened list.
        Assert.Equal(15, depths.Length);
        // Each stroke has a smaller z than the one before and is thus 0.3 to 1 mm nearer to the
        // reader.
        Assert.All(depths.Zip(depths.Skip(1)), pair => Assert.InRange(pair.First - pair.Second, 0.0003f, 0.001f));
    }

    [Theory]
    [InlineData("box 0 0 0  1 2 3 .1")]
    [InlineData("box 0 0 0  1 2 3")]
    [InlineData("front 2 .05  0,0 3,0 3,1 1,1 1,3 0,3")]
    [InlineData("lathe 9 .06  0,0 .5,0 .6,.05 .6,2 0,2.2")]
    [InlineData("loft 8 2.4  0 1 .8 | .7 1.2 1 .1 0 | 2 .01 .01")]
    [InlineData("rod 0 0 0  1 2 3  .2")]
    [InlineData("rod 0 0 0  0 .08 0  1")]
    public void Solids_are_closed_and_face_outwards(string solid)
    {
        var reader = new MapReader(Source(Colors + solid).Find("Test")!, isDrawn: true);
        // What is drawn from near and from far, and what players collide with. Boxes collide without triangles.
        var near = Triangles(reader.Drawn, reader.Drawn.Near);
        var far = Triangles(reader.Drawn, reader.Drawn.Far);
        // Empty for a body that consists of boxes. The check of its volume below then lets it
        // pass.
        var body = Read(Colors + solid).Bodies[0].Shape.Triangles.Chunk(3).ToList();

        Assert.Empty(Errors);
        // This comes before the volumes, because the signed volume only means something if the
        // surface has no holes.
        AssertClosed(near);
        AssertClosed(far);
        // The signed volume is only positive if the triangles face outwards.
        const float smallest = 0.1f;
        Assert.True(Volume(near) > smallest);
        Assert.True(Volume(far) > smallest);
        Assert.True(body.Count == 0 || Volume(body) > smallest);

        // Drawn triangles run anticlockwise and those of solid bodies clockwise, so the drawn ones are turned round.
        static List<Vector3[]> Triangles(Solids solids, List<int> indices) =>
            indices.Chunk(3)
                .Select(t =>
                    new[] { solids.Corners[t[0]].Point, solids.Corners[t[2]].Point, solids.Corners[t[1]].Point })
                .ToList();

        // Each triangle forms a tetrahedron with the origin, whose volume is positive or negative
        // depending on the side that faces the origin. In a closed solid, the parts outside cancel
        // out, so the sum doesn't depend on where the solid is. A plain box of 1 by 2 by 3 gives
        // 6.
        static float Volume(List<Vector3[]> triangles) =>
            triangles.Sum(t => Vector3.Dot(t[0], Vector3.Cross(t[1], t[2]))) / 6;
    }

    /// <summary>
    /// The solids are 20 m long, almost three times the side of a cell. The last one consists of
    /// different boxes for near and far, which have to stay together too.
    /// </summary>
    [Theory]
    [InlineData("box 0 0 0  20 3 1 .04")]
    [InlineData("front 1 .04  -10,0 10,0 10,3 -10,3")]
    [InlineData("rod -10 1 0  10 1 0  .2")]
    [InlineData("sheet 0 0 0  20 3  .4 .05")]
    [InlineData("""
        shape crate
          rough
            box 0 0 0  20 1 1 0
          end
          detail
            box -9 0 0  2 1 1 0
            box 9 0 0  2 1 1 0
          end
        end
        crate 0 0 0
        """)]
    public void Solids_that_look_different_from_near_are_in_a_single_cell(string solid)
    {
        var solids = new MapReader(Source(Colors + solid).Find("Test")!, isDrawn: true).Drawn;

        // The side of 7 would cut such a length into several cells. A single one means that the
        // whole solid changes its look at once.
        Assert.Single(MapCell.Cut(solids, low: new Vector3(-20), high: new Vector3(20), side: 7, lightTexels: 1));
    }

    [Fact]
    public void Specks_look_near_together_with_the_solid_that_they_belong_to()
    {
        // Only the notch at the right end has small surfaces.
        const string notched = "front .2 .04  -10,0 10,0 10,3 9.6,3 9.6,2.6 -10,2.6";
        var solids = new MapReader(Source(Colors + notched).Find("Test")!, isDrawn: true).Drawn;
        // The area is the same as in the test above, but small surfaces may now go into a cell of
        // their own.
        var cells = MapCell.Cut(solids, low: new Vector3(-20), high: new Vector3(20), side: 24, lightTexels: 1,
            separatesSpecks: true);
        // Adds up the triangles that all cells show to an eye at this place, so a cell that
        // chooses the wrong version changes the sum.
        int TrianglesFor(Vector3 eye) => cells.Sum(c => c.MeshesFor(eye).Sum(m => m.TriangleCount));

        // One cell for the small surfaces of the notch and one for the rest of the solid.
        Assert.Equal(2, cells.Length);
        // The eye is 5 m from the left end but about 25 m from the notch. The notch must still
        // look near, because the distance to the whole solid counts.
        Assert.Equal(solids.Near.Count / 3, TrianglesFor(new Vector3(-15, 1, 0)));
        // Now the nearest end is 20 m away, and both cells have to show the far version.
        Assert.Equal(solids.Far.Count / 3, TrianglesFor(new Vector3(-30, 1, 0)));
    }

    [Theory]
    [InlineData("foliage on\nface up  0 0 0 | .3 0 0 | 0 0 .3")]
    [InlineData("lathe 9 0  .36,0 .45,.35 .45,.7 .36,1.05 0,1.03")]
    [InlineData("lathe 11 .08  .33,0 .36,.04 .36,.18 .33,.22 .21,.2 .2,.04")]
    [InlineData("rod -3 0 0  3 0 0  .5 sides=6")]
    public void Bushes_kegs_wheels_and_logs_keep_their_small_triangles_from_far_away(string solid)
    {
        var solids = new MapReader(Source(Colors + solid).Find("Test")!, isDrawn: true).Drawn;
        var cells = MapCell.Cut(solids, low: new Vector3(-20), high: new Vector3(20), side: 24, lightTexels: 1,
            separatesSpecks: true);

        // These solids consist of small triangles themselves. Treating them as specks would take
        // away the solid and not just a detail of it.
        Assert.False(Assert.Single(cells).IsSpecks);
    }

    [Fact]
    public void The_upper_rim_of_a_post_does_not_get_the_light_below_the_post()
    {
        var solids = new MapReader(Source(Colors + "rod 0 0 0  0 3 0  .5").Find("Test")!, isDrawn: true).Drawn;
        // Collects the light charts of the corners in the upper third of the post, which is 3 m
        // high. As a set, the result doesn't depend on how many corners the near and far versions
        // have.
        HashSet<LightChart?> ChartsAtTop(List<int> triangles) => triangles.Select(i => solids.Corners[i])
            .Where(corner => corner.Point.Y > 2)
            .Select(corner => corner.Chart)
            .ToHashSet();

        // A chart that only the far version uses at the top would bring light from another part of
        // the post up there.
        Assert.Equal(ChartsAtTop(solids.Near), ChartsAtTop(solids.Far));
    }

    /// <summary>Loads the first map, which is also the one for practice.</summary>
    internal static MapFile LoadYard()
    {
        var yard = Assets.Load<MapFile>("Maps/ffa_RepairCenter")!;
        // Assert.Fail receives the messages, so a problem that is reported while the map is placed
        // fails the test that loads it.
        SceneMap.Create(yard, yard.Time, Assert.Fail, _ => { }).Place(null);
        return yard;
    }

    /// <summary>Checks that each edge has one triangle on each side.</summary>
    static void AssertClosed(List<Vector3[]> triangles)
    {
        // Corners within half a millimetre count as the same.
        const float perMetre = 2000;
        // Whole numbers can be compared exactly and used as keys. An x of 1.0002 becomes 2000.4
        // and then 2000, the same as for 1.
        static (int, int, int) Rounded(Vector3 p) =>
            ((int)MathF.Round(p.X * perMetre), (int)MathF.Round(p.Y * perMetre), (int)MathF.Round(p.Z * perMetre));

        // Two neighbours pass their common edge in opposite directions, so their numbers add up to 0.
        var edges = new Dictionary<((int, int, int), (int, int, int)), int>();
        foreach (var triangle in triangles)
        {
            for (var i = 0; i < 3; i++)
            {
                var from = Rounded(triangle[i]);
                var to = Rounded(triangle[(i + 1) % 3]);
                // Both ends have become the same corner, so this is no longer an edge that needs a
                // neighbour.
                if (from == to)
                    continue;

                // The smaller corner always comes first in the key, so that both directions of an
                // edge use the same entry. One triangle adds 1 to it and its neighbour subtracts
                // 1.
                var isForwards = from.CompareTo(to) < 0;
                var edge = isForwards ? (from, to) : (to, from);
                edges[edge] = edges.GetValueOrDefault(edge) + (isForwards ? 1 : -1);
            }
        }

        // Anything but 0 is the edge of a hole, or lies between two triangles that face opposite
        // ways.
        Assert.DoesNotContain(edges, e => e.Value != 0);
    }

    public sealed class Places : Component
    {
        /// <summary>
        /// Filled from the attribute of the same name in the scene file, with the children of the
        /// object "Start".
        /// </summary>
        public Transform[] Starts = [];
    }

    [Fact]
    public void A_scene_assigns_the_map_s_points_to_a_component()
    {
        var source = Source(Colors + """
            box 0 -1 0  4 1 4
            each s=-1,1
              point Start s 0 2 s*90
            end
            zone Exit  0 0 0  2 3 1  layer=Ladder
            """);
        Directory.CreateDirectory(Path.Combine(source.Folder, "Scenes"));
        // The component is listed before the map, so its reference can only be resolved after the
        // map has created its points.
        File.WriteAllText(Path.Combine(source.Folder, "Scenes", "Test.xml"), """
            <Scene>
              <Object class="Places" Starts="#Start/*"/>
              <Map file="Test"/>
            </Scene>
            """);
        Scenes.LoadNow("Test", new AssetSource(source.Folder));

        var starts = SceneObject.FindOne<Places>()!.Starts;
        Assert.Equal([new Vector3(-1, 0, 2), new Vector3(1, 0, 2)], starts.Select(s => s.Position));
        // The yaw of a point is s*90. For s = -1, that is -90 and is read back as 270.
        Assert.Equal([270, 90], starts.Select(s => MathF.Round(s.Euler.Y, 3)));
        var exit = SceneObject.Find("Exit")!;
        Assert.Equal(Layers.NumberOf("Ladder"), exit.Layer);
        Assert.True(exit.Get<BoxCollider>()!.IsTrigger);
        Assert.Equal(new Vector3(2, 3, 1), exit.Get<BoxCollider>()!.Size);
        // The box reaches from y = -1 to 0, so a ray from y = 1 downwards hits its top. The mask
        // leaves out the zone, which is on another layer and in the way.
        Assert.True(Physics.Ray(Vector3.UnitY, -Vector3.UnitY, out var ground, 5, Layers.Mask("Stone")));
        // The objects of solid surfaces are named after their material.
        Assert.Equal("Concrete", ground.Object.Name);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Lighting_is_calculated_once_and_always_the_same()
    {
        var map = Read("""
            area -3 0 -3  3 2 3
            day Noon toSun=0,1,.3
            time Noon
            color stone B0B0B0 concrete layer=Stone
            paint stone
            face up  -3 0 -3 | 3 0 -3 | 3 0 3 | -3 0 3
            box 0 0 0  1 1 1 .05
            lamp 1 2 1  1 1 1
            """);
        // The name is made of the map and its time of day.
        var file = Path.Combine(Data, "light", "Test-Noon.light");
        // Uses a new object each time, as if the scene were loaded again, and waits until the
        // lighting is ready. Only the file and the map are shared between the calls.
        void Load()
        {
            var root = new SceneObject("Map");
            var scene = root.Add<SceneMap>();
            scene.File = map;
            scene.Time = map.Time;
            SceneMap.Prepare([root], new Progress<float>()).Wait();
        }

        Load();
        var first = File.ReadAllBytes(file);
        var written = File.GetLastWriteTimeUtc(file);
        Load();
        // The same time of writing shows that the second call used the file instead of replacing
        // it.
        Assert.Equal(written, File.GetLastWriteTimeUtc(file));

        // A damaged file is detected and built again, with the same lighting.
        File.WriteAllBytes(file, first[..^100]);
        Load();
        Assert.Equal(first, File.ReadAllBytes(file));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Test-Noon.light.new")]
    [InlineData("space.trial")]
    public void Lighting_that_does_not_fit_on_the_disk_takes_no_space(string fullFile)
    {
        if (!OperatingSystem.IsLinux())
            return; // Only Linux has a file that is always full.

        var map = Read("area -3 0 -3  3 2 3");
        var folder = Directory.CreateDirectory(Path.Combine(Data, "light")).FullName;
        // Writing to this name now ends up at the device, which answers that there is no space
        // left. The two cases are names that LightCache.Write uses on its way to the finished
        // file.
        File.CreateSymbolicLink(Path.Combine(folder, fullFile), "/dev/full");
        LightCache.Write(map, "Noon", [], [], new LightProbes(map, static (_, _) => null));
        // Links count as entries too, so the file that failed has to be removed, and no finished
        // one may appear.
        Assert.Empty(Directory.GetFileSystemEntries(folder));
    }

    /// <summary>Routes through the map, for a character of this height who stands or crouches.</summary>
    [Theory]
    [InlineData("ramp, stairs, gantry", 2, "8 0 -2, 8 2.6 -8.4, 8.5 2.6 -10, 8.5 5.2 -14.6, 7.6 5.2 -16, 7.4 5.2 -17,"
        + " -15.4 5.2 -17")]
    [InlineData("gallery and down outside", 2, "-1 0 19.1, 5.4 3 19.1, 5.4 3 21, 11 3 21, 11.4 3 19.8, 13.9 3 19.8,"
        + " 13.9 3 17.2, 13.9 0 11.6")]
    [InlineData("pits and tunnel", 1.4f, "-8.6 0 9.2, -8.6 -1.7 13.5, -8.6 -1.7 15.9, 0 -1.7 15.9, 0 -1.7 13, 0 0 9")]
    [InlineData("dock", 2, "22 0 27, 22 1.2 23.4, 21.4 1.2 19, 26 1.2 15.5, 27.4 1.2 14.6, 27.4 0 10")]
    [InlineData("concrete pipe", 1.4f, "-20.4 0 -9, -20.4 0.16 -6, -20.4 0 -3")]
    [InlineData("plank bridge", 2, "20.2 0 -28, 20.2 0.51 -25, 20.2 0.51 -16, 20.2 0 -13")]
    [InlineData("from gate to gate", 2, "-42 0 -7, -34 0 -7, -30 0 -3, -24 0 -3, -17 0 -3.4, -4 0 -4, 5 0 -4, 8 0 -1,"
        + " 12 0 0, 17 0 0, 20 0 4, 30 0 4, 34 0 7, 42 0 7")]
    public void The_practice_map_can_be_walked(string way, float height, string places)
    {
        LoadYard();
        // Turns "8 0 -2, 8 2.6 -8.4" into one vector for each place, with the height in the
        // middle.
        var route = places.Split(", ")
            .Select(p => p.Split(' ').Select(float.Parse).ToArray())
            .Select(p => new Vector3(p[0], p[1], p[2]))
            .ToArray();
        var walker = SceneObject.Create(way).Add<CharacterBody>();
        walker.Height = height;
        // With its centre at half its height, the character has its feet at its position. The
        // heights in the routes are therefore those of the floor.
        walker.Centre = new Vector3(0, height / 2, 0);
        walker.Transform.Position = route[0];
        foreach (var goal in route[1..])
        {
            // At five metres per second, falling fast enough to stay on stairs.
            const float step = 0.08f, fall = 0.1f, arrived = 0.15f;
            const int maxFrames = 600;
            // Only the horizontal distance counts here. The frames are counted anew for each goal,
            // and 600 of them are enough for 48 m. A step of 0.08 is too short to jump across the
            // circle of 0.15 around the goal.
            for (var frame = 0; Left(goal).Length() > arrived; frame++)
            {
                Assert.True(frame < maxFrames, $"{way}: stuck at {walker.Transform.Position} before {goal}");
                // The distance left is more than 0.15 here, so the vector that is normalized never
                // has a length of zero.
                walker.Move(Vector3.Normalize(Left(goal)) * step - new Vector3(0, fall, 0));
                Host.Step();
            }

            // Left ignores the height, so this finds a walker who reached the right spot on the
            // wrong floor, for example below a gantry.
            Assert.True(MathF.Abs(walker.Transform.Position.Y - goal.Y) < 0.12f,
                $"{way}: {walker.Transform.Position} instead of {goal}");
        }

        Vector3 Left(Vector3 goal) => (goal - walker.Transform.Position) with { Y = 0 };
    }
}
