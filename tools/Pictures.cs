/*
 * Opens a window, loads the scene, fills it with people and then goes through the views of its
 * map, writing a PNG and a line of timing for each. Run needs a SceneMap with a file and a main
 * camera from the loaded scene and returns 1 without them, or 2 when arguments are missing.
 * Populate comes before the views, since its people are part of what is timed and pictured.
 */
using System.Diagnostics;
using System.Numerics;
using Ironveil.Client;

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
            // Names after the folder select views by exact, case-sensitive match; without such
            // names, no view is skipped.
            if (args.Length > 2 && !args[2..].Contains(view.Name))
                continue;

            camera.Transform.Position = view.From;
            camera.Transform.LookAt(view.To);
            camera.FieldOfView = view.FieldOfView;
            // Models are joined on other threads.
            for (var i = 0; i < 20; i++)
                host.Frame();

            // ToArray makes the 30 frames run here, before the triangles are read. Element 15 of
            // the sorted times serves as the median, which a single slow frame hardly moves.
            var times = Enumerable.Range(0, 30).Select(_ => TimeOf(host)).Order().ToArray();
            Console.WriteLine($"{view.Name,-10} {times[times.Length / 2]:F2} ms, {SceneRenderer.Triangles} triangles");
            host.TakePicture(Path.Combine(args[1], view.Name + ".png"));
            host.Frame();
        }

        host.Close();
        return 0;
    }

    static readonly string[] People = ["DELTA", "SDU", "SAS", "KKX", "SIAM", "SWAT"];

    static readonly string[] Hats = ["kx_c_deltaforce_helmet", "kx_c_deltaforce_cap", "", "kx_c_deltaforce_helmet_ridge"];

    static void Populate(MapFile map)
    {
        if (!map.Points.TryGetValue("Crowd", out var places))
            return;

        for (var i = 0; i < places.Count; i++)
        {
            var person = EquipManager.Create(People[i % People.Length])!;
            person.Transform.Position = places[i].Position;
            person.Transform.LocalEuler = new Vector3(0, places[i].Yaw, 0);
            // The first half of the places is blue. With 7 places, 7 / 2 is 3, so people 0 to 2
            // are blue and 3 to 6 are red.
            TeamColors.PutOn(person, i < places.Count / 2 ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM);
            EquipManager.SetCloth(
                person.Get<Equip3>()!,
                [Hats[i % Hats.Length], "kx_c_deltaforce_vest", "kx_c_deltaforce_knee_pads"],
                [(int)EquipManager.Part.Head_Upper, (int)EquipManager.Part.Chest2, (int)EquipManager.Part.Leg_Guard]);
            SceneObject.Copy(Assets.Load<SceneObject>("Weapon/KESTREL 7")!, person.Get<Character>()!.RightHand);
            var animator = person.GetBelow<Animator>()!;
            animator.Controller = Assets.Load<AnimatorController>("Animations/Body");
            animator.SetInt("WeaponType", 1);
            animator.SetFloat("Height", i % 4 == 3 ? 0 : 1);
            // The poses repeat in fours: speeds 0, 0.4 and 0.8 at height 1, then one person at
            // height 0, who gets speed 0 instead of the 1.2 that the formula would give.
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
