namespace Ironveil.Tools;

/// <summary>
/// Renders weapons as seen by the player who holds them, at rest, aiming and while reloading:
/// firstperson FOLDER WEAPON ...
/// </summary>
static class FirstPersonPictures
{
    static readonly float[] ReloadTimes = [0.15f, 0.33f, 0.5f, 0.68f];

    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("firstperson FOLDER WEAPON ...");
            return 2;
        }

        var host = Portrait.Open();
        var picture = new ViewTexture(1280, 720);
        var scene = SceneObject.Create("eye").Add<Camera>();
        scene.Target = picture;
        scene.Mask = 0;
        var weaponCamera = SceneObject.Create("hands").Add<Camera>();
        weaponCamera.Target = picture;
        weaponCamera.IsOverlay = true;
        weaponCamera.FieldOfView = 50;
        weaponCamera.Near = 0.02f;
        weaponCamera.Far = 10;
        foreach (var name in args[1..])
        {
            if (Assets.Load<SceneObject>($"Weapon/{name}_1") is not { } template)
            {
                Console.Error.WriteLine($"unknown weapon {name}");
                return 1;
            }

            var weapon = SceneObject.Copy(template);
            var animator = weapon.Get<Animator>()!;
            animator.Speed = 0;
            void SavePicture(string file, string state, float time)
            {
                animator.Play(state, layer: 0, time);
                do
                    host.Frame();
                while (!ShownModels.AreReady);

                PictureFile.Save(picture, Path.Combine(args[0], $"{name} {file}.png"));
            }

            SavePicture("at rest", "Idle", 0);
            foreach (var time in ReloadTimes)
                SavePicture($"reload {time:F2}", "Reload", time);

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
