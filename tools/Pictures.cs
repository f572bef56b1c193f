using System.Diagnostics;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// Draws a scene from the views that its map names: tools pictures SCENE FOLDER [VIEW ...]. People stand at the places of
/// the list "Crowd". Prints what a frame of each view costs.
/// </summary>
static class Pictures
{
    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("pictures SCENE FOLDER [VIEW ...]");
            return 2;
        }

        var host = new WindowHost("Pictures", 1280, 720);
        App.TargetFrameRate = 1000;
        Scenes.LoadNow(args[0]);
        var map = SceneObject.FindOne<SceneMap>()?.File;
        var camera = Camera.Main;
        if (map is null || camera is null)
        {
            Console.Error.WriteLine($"scene {args[0]} has no map, or no main camera");
            return 1;
        }

        Directory.CreateDirectory(args[1]);
        Populate(map);
        if (args[0] == "Lobby")
            SceneObject.Copy(Assets.Load<SceneObject>("Effect/Indicate")!);

        foreach (var view in map.Views)
        {
            if (args.Length > 2 && !args[2..].Contains(view.Name))
                continue;

            camera.Transform.Position = view.From;
            camera.Transform.LookAt(view.To);
            camera.FieldOfView = view.FieldOfView;
            // Models are joined on other threads.
            for (var i = 0; i < 20; i++)
                host.Frame();

            var times = Enumerable.Range(0, 30).Select(_ => TimeOf(host)).Order().ToArray();
            Console.WriteLine($"{view.Name,-10} {times[times.Length / 2]:F2} ms, {SceneRenderer.Triangles} triangles");
            host.TakePicture(Path.Combine(args[1], view.Name + ".png"));
            host.Frame();
        }

        host.Close();
        return 0;
    }

    static readonly string[] Clothes =
    [
        "Face", "Vest", "Legs", "LeftArm", "RightArm", "LeftHand", "RightHand", "LeftFoot", "RightFoot", "KneePads",
    ];

    static readonly string[] Hats = ["Helmet", "Cap", "Bun", "ShortHair"];

    static void Populate(MapFile map)
    {
        if (!map.Points.TryGetValue("Crowd", out var places))
            return;

        for (var i = 0; i < places.Count; i++)
        {
            var person = SceneObject.Copy(
                Assets.Load<SceneObject>(i % 3 == 1 ? "Character/Woman" : "Character/Man")!,
                places[i].Position, Angles.ToRotation(new Vector3(0, places[i].Yaw, 0)));
            var figure = person.GetBelow<Figure>()!;
            var isBlue = i < places.Count / 2;
            figure.Accent = isBlue ? new Color(0.18f, 0.55f, 1) : new Color(1, 0.29f, 0.18f);
            figure.Cloth = isBlue ? new Color(0.4f, 0.45f, 0.49f) : new Color(0.54f, 0.48f, 0.4f);
            var pieces = person.GetAllBelow<SkinnedRenderer>();
            foreach (var (piece, name) in pieces.Zip(Clothes.Append(Hats[i % Hats.Length])))
                piece.Model = Assets.Load<Model>("Models/Body/" + name);

            SceneObject.Copy(Assets.Load<SceneObject>("Weapon/KESTREL 7")!, person.Transform.Find("Body/Bip01/Bip01 Pelvis/Bip01 Spine/Bip01 Spine2/Bip01 R UpperArm/Bip01 R Forearm/Bip01 R Hand"));
            var animator = person.GetBelow<Animator>()!;
            animator.SetInt("WeaponType", 1);
            animator.SetFloat("Height", i % 4 == 3 ? 0 : 1);
            animator.SetFloat("MoveSpeed", i % 4 == 3 ? 0 : i % 4 * 0.4f);
        }
    }

    static double TimeOf(WindowHost host)
    {
        var watch = Stopwatch.StartNew();
        host.Frame();
        return watch.Elapsed.TotalMilliseconds;
    }
}
