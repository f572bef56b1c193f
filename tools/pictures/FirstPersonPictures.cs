/*
 * Poses one weapon at a time in front of a fixed camera and writes each pose to the folder as a
 * PNG. Two cameras share one texture, and the local function SavePicture sets the animator,
 * renders frames and saves that texture. With film states, a weapon gets only its film; otherwise
 * it is shown at rest, reloading and aimed. An unknown weapon ends the run with 1, after the
 * pictures of those before it.
 */
namespace Ironveil.Tools;

/// <summary>
/// Renders weapons as seen by the player who holds them: at rest, aiming and while reloading, or a whole animation in
/// steps.
/// <code>
/// firstperson FOLDER [size=1280x720] [film=STATE,STATE] WEAPON ...
/// </code>
/// </summary>
static class FirstPersonPictures
{
    /// <summary>The number of pictures of each animation in a film.</summary>
    const int FilmLength = 12;

    /// <summary>
    /// On the same scale as a film, where 0 is the start and 1 the end. File names keep two
    /// decimals, so closer times would overwrite each other.
    /// </summary>
    static readonly float[] ReloadTimes = [0.15f, 0.33f, 0.5f, 0.68f];

    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("firstperson FOLDER [size=1280x720] [film=STATE,STATE] WEAPON ...");
            return 2;
        }

        // The first match wins: "size=640x480" gives "640" and "480". Empty entries are removed,
        // so a missing film gives an empty array.
        string[] Option(string name, string defaultValue, char separator) =>
            (Array.Find(args, a => a.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..]
                ?? defaultValue).Split(separator, StringSplitOptions.RemoveEmptyEntries);

        var host = Portrait.Open();
        var size = Array.ConvertAll(Option("size", "1280x720", 'x'), int.Parse);
        var film = Option("film", "", ',');
        var picture = new ViewTexture(size[0], size[1]);
        var scene = SceneObject.Create("eye").Add<Camera>();
        scene.Target = picture;
        // Dark parts would be invisible in front of an empty map.
        scene.ShowsWorld = false;
        scene.Mask = 0;
        var weaponCamera = SceneObject.Create("hands").Add<Camera>();
        weaponCamera.Target = picture;
        weaponCamera.IsOverlay = true;
        weaponCamera.FieldOfView = 50;
        weaponCamera.Near = 0.02f;
        weaponCamera.Far = 10;
        foreach (var name in args[1..].Where(a => !a.Contains('=')))
        {
            if (Assets.Load<SceneObject>($"Weapon/{name}_1") is not { } template)
            {
                Console.Error.WriteLine($"unknown weapon {name}");
                return 1;
            }

            var weapon = SceneObject.Copy(template);
            var animator = weapon.Get<Animator>()!;
            // Frames rendered while waiting for models must not advance the pose.
            animator.Speed = 0;
            void SavePicture(string file, string state, float time)
            {
                animator.Play(state, layer: 0, time);
                // At least one frame is needed after Play, or the texture would still show the
                // previous pose.
                do
                    host.Frame();
                while (!ShownModels.AreReady);

                PictureFile.Save(picture, Path.Combine(args[0], $"{name} {file}.png"));
            }

            foreach (var state in film)
            {
                // Dividing by 11 makes the twelve pictures include both 0 and 1.
                for (var i = 0; i < FilmLength; i++)
                    SavePicture($"{state} {i:D2}", state, i / (FilmLength - 1f));
            }

            if (film.Length > 0)
            {
                weapon.SetActive(false);
                continue;
            }

            SavePicture("at rest", "Idle", 0);
            foreach (var time in ReloadTimes)
                SavePicture($"reload {time:F2}", "Reload", time);

            // Nothing moves the gun back, so this comes after the other poses.
            if (weapon.Get<Gun>() is { } gun)
            {
                gun.Transform.LocalPosition = gun.Assist_Pos;
                gun.Transform.LocalEuler = gun.Assist_Rotation;
            }

            SavePicture("aimed", "Idle", 0);
            weapon.SetActive(false);
        }

        host.Close();
        return 0;
    }
}
