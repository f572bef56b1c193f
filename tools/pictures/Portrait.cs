using System.Globalization;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// Draws a thing or a figure alone, on see-through ground, as large as the picture allows.
/// <code>
/// portrait FILE.png TEMPLATE [size=512x288] [turn=YAW,PITCH] [silhouette]
///   for figures also  Slot=Piece ...  hold=WEAPON  people=NAME  cloth=RRGGBB  accent=RRGGBB
///                     play=CONTROLLER  state=STATE  time=SECONDS  Parameter:VALUE ...
/// portraits [FOLDER]    all weapons of the game, for lists and as silhouettes
/// </code>
/// </summary>
static class Portrait
{
    const int Shrink = 4;
    const float FieldOfView = 14;

    /// <summary>In the table, what is thrown.</summary>
    const string ThrownSlot = "3";

    /// <summary>Turns by which a figure's front and a thing's right side come into the light.</summary>
    const float FigureToSun = 195, ThingToSun = 118;

    /// <summary>What a figure wears where nothing else is said: places and models.</summary>
    static readonly Dictionary<string, string> Clothes = new()
    {
        ["Chest"] = "Upperbody", ["Arm_Short"] = "LeftArm", ["Arm_ShortRight"] = "RightArm", ["Hand"] = "LeftHand", ["HandRight"] = "RightHand",
        ["Leg"] = "Legs", ["Foot"] = "LeftFoot", ["FootRight"] = "RightFoot", ["Head"] = "Face", ["Head2"] = "ShortHair",
    };

    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("portrait FILE.png TEMPLATE [size=512x288] [turn=YAW,PITCH] [silhouette] ...");
            return 2;
        }

        var host = Open();
        var made = Draw(host, args[0], args[1], args[2..]);
        host.Close();
        return made ? 0 : 1;
    }

    /// <summary>
    /// Every weapon of the table: its picture in lists, and for each family the white silhouette of kill lines and slots,
    /// the muzzle to the right.
    /// </summary>
    public static int RunAll(string[] args)
    {
        var folder = args.Length > 0 ? args[0] : Path.Combine(Assets.BuiltIn.Folder, "Images");
        var host = Open();
        var weapons = Client.CSVManager.instance.GetCSV(Client.CSVManager.CSVList.Weapon) ?? [];
        var families = new HashSet<string>();
        foreach (var weapon in weapons)
        {
            var (name, family) = (weapon["NAME"] ?? "", weapon["BASE"] ?? "");
            if (name.Length == 0)
                continue;

            var template = "Weapon/" + name;
            Draw(host, Path.Combine(folder, "Shop", "Weapon", name + ".png"), template, ["size=480x240"]);
            if (weapon["SLOT"] == ThrownSlot)
                Draw(host, Path.Combine(folder, "Weapon", name + ".png"), template, ["size=96x96", "silhouette"]);

            if (families.Add(family))
                Draw(host, Path.Combine(folder, "Ingame", $"Ingame_{family}.png"), template, ["size=256x96", "silhouette"]);
        }

        host.Close();
        return 0;
    }

    static WindowHost Open()
    {
        // Templates name classes of the client.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(Client.UIBase).TypeHandle);
        return new WindowHost("Portrait", 320, 180);
    }

    static bool Draw(WindowHost host, string fileName, string template, string[] options)
    {
        if (Assets.Load<SceneObject>(template) is not { } found)
        {
            Console.Error.WriteLine($"there is no template {template}");
            return false;
        }

        string Option(string name, string otherwise) =>
            Array.Find(options, o => o.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..] ?? otherwise;

        var subject = SceneObject.Copy(found);
        if (subject.GetBelow<Figure>() is { } figure)
            Prepare(figure, options, Option);
        else
            subject.Transform.LocalScale = Vector3.One;

        subject.Transform.LocalPosition = Vector3.Zero;
        var isFigure = subject.GetBelow<Figure>() is not null;
        var toSun = isFigure ? FigureToSun : ThingToSun;
        subject.Transform.LocalEuler = new Vector3(0, toSun, 0);
        var size = Array.ConvertAll(Option("size", "512x288").Split('x'), int.Parse);
        var turn = Array.ConvertAll(Option("turn", isFigure ? "-18,3" : "90,0").Split(','), Number);
        var camera = SceneObject.Create("eye").Add<Camera>();
        camera.ShowsWorld = false;
        camera.FieldOfView = FieldOfView;
        camera.Near = 0.2f;
        camera.Target = new ViewTexture(size[0] * Shrink, size[1] * Shrink);

        // Models are joined on other threads.
        for (var i = 0; i < 200 && !ShownModels.AreReady; i++)
        {
            host.Frame();
            Thread.Sleep(5);
        }

        var last = Number(Option("time", "0.5"));
        for (var start = Clock.Now; Clock.Now < start + last;)
            host.Frame();

        turn[0] += toSun;
        Frame(camera, turn, size[0] / (float)size[1]);
        host.Frame();
        PictureFile.Save(camera.Target, fileName, Shrink, options.Contains("silhouette"));
        subject.SetActive(false);
        SceneObject.Destroy(subject);
        SceneObject.Destroy(camera.Owner);
        host.Frame();
        return true;
    }

    static void Prepare(Figure figure, string[] options, Func<string, string, string> option)
    {
        var root = figure.Transform;
        var wear = new Dictionary<string, string>(Clothes);
        foreach (var given in options.Select(o => o.Split('=')).Where(o => o.Length == 2 && char.IsUpper(o[0][0])))
            wear[given[0]] = given[1];

        var people = Assets.Load<Material>("Materials/People/" + option("people", "DELTA"));
        foreach (var (slot, model) in wear)
        {
            if (ModelRenderer.FindBelow(root, slot)?.Owner.Get<SkinnedRenderer>() is not { } renderer)
                continue;

            renderer.Owner.SetActive(true);
            renderer.Model = Assets.Load<Model>("Models/Body/" + model);
            if (slot is "Head" or "Head2" && people is not null)
                renderer.Materials = [people];
        }

        if (Color.TryParse(option("cloth", "66704F"), out var cloth))
            figure.Cloth = cloth;

        if (Color.TryParse(option("accent", "C9EE4F"), out var accent))
            figure.Accent = accent;

        if (option("hold", "") is { Length: > 0 } weapon && Assets.Load<SceneObject>("Weapon/" + weapon) is { } held)
            SceneObject.Copy(held, ModelRenderer.FindBelow(root, "Bip01 R Hand"));

        if (figure.Get<Animator>() is not { } animator)
            return;

        animator.Controller = Assets.Load<AnimatorController>("Animations/" + option("play", "Lobby"));
        animator.SetFloat("Height", 1);
        foreach (var given in options.Select(o => o.Split(':')).Where(o => o.Length == 2))
            animator.SetFloat(given[0], Number(given[1]));

        for (var layer = 0; layer < animator.LayerCount; layer++)
            animator.Play(option("state", "Idle"), layer);
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Puts the eye where everything fits into the picture, with a little room around it.</summary>
    static void Frame(Camera camera, float[] turn, float aspect)
    {
        var rotation = Angles.ToRotation(new Vector3(turn[1], turn[0] + 180, 0));
        var back = Quaternion.Conjugate(rotation);
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var point in ShownModels.Outline())
        {
            var seen = Vector3.Transform(point, back);
            (low, high) = (Vector3.Min(low, seen), Vector3.Max(high, seen));
        }

        var half = MathF.Max((high.Y - low.Y) / 2, (high.X - low.X) / 2 / aspect) * 1.04f;
        var distance = half / MathF.Tan(Angles.Radians(FieldOfView / 2)) + (high.Z - low.Z) / 2;
        camera.Transform.Rotation = rotation;
        camera.Transform.Position = Vector3.Transform((low + high) / 2 - new Vector3(0, 0, distance), rotation);
    }
}
