using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Model files: the shapes that they describe, and characters that wear several of them.</summary>
public class ModelTests : EngineFixture
{
    Model Make(string text, string name = "Own")
    {
        File.WriteAllText(Path.Combine(Data, name + ".model"), text);
        return new AssetSource(Data).Load<Model>(name)!;
    }

    [Fact]
    public async Task The_bones_of_all_models_are_known_before_they_are_built()
    {
        var wrong = new List<string>();
        foreach (var path in Assets.BuiltIn.Paths.Where(p => Assets.BuiltIn.Find(p, ".model") is not null).ToArray())
        {
            var model = Assets.Load<Model>(path)!;
            if (!model.Bones.SequenceEqual((await model.Shape).Bones))
                wrong.Add(path);
        }

        Assert.Empty(wrong);
        Assert.Empty(Errors);
    }

    [Fact]
    public async Task Solids_face_outwards_and_the_far_version_is_simpler()
    {
        var shape = await Make("""
            color grey 808080
            paint grey
            box 0 -1 0  2 2 2  .1
            detail
            box 0 1 0  .2 .2 .2  .05
            end
            """).Shape;
        Assert.True(shape.Far.Length < shape.Near.Length / 4);
        for (var i = 0; i < shape.Near.Length; i += 3)
        {
            var a = shape.Corners[shape.Near[i]];
            var b = shape.Corners[shape.Near[i + 1]];
            var c = shape.Corners[shape.Near[i + 2]];
            // Drawn triangles run anticlockwise when seen from outside. The axes are left-handed, so the cross product
            // points inwards.
            Assert.True(Vector3.Dot(Vector3.Cross(b.Point - a.Point, c.Point - a.Point),
                a.Normal + b.Normal + c.Normal) < 0);
        }
    }

    [Fact]
    public async Task A_form_with_a_missing_width_does_not_end_the_game()
    {
        // The second ring has lost its width, so its depth is 0.
        var shape = await Make("""
            unit mm
            color grey 808080
            paint grey
            box 0 0 0  100 100 100
            form hair 2.2  -4 70 78 0 -8 | 30 92 0 -8 | 110 79 98 0 -1 | 221 0 0 0 -6  sides=10 step=8
            shell hair
            """).Shape;

        Assert.NotEmpty(shape.Near);
    }

    [Fact]
    public async Task Folds_are_darker_than_open_areas()
    {
        var shape = await Make("""
            color grey 808080
            paint grey
            box 0 0 0  .2 .1 .2
            box .123 0 0  .04 .3 .6
            """).Shape;
        // A high box stands beside a low one. Compare the low one's top near the high one with the high one's top.
        float AverageOpenness(Func<Corner, bool> which) => shape.Corners.Where(which).Average(c => c.Openness);
        var fold = AverageOpenness(c => c.Normal.Y > 0.9f && c.Point.Y < 0.11f && c.Point.X > 0.05f);
        var top = AverageOpenness(c => c.Normal.Y > 0.9f && c.Point.Y > 0.29f);
        Assert.True(fold < top - 0.1f, $"{fold} in the fold, {top} on top");
    }

    [Fact]
    public async Task A_material_changes_one_colour_and_cloth_keeps_the_character_s_colours()
    {
        var model = Make("""
            color wood AA5500
            color sleeve FFFFFF cloth
            paint wood
            box 0 0 0  1 1 1
            paint sleeve
            box 0 1 0  1 1 1
            """);
        var material = new Material("green");
        material.SetSurfaceColor("wood", new Color(0, 1, 0));
        var joined = await JoinedModel.Of([new JoinedModel.Piece(model, material)], null, null);
        Assert.Same(joined, await JoinedModel.Of([new JoinedModel.Piece(model, material)], null, null));

        // The lower box is of wood, and the upper one is a sleeve.
        var corners = joined.Near.Corners.ToArray();
        Assert.All(corners.Where(c => c.Point.Y < 0.9f),
            c => AssertParts.Equal((Red: 0, Green: 255, Blue: 0, Slot: 0), (c.Red, c.Green, c.Blue, SlotOf(c))));
        Assert.All(corners.Where(c => c.Point.Y > 1.1f), c => Assert.Equal(ModelShape.ClothSlot, SlotOf(c)));

        static int SlotOf(MeshCorner corner) => corner.GrainAndSlot >> 4;
    }

    [Fact]
    public async Task A_hat_hides_the_hair_that_it_covers()
    {
        var head = Make("box 0 0 0  1 1 1\npart crown\nball 0 3 0  1\n", "Head");
        var hat = Make("covers crown\nbox 0 1 0  1 .5 1\n", "Hat");
        Task<JoinedModel> Join(params Model[] models) =>
            JoinedModel.Of([.. models.Select(m => new JoinedModel.Piece(m, null))], null, null);

        // The highest points: of the hair, which is a ball, and of the hat that replaces it.
        const float hairTop = 3 + 1, hatTop = 1 + 0.5f;
        var bare = await Join(head);
        var covered = await Join(head, hat);
        Assert.Equal((hairTop, hairTop), (bare.Near.High.Y, bare.Far.High.Y));
        Assert.Equal((hatTop, hatTop), (covered.Near.High.Y, covered.Far.High.Y));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_patch_stays_on_its_side_of_a_shape_and_all_normals_point_outwards(bool isClose)
    {
        // An arm with a radius of 10 cm. Part of one side, at heights from 20 to 30 cm, is raised by 2 cm.
        var model = Make("""
            joint up Arm 0 0 0
            bone Arm
            form arm 2  0 .1 .1 | .5 .1 .1
            shell arm
            patch arm .02  60 .2 .3 | 120 .2 .3

            """);
        var shape = await (isClose ? model.CloseShape : model.Shape);
        var raised = shape.Corners.Where(c => new Vector2(c.Point.X, c.Point.Z).Length() > 0.11f).ToArray();
        Assert.NotEmpty(raised);
        Assert.All(raised, c => Assert.True(c.Point.X > 0.08f && c.Point.Y is > 0.199f and < 0.301f));

        // The other side points away from the arm's middle, and nothing covers it.
        var middle = new Vector3(0, 0.25f, 0);
        var otherSide = shape.Near.Concat(shape.Far).Select(i => shape.Corners[i]).Where(c => c.Point.X < 0);
        Assert.All(otherSide, c =>
        {
            Assert.True(Vector3.Dot(c.Normal, c.Point - middle) > 0);
            Assert.True(c.Openness > 0.9f);
        });
    }

    /// <summary>Like a stripe on trousers, or a cap on hair.</summary>
    [Fact]
    public async Task A_long_patch_lies_on_a_rounded_shape_in_each_version()
    {
        const string slanted = "60 .02 .48 | 90 .1 .48 | 120 .02 .48";
        var model = Make($"""
            joint up Leg 0 0 0
            bone Leg
            color cloth 808080
            color stripe FF0000
            form leg 2  0 .1 .1 | .2 .13 .13 | .3 .13 .13 | .5 .1 .1
            shell leg paint=cloth
            patch leg .003  {slanted}  paint=stripe
            """);
        var shape = await model.Shape;
        var close = await model.CloseShape;
        foreach (var (corners, triangles) in new[]
            { (shape.Corners, shape.Near), (shape.Corners, shape.Far), (close.Corners, close.Near) })
        {
            var surface = triangles.Chunk(3).Select(t => new Blocker
            {
                A = corners[t[0]].Point,
                B = corners[t[1]].Point,
                C = corners[t[2]].Point,
                Albedo = corners[t[0]].Color,
            }).ToList();
            using var tree = new RayTree(surface);
            for (var height = 0.12f; height < 0.47f; height += 0.01f)
            {
                Assert.True(tree.Cast(new Vector3(1, height, 0), -Vector3.UnitX, 1, stopsAtFirst: false, out var hit));
                Assert.True(surface[hit.Blocker].Albedo.Y < 0.1f, $"the stripe is hidden at {height:f2}");
            }
        }
    }

    [Fact]
    public void A_character_is_one_combined_model_that_changes_with_its_clothes()
    {
        var man = SceneObject.Copy(Assets.Load<SceneObject>("Character/Man")!);
        var pieces = man.GetAllBelow<SkinnedRenderer>(includeHidden: true);
        Assert.Equal(31, pieces.Count);
        pieces.ForEach(p => p.Owner.SetActive(true));
        var figure = man.GetBelow<Figure>()!;

        // Puts on some clothes, and waits until the combined model has been built in the background.
        DrawnModel Dressed(params string[] models)
        {
            for (var i = 0; i < pieces.Count; i++)
                pieces[i].Model = i < models.Length ? Assets.Load<Model>("Models/Body/" + models[i]) : null;

            Host.Step();
            PlayUntil(() =>
            {
                // Until this has run, the models from before still count as ready.
                ShownModels.Update();
                return ShownModels.AreReady;
            });
            return figure.Drawn!;
        }

        var light = Dressed("Upperbody", "Legs").Near!.TriangleCount;
        var heavy = Dressed("Costume/Plates", "Legs", "Costume/Helmet").Near!.TriangleCount;
        Assert.True(heavy > light);
        Assert.Single(SceneRenderer.Models);

        // A part can be hidden by its own material and still cast a shadow.
        foreach (var piece in pieces)
            piece.Materials = [Assets.Load<Material>("InvisibleShadowCaster")!];

        Assert.False(Dressed("Upperbody", "Legs").IsVisible);
        man.SetActive(false);
        Assert.Empty(SceneRenderer.Models);
    }

    /// <summary>The origin of a vehicle is at its wheels, which are above the rest while it lies on its roof.</summary>
    [Fact]
    public void A_vehicle_on_its_roof_is_drawn()
    {
        var vehicle = new DrawnModel { Reach = 4.5f, Foot = new Vector3(0, 2, 0) };
        // Through a scope, only its lower half is visible.
        var down = Angles.ToRotation(new Vector3(7, 0, 0));
        var eye = new Eye(new Vector3(0, 1.6f, -10), down, fieldOfView: 6, aspect: 1, near: 0.1f, far: 100);
        Assert.True(ModelPainter.IsSeen(vehicle, eye));
    }
}
