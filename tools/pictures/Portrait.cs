using System.Globalization;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// Renders a single item or character with a transparent background, as large as the picture allows.
/// <code>
/// portrait FILE.png TEMPLATE|CHARACTER [size=512x288] [turn=YAW,PITCH] [silhouette]
///   for characters    wear=CODE,CODE  only=SLOT,SLOT  hold=WEAPON  match (as drawn in a match)  dummy (without a face)
///                     from=METRES to=METRES (the range of heights to show; each needs the other)
///                     play=CONTROLLER  state=STATE  time=SECONDS  Parameter:VALUE ...
/// </code>
/// </summary>
static class Portrait
{
    /// <summary>Pictures are rendered this many times larger and then scaled down, for smooth edges.</summary>
    const int Shrink = 4;
    const float FieldOfView = 14;

    /// <summary>The yaw at which the front of a character is lit.</summary>
    const float FigureYaw = 195;

    /// <summary>The yaw at which the right side of an item is lit.</summary>
    const float ItemYaw = 118;

    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("portrait FILE.png TEMPLATE [size=512x288] [turn=YAW,PITCH] [silhouette] ...");
            return 2;
        }

        var host = Open();
        var isDrawn = Draw(host, args[0], args[1], args[2..]);
        host.Close();
        return isDrawn ? 0 : 1;
    }

    public static WindowHost Open()
    {
        var host = new WindowHost("Portrait", 320, 180);
        CSVManager.instance.ReadAllCsv();
        return host;
    }

    public static bool Draw(WindowHost host, string fileName, string template, string[] options)
    {
        if (Create(template) is not { } subject)
        {
            Console.Error.WriteLine($"unknown template {template}");
            return false;
        }

        string Option(string name, string defaultValue) =>
            Array.Find(options, o => o.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..]
                ?? defaultValue;

        if (subject.GetBelow<Figure>() is { } figure)
            Prepare(figure, options, Option);
        else
            subject.Transform.LocalScale = Vector3.One;

        subject.Transform.LocalPosition = Vector3.Zero;
        var isFigure = subject.GetBelow<Figure>() is not null;
        var yaw = isFigure ? FigureYaw : ItemYaw;
        subject.Transform.LocalEuler = new Vector3(0, yaw, 0);
        var size = Array.ConvertAll(Option("size", "512x288").Split('x'), int.Parse);
        var turn = Array.ConvertAll(Option("turn", isFigure ? "-18,3" : "90,0").Split(','), Number);
        var camera = SceneObject.Create("eye").Add<Camera>();
        camera.ShowsWorld = false;
        camera.FieldOfView = FieldOfView;
        camera.Near = 0.2f;

        // Model parts are combined on other threads.
        for (var i = 0; i < 2000 && !ShownModels.AreReady; i++)
        {
            host.Frame();
            Thread.Sleep(5);
        }

        var end = Clock.Now + Number(Option("time", "0.5"));
        while (Clock.Now < end)
            host.Frame();

        camera.Target = new ViewTexture(size[0] * Shrink, size[1] * Shrink);
        turn[0] += yaw;
        // The default range is larger than any subject, so that everything is shown.
        PlaceCamera(camera, turn, size[0] / (float)size[1], Number(Option("from", "-9")), Number(Option("to", "9")));
        host.Frame();
        PictureFile.Save(camera.Target, fileName, Shrink, options.Contains("silhouette"));
        subject.SetActive(false);
        SceneObject.Destroy(subject);
        SceneObject.Destroy(camera.Owner);
        host.Frame();
        return true;
    }

    /// <summary>A character by its name, or an instance of a template.</summary>
    static SceneObject? Create(string name) =>
        EquipManager.Create(name)
            ?? (Assets.Load<SceneObject>(name) is { } template ? SceneObject.Copy(template) : null);

    static void Prepare(Figure figure, string[] options, Func<string, string, string> valueOf)
    {
        var root = figure.Transform;
        var body = figure.Owner.GetAbove<Equip3>()!;
        EquipManager.SetCloth(body, valueOf("wear", "").Split(','));
        figure.IsPreview = !options.Contains("match");
        if (options.Contains("dummy"))
        {
            var head = body.Slot(EquipManager.Part.Head)!;
            head.Model = Assets.Load<Model>("Models/Body/Dummy");
            head.Bones = [];
        }

        if (valueOf("only", "") is { Length: > 0 } only)
        {
            var visible = only.Split(',');
            foreach (var slot in body.SMRs.Where(s => !visible.Contains(s.Name)))
                slot.Owner.SetActive(false);
        }

        if (valueOf("hold", "") is { Length: > 0 } weapon && Assets.Load<SceneObject>("Weapon/" + weapon) is { } held)
            SceneObject.Copy(held, ModelRenderer.FindBelow(root, "Bip01 R Hand"));

        if (figure.Get<Animator>() is not { } animator)
            return;

        animator.Controller = Assets.Load<AnimatorController>("Animations/" + valueOf("play", "Lobby"));
        animator.SetFloat("Height", 1);
        animator.SetBool("OnTheSpot", true);
        foreach (var parameter in options.Select(o => o.Split(':')).Where(o => o.Length == 2))
            animator.SetFloat(parameter[0], Number(parameter[1]));

        for (var layer = 0; layer < animator.LayerCount; layer++)
            animator.Play(valueOf("state", "Idle"), layer);
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Places the camera so that everything fits into the picture with a small margin.</summary>
    static void PlaceCamera(Camera camera, float[] turn, float aspect, float lowest, float highest)
    {
        var rotation = Angles.ToRotation(new Vector3(turn[1], turn[0] + 180, 0));
        var toView = Quaternion.Conjugate(rotation);
        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        foreach (var point in ShownModels.Outline())
        {
            var inView = Vector3.Transform(point, toView);
            low = Vector3.Min(low, inView);
            high = Vector3.Max(high, inView);
        }

        var halfHeight = MathF.Max((high.Y - low.Y) / 2, (high.X - low.X) / 2 / aspect) * 1.04f;
        if (lowest > low.Y)
        {
            // Show only the given range of heights, whatever sticks out of it. The default starts below any subject,
            // so it never gets here.
            halfHeight = (highest - lowest) / 2;
            low = Vector3.Transform(new Vector3(0, lowest, 0), toView);
            high = Vector3.Transform(new Vector3(0, highest, 0), toView);
        }

        var distance = halfHeight / MathF.Tan(Angles.Radians(FieldOfView / 2)) + (high.Z - low.Z) / 2;
        camera.Transform.Rotation = rotation;
        camera.Transform.Position = Vector3.Transform((low + high) / 2 - new Vector3(0, 0, distance), rotation);
    }
}
