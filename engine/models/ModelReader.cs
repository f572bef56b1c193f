using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Builds the solids of a model file, line by line. Lengths are metres unless the file says <c>unit mm</c>.
/// <code>
/// color NAME RRGGBB [metal|wood|concrete|soil] [gloss=] [glow=] [cloth|accent]   a surface; cloth and accent take their wearer's colours
/// paint NAME                                                what the next solids are painted with
/// joint up|down NAME  X Y Z [turn=]                         where a bone rests in a figure, and which way it runs from there
/// scale SIZE                                                metres that a unit in the space of the bones measures
/// among NAME                                                another model of the folder that throws its shade on this one
/// bone NAME                                                 what the next solids hang on
/// box X Y Z  WIDTH HEIGHT DEPTH [BEVEL]                     from the middle of its bottom
/// side DEPTH BEVEL  Z,Y Z,Y ... [x=] [round]                an outline seen from the right, extruded across
/// front DEPTH BEVEL  X,Y X,Y ... [z=] [round]               an outline seen from the front
/// top DEPTH BEVEL  X,Z X,Z ... [y=] [round]                 an outline seen from above
/// loft SIDES POWER  Y WIDTH DEPTH [X Z] | ...               rings with half their width and depth
/// lathe SIDES STEP  RADIUS,Y ...                            a profile turned round the y axis
/// rod X Y Z  X Y Z  RADIUS [to=] [sides=] [open]            a round bar
/// bar X Y Z  X Y Z  WIDTH DEPTH [BEVEL]                     a square bar
/// at X Y Z [turn=PITCH,YAW,ROLL] [size=] ... end            moves what stands between
/// both ... end                                              builds it a second time, mirrored to the other side
/// mirror ... end                                            builds it on the other side only
/// repeat COUNT X Y Z ... end                                builds it several times, each further on
/// detail ... end                                            leaves it out from afar
/// use NAME                                                  the lines of another file of the folder
/// </code>
/// </summary>
sealed class ModelReader
{
    readonly AssetFile file;
    readonly List<string> surfaceNames = [];
    readonly Dictionary<string, Surface> surfaces = [];
    readonly Dictionary<string, Joint> joints = [];
    readonly List<string> bones = [];
    readonly Solids solids = new() { HasCharts = false, Variation = 0.02f, SmallestBevel = 0.001f };
    float unit = 1;
    float boneScale = 1;
    bool isMirrored;
    string? among;

    /// <summary>Where a bone rests, in the space of the figure, and from the file's space to that of the bone.</summary>
    readonly record struct Joint(Matrix4x4 Rest, Matrix4x4 ToBone);

    ModelReader(AssetFile file)
    {
        this.file = file;
        Build(TextLine.Read(file));
    }

    public static ModelShape Read(AssetFile file)
    {
        var reader = new ModelReader(file);
        if (reader.bones.Count == 0)
            reader.bones.Add("");

        var rests = reader.Rests();
        var blockers = PlaceBlockers(reader.solids, rests);
        var reach = reader.joints.Count > 0 ? 0.6f : 0.12f;
        if (reader.among is { } other && Neighbour(file, other) is { } neighbour)
        {
            var others = new ModelReader(neighbour);
            others.solids.Blockers.RemoveAll(b => reader.bones.Contains(others.bones[b.Bone]));
            blockers.AddRange(PlaceBlockers(others.solids, others.Rests()));
        }

        Shade.Apply(reader.solids.Corners, rests, blockers, reach);
        return new ModelShape(reader.solids, reader.bones.ToArray(), reader.bones.ConvertAll(b => reader.JointOf(b).ToBone).ToArray(),
            reader.surfaceNames.ToArray());
    }

    /// <summary>The bone names alone, in the order of the shape's bones, without building anything.</summary>
    public static string[] BonesOf(AssetFile file)
    {
        var names = new List<string>();
        CollectBones(file, TextLine.Read(file), false, names);
        return names.ToArray();
    }

    static void CollectBones(AssetFile file, ReadOnlySpan<TextLine> lines, bool isMirrored, List<string> names)
    {
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            if (IsBlock(line))
            {
                var end = EndOf(lines, i);
                var inside = lines[(i + 1)..end];
                if (line.Word != "mirror")
                    CollectBones(file, inside, isMirrored, names);

                if (line.Word is "mirror" or "both")
                    CollectBones(file, inside, !isMirrored, names);

                i = end;
            }
            else if (line.Word == "use" && Neighbour(file, line.Rest(1)) is { } other)
            {
                CollectBones(other, TextLine.Read(other), isMirrored, names);
            }
            else if (line.Word == "bone")
            {
                var name = isMirrored ? OtherSide(line.Rest(1)) : line.Rest(1);
                if (!names.Contains(name))
                    names.Add(name);
            }
        }
    }

    Matrix4x4[] Rests() => bones.ConvertAll(b => JointOf(b).Rest).ToArray();

    Joint JointOf(string bone) => joints.GetValueOrDefault(bone, new Joint(Matrix4x4.Identity, Matrix4x4.Identity));

    static AssetFile? Neighbour(AssetFile file, string name)
    {
        var folder = file.Path[..(file.Path.LastIndexOf('/') + 1)];
        return file.Source.Find(folder + name, ".model");
    }

    static List<Blocker> PlaceBlockers(Solids solids, Matrix4x4[] rests) => solids.Blockers.ConvertAll(b => b with
    {
        A = Vector3.Transform(b.A, rests[b.Bone]),
        B = Vector3.Transform(b.B, rests[b.Bone]),
        C = Vector3.Transform(b.C, rests[b.Bone]),
    });

    void Build(ReadOnlySpan<TextLine> lines)
    {
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            try
            {
                if (IsBlock(line))
                {
                    var end = EndOf(lines, i);
                    BuildBlock(line, lines[(i + 1)..end]);
                    i = end;
                }
                else
                {
                    Build(line);
                }
            }
            catch (Exception e) when (e is FormatException or KeyNotFoundException)
            {
                TemplateReader.Report(file.FullName, line.LineNumber, $"{line.Word}: {e.Message}");
            }
        }
    }

    static bool IsBlock(TextLine line) => line.Word is "at" or "both" or "mirror" or "repeat" or "detail";

    static int EndOf(ReadOnlySpan<TextLine> lines, int start)
    {
        var depth = 0;
        for (var i = start; i < lines.Length; i++)
        {
            if (IsBlock(lines[i]))
                depth++;
            else if (lines[i].Word == "end" && --depth == 0)
                return i;
        }

        throw new FormatException("there is no end to it");
    }

    void BuildBlock(TextLine line, ReadOnlySpan<TextLine> inside)
    {
        switch (line.Word)
        {
            case "at":
                solids.Push(Matrix4x4.CreateScale(line.Option("size", 1))
                    * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(line.Option("turn", Vector3.Zero)))
                    * Matrix4x4.CreateTranslation(line.Point(1) * unit));
                Build(inside);
                solids.Pop();
                break;
            case "both":
                Build(inside);
                BuildMirrored(inside);
                break;
            case "mirror":
                BuildMirrored(inside);
                break;
            case "repeat":
                for (var i = 0; i < (int)line.Number(1); i++)
                {
                    solids.Push(line.Point(2) * unit * i);
                    Build(inside);
                    solids.Pop();
                }

                break;
            default:
                var wasInFar = solids.InFar;
                solids.InFar = false;
                Build(inside);
                solids.InFar = wasInFar;
                break;
        }
    }

    void BuildMirrored(ReadOnlySpan<TextLine> inside)
    {
        isMirrored = !isMirrored;
        solids.Push(Matrix4x4.CreateScale(-1, 1, 1));
        Build(inside);
        solids.Pop();
        isMirrored = !isMirrored;
    }

    void Build(TextLine line)
    {
        switch (line.Word)
        {
            case "unit":
                unit = line.Text(1) switch { "mm" => 0.001f, "cm" => 0.01f, "m" => 1, var other => throw new FormatException(other + " is no unit") };
                break;
            case "scale":
                boneScale = line.Number(1);
                break;
            case "among":
                among = line.Rest(1);
                break;
            case "color":
                AddSurface(line);
                break;
            case "paint":
                solids.Surface = surfaces.TryGetValue(line.Text(1), out var surface) ? surface : throw new FormatException($"there is no colour {line.Text(1)}");
                break;
            case "joint":
                AddJoint(line);
                break;
            case "bone":
                solids.Bone = BoneNumber(isMirrored ? OtherSide(line.Rest(1)) : line.Rest(1));
                break;
            case "use":
                Build(TextLine.Read(Neighbour(file, line.Rest(1)) ?? throw new FormatException("there is no model " + line.Rest(1))));
                break;
            case "box":
                solids.Box(line.Point(1) * unit, line.Point(4) * unit, line.Number(7, 0) * unit);
                break;
            case "side":
                Extrude(line, new Matrix4x4(0, 0, 1, 0, 0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 0, 1), -line.Option("x", 0));
                break;
            case "front":
                Extrude(line, Matrix4x4.Identity, line.Option("z", 0));
                break;
            case "top":
                Extrude(line, new Matrix4x4(1, 0, 0, 0, 0, 0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1), -line.Option("y", 0));
                break;
            case "loft":
                solids.Loft((int)line.Number(1), line.Number(2), Array.ConvertAll(line.Groups(3), ToRing));
                break;
            case "lathe":
                solids.Lathe((int)line.Number(1), line.Number(2) * unit, line.Pairs(unit));
                break;
            case "rod":
                var radius = line.Number(7) * unit;
                solids.Rod(line.Point(1) * unit, line.Point(4) * unit, radius, (int)line.Option("sides", 8), !line.Has("open"), line.Option("to", radius / unit) * unit);
                break;
            case "bar":
                solids.Bar(line.Point(1) * unit, line.Point(4) * unit, line.Number(7) * unit, line.Number(8) * unit, line.Number(9, 0) * unit);
                break;
            default:
                throw new FormatException("no such word");
        }
    }

    void AddSurface(TextLine line)
    {
        var grain = Grain.Plain;
        foreach (var kind in Enum.GetValues<Grain>())
        {
            if (line.Has(kind.ToString().ToLowerInvariant()))
                grain = kind;
        }

        var name = line.Text(1);
        if (!surfaceNames.Contains(name))
            surfaceNames.Add(name);

        var slot = line.Has("accent") ? ModelShape.AccentSlot
            : line.Has("cloth") ? ModelShape.ClothSlot
            : ModelShape.FirstNamedSlot + surfaceNames.IndexOf(name);
        surfaces[name] = new Surface(line.Color(2), grain, line.Option("gloss", 0), line.Option("glow", 0), (byte)slot);
    }

    void AddJoint(TextLine line)
    {
        var last = 3;
        while (line.Number(last, float.NaN) is float.NaN)
            last++;

        var name = string.Join(' ', Enumerable.Range(2, last - 2).Select(line.Text));
        var rest = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(line.Option("turn", Vector3.Zero))) * Matrix4x4.CreateTranslation(line.Point(last) * unit);

        // The next bone lies at negative x and the joint bends about z, which points to the left.
        var axes = line.Text(1) == "up"
            ? new Matrix4x4(0, 0, -1, 0, -1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1)
            : new Matrix4x4(0, 0, -1, 0, 1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 0, 1);
        joints[name] = new Joint(rest, axes * Matrix4x4.CreateScale(1 / boneScale));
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

    void Extrude(TextLine line, Matrix4x4 view, float middle)
    {
        solids.Push(view);
        solids.Prism(line.Pairs(unit), middle * unit, line.Number(1) * unit, line.Number(2) * unit, smoothBelow: line.Has("round") ? 50 : 0);
        solids.Pop();
    }

    Ring ToRing(float[] values)
    {
        float Value(int index) => index < values.Length ? values[index] * unit : 0;
        return new Ring(Value(0), Value(1), Value(2), Value(3), Value(4));
    }
}
