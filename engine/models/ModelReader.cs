using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Builds a model from a file. It knows the commands of <see cref="SolidReader"/>, and these.
/// <code>
/// color NAME RRGGBB ... [cloth|accent]                      takes the character's colours
/// joint up|down NAME  X Y Z [turn=]                         the rest position and direction of a bone
/// scale SIZE                                                the length of a unit in bone space, in metres
/// among NAME                                                another model of the folder that shades this one
/// bone [NAME]                                               the bone to which the next solids are attached; without a
///                                                           name, the model itself
/// part [NAME]                                               hides the next solids while another model covers the name
/// covers NAME ...                                           hides parts of other models, as a helmet does with hair
/// </code>
/// </summary>
sealed partial class ModelReader : SolidReader
{
    /// <summary>In a match nobody gets close enough to a figure to see smaller bevels.</summary>
    const float FigureBevel = 0.0085f;

    readonly List<string> surfaceNames = [];
    readonly Dictionary<string, Joint> joints = [];
    readonly List<string> bones = [];
    readonly List<string> parts = [""];
    readonly List<string> covered = [];
    float boneScale = 1;
    string? among;

    /// <summary>Whether this is a part of a body or something worn on it.</summary>
    bool IsForFigure => joints.Count > 0;

    /// <summary>In the file, the solids of each bone have a space of their own, whose origin is the joint.</summary>
    /// <param name="Rest">From that space to the figure at rest.</param>
    /// <param name="ToBone">From that space to the bone itself, which has other axes and units.</param>
    readonly record struct Joint(Matrix4x4 Rest, Matrix4x4 ToBone);

    ModelReader(AssetFile file, bool isClose = false)
        : base(file, new Solids
        {
            HasCharts = false,
            IsClose = isClose,
            InFar = !isClose,
            Variation = 0.02f,
            MinBevel = 0.001f,
        }) => Build();

    public static ModelShape Read(AssetFile file, bool isClose = false)
    {
        var reader = new ModelReader(file, isClose);
        var restMatrices = reader.RestMatrices();
        var blockers = PlaceBlockers(reader.Solids, restMatrices);
        // How far away other solids still darken a corner, in metres.
        var reach = reader.IsForFigure ? 0.6f : 0.12f;
        if (reader.among is { } other && FindFile(file, other) is { } neighbour)
        {
            var others = new ModelReader(neighbour);
            // Where both models have solids for a bone, only those of this model count.
            others.Solids.Blockers.RemoveAll(b => reader.bones.Contains(others.bones[b.Bone]));
            blockers.AddRange(PlaceBlockers(others.Solids, others.RestMatrices()));
        }

        Shade.Apply(reader.Solids.Corners, restMatrices, blockers, reach);
        if (reader.forms.Count > 0)
            Shade.Blur(reader.Solids.Corners, [.. reader.Solids.Near, .. reader.Solids.Far], isClose ? 0.45f : 0.7f);

        if (isClose)
            reader.ApplyWelds();

        return new ModelShape(reader.Solids, reader.bones.ToArray(),
            reader.bones.ConvertAll(b => reader.JointOf(b).ToBone).ToArray(),
            reader.surfaceNames.ToArray())
        {
            Parts = reader.parts.ToArray(),
            Covers = reader.covered.ToArray(),
            Links = reader.links.ToArray(),
        };
    }

    /// <summary>Reports the errors in a file.</summary>
    public static void Check(AssetFile file)
    {
        if (new ModelReader(file).IsForFigure)
            _ = new ModelReader(file, isClose: true);
    }

    /// <summary>Reads only the names of the bones, in the order used by the shape, without building it.</summary>
    public static string[] BonesOf(AssetFile file)
    {
        var names = new List<string>();
        CollectBones(file, TextLine.Read(file), isMirrored: false, names, shapes: []);
        return names.ToArray();
    }

    static void CollectBones(AssetFile file, ReadOnlySpan<TextLine> lines, bool isMirrored, List<string> names,
        Dictionary<string, TextLine[]> shapes)
    {
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            if (IsBlock(line))
            {
                var end = EndOf(lines, i);
                var inside = lines[(i + 1)..end];
                i = end;
                if (line.Word == "shape")
                {
                    shapes[line.Text(1)] = inside.ToArray();
                    continue;
                }

                if (line.Word != "mirror")
                    CollectBones(file, inside, isMirrored, names, shapes);

                if (line.Word is "mirror" or "both")
                    CollectBones(file, inside, !isMirrored, names, shapes);
            }
            else if (shapes.TryGetValue(line.Word, out var shape))
            {
                CollectBones(file, shape, isMirrored, names, shapes);
            }
            else if (line.Word == "use" && FindFile(file, line.Rest(1)) is { } other)
            {
                CollectBones(file, TextLine.Read(other), isMirrored, names, shapes);
            }
            else if (line.Word == "bone" || names.Count == 0 && CreatesSolids(line))
            {
                // Solids before the first bone belong to the model itself.
                var name = line.Word == "bone" ? line.Rest(1) : "";
                name = isMirrored ? OtherSide(name) : name;
                if (!names.Contains(name))
                    names.Add(name);
            }
        }
    }

    /// <summary>Whether a line creates solids instead of only changing settings.</summary>
    static bool CreatesSolids(TextLine line) =>
        line.Word is not ("unit" or "let" or "use" or "color" or "paint" or "scale" or "among" or "joint" or "bone"
        or "part" or "covers" or "form" or "swell" or "folds" or "stain" or "weld");

    Matrix4x4[] RestMatrices() => bones.ConvertAll(b => JointOf(b).Rest).ToArray();

    Joint JointOf(string bone) => joints.GetValueOrDefault(bone, new Joint(Matrix4x4.Identity, Matrix4x4.Identity));

    static List<Blocker> PlaceBlockers(Solids solids, Matrix4x4[] restMatrices) =>
        solids.Blockers.ConvertAll(b => b with
        {
            A = Vector3.Transform(b.A, restMatrices[b.Bone]),
            B = Vector3.Transform(b.B, restMatrices[b.Bone]),
            C = Vector3.Transform(b.C, restMatrices[b.Bone]),
        });

    protected override void Build(TextLine line)
    {
        if (bones.Count == 0 && CreatesSolids(line))
            Solids.Bone = BoneNumber("");

        switch (line.Word)
        {
            case "scale":
                boneScale = line.Number(1);
                break;
            case "among":
                among = line.Rest(1);
                break;
            case "joint":
                AddJoint(line);
                break;
            case "bone":
                Solids.Bone = BoneNumber(IsMirrored ? OtherSide(line.Rest(1)) : line.Rest(1));
                break;
            case "part":
                if (!parts.Contains(line.Rest(1)))
                    parts.Add(line.Rest(1));

                Solids.Part = (byte)parts.IndexOf(line.Rest(1));
                break;
            case "weld":
                AddWeld(line);
                break;
            case "covers":
                covered.AddRange(line.Rest(1).Split(' '));
                break;
            default:
                if (!BuildSmooth(line))
                    base.Build(line);

                break;
        }
    }

    protected override Surface ReadSurface(TextLine line)
    {
        var name = line.Text(1);
        if (!surfaceNames.Contains(name))
            surfaceNames.Add(name);

        var slot = ModelShape.FirstNamedSlot + surfaceNames.IndexOf(name);
        if (line.Has("accent"))
            slot = ModelShape.AccentSlot;
        else if (line.Has("cloth"))
            slot = ModelShape.ClothSlot;

        return base.ReadSurface(line) with { Slot = (byte)slot };
    }

    void AddJoint(TextLine line)
    {
        if (!Solids.IsClose)
            Solids.MinBevel = FigureBevel;

        // The name starts at the third word and can consist of several.
        var nameEnd = line.FirstNumber(3);
        var name = string.Join(' ', Enumerable.Range(2, nameEnd - 2).Select(line.Text));
        var restMatrix = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(line.Option("turn", Vector3.Zero)))
            * Matrix4x4.CreateTranslation(line.Point(nameEnd) * Unit);

        // The next bone lies at negative x, and the joint bends about z, which points to the left.
        var axes = line.Text(1) == "up"
            ? new Matrix4x4(0, 0, -1, 0, -1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1)
            : new Matrix4x4(0, 0, -1, 0, 1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 0, 1);
        joints[name] = new Joint(restMatrix, axes * Matrix4x4.CreateScale(1 / boneScale));
    }

    byte BoneNumber(string name)
    {
        var index = bones.IndexOf(name);
        if (index < 0)
        {
            index = bones.Count;
            bones.Add(name);
        }

        return (byte)index;
    }

    static string OtherSide(string bone) =>
        bone.Contains(" R ") ? bone.Replace(" R ", " L ") : bone.Replace(" L ", " R ");
}
