using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Builds solids from a text file, line by line. Maps and models share these commands. Lengths are in metres unless the
/// file says <c>unit mm</c>; every number may be a <see cref="Formula"/>.
/// <code>
/// color NAME RRGGBB [GRAIN] [gloss=] [glow=]                defines a material; for GRAIN see <see cref="Grain"/>
/// paint NAME [shade=] [gloss=] [glow=]                      the material of the next solids
/// box X Y Z  WIDTH HEIGHT DEPTH [BEVEL] [no=SIDE,SIDE]      placed by the centre of its bottom; sides that nobody sees
///                                                           can be left out
/// side DEPTH BEVEL  Z,Y Z,Y ... [x=] [round]                an outline seen from the right, extruded sideways
/// front DEPTH BEVEL  X,Y X,Y ... [z=] [round]               an outline seen from behind, extruded along z
/// top DEPTH BEVEL  X,Z X,Z ... [y=] [round]                 an outline seen from above
/// loft SIDES POWER  Y WIDTH DEPTH [X Z] | ...               a body defined by rings with half their width and depth
/// lathe SIDES STEP  RADIUS,Y ...                            a profile rotated around the y axis
/// rod X Y Z  X Y Z  RADIUS [to=] [sides=] [open]            a round bar; to= is the radius of its other end
/// bar X Y Z  X Y Z  WIDTH DEPTH [BEVEL] [no=SIDE,SIDE]      a square bar
/// sheet X Y Z  WIDTH HEIGHT PITCH DEPTH                     a corrugated sheet that faces the front, placed like a box
/// face up|down|left|right|front|back  X Y Z | X Y Z | ...   a flat polygon facing that way
/// at X Y Z [turn=PITCH,YAW,ROLL] [yaw=] [size=] ... end       moves the solids in between
/// both ... end                                              builds them twice, the second time mirrored
/// mirror ... end                                            builds only the mirrored version
/// repeat COUNT X Y Z ... end                                builds them several times, moved on each time
/// each NAME=1,2,5 NAME=0..3 ... end                         builds them for each value; count(NAME) is their number
/// if FORMULA ... end                                        only if the formula is not 0
/// let NAME=FORMULA                                          defines a value for the following lines
/// shape NAME [NAME=VALUE] ... end                           defines a new command with its own parameters
/// NAME X Y Z [turn=] [yaw=] [size=] [NAME=VALUE]            uses that command; NAME can also be a value that contains
///                                                           the name
/// function NAME FORMULA                                     defines a function of x and z for formulas: NAME(3,-4)
/// detail ... end      rough ... end                        only visible from near, only from far away
/// close ... end       coarse ... end                       only in models for a close look, as in the shop; only in
///                                                           all others
/// use NAME                                                  inserts another file of the folder, or of one above
/// hidden SOLID                                              invisible, but solid
/// </code>
/// Each solid also accepts paint=NAME for itself alone.
/// </summary>
abstract class SolidReader
{
    readonly Dictionary<string, (TextLine Head, TextLine[] Inside)> shapes = [];
    readonly FormulaScope scope = new();

    /// <summary>The origin of the shape that is being built, if any.</summary>
    Vector3? shapeOrigin;

    protected SolidReader(AssetFile file, Solids solids)
    {
        File = file;
        Solids = solids;
    }

    protected AssetFile File { get; }

    protected Solids Solids { get; }

    protected Dictionary<string, Surface> Surfaces { get; } = [];

    /// <summary>Metres per unit of the file.</summary>
    protected float Unit { get; private set; } = 1;

    /// <summary>Whether everything is currently built on the mirrored side.</summary>
    protected bool IsMirrored { get; private set; }

    protected FormulaScope Scope => scope;

    protected void Build() => Build(TextLine.Read(File, scope));

    void Build(ReadOnlySpan<TextLine> lines)
    {
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            var mark = scope.Mark();
            var solidsMark = Solids.Mark();
            try
            {
                if (IsBlock(line))
                {
                    var end = EndOf(lines, i);
                    var inside = lines[(i + 1)..end];
                    i = end;
                    BuildBlock(line, inside);
                }
                else if (shapes.TryGetValue(line.Word, out var shape) || shapes.TryGetValue(line.Name(0), out shape))
                {
                    BuildShape(line, shape.Head, shape.Inside);
                }
                else
                {
                    BuildPainted(line);
                }
            }
            catch (Exception e)
            {
                // Missing numbers cause all kinds of exceptions, since most commands take them from lists.
                TemplateReader.Report(line.FileName, line.LineNumber, $"{line.Word}: {e.Message}");
                // A shape hides all values of the lines around it until it is built.
                scope.Restore(mark);
                Solids.Restore(solidsMark);
            }
        }
    }

    protected static bool IsBlock(TextLine line) => line.Word is "at" or "both" or "mirror" or "repeat" or "each"
        or "if" or "shape" or "detail" or "rough" or "close" or "coarse";

    protected static int EndOf(ReadOnlySpan<TextLine> lines, int start)
    {
        var depth = 0;
        for (var i = start; i < lines.Length; i++)
        {
            if (IsBlock(lines[i]))
                depth++;
            else if (lines[i].Word == "end" && --depth == 0)
                return i;
        }

        throw new FormatException("its end is missing");
    }

    void BuildBlock(TextLine line, ReadOnlySpan<TextLine> inside)
    {
        switch (line.Word)
        {
            case "at":
                Solids.Push(PlacementOf(line));
                Build(inside);
                Solids.Pop();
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
                    Solids.Push(line.Point(2) * Unit * i);
                    Build(inside);
                    Solids.Pop();
                }

                break;
            case "each":
                BuildEach(line, inside);
                break;
            case "if":
                if (Formula.Evaluate(line.Text(1), scope) != 0)
                    Build(inside);

                break;
            case "close" or "coarse":
                if (Solids.IsClose == (line.Word == "close"))
                    Build(inside);

                break;
            case "shape":
                shapes[line.Text(1)] = (line, inside.ToArray());
                break;
            case "detail" or "rough":
                var inNear = Solids.InNear;
                var inFar = Solids.InFar;
                var sharedAnchor = Solids.SharedAnchor;
                Solids.InNear &= line.Word == "detail";
                Solids.InFar &= line.Word == "rough";
                // The near and the far parts of a shape must appear and disappear together.
                Solids.SharedAnchor ??= shapeOrigin;
                Build(inside);
                Solids.InNear = inNear;
                Solids.InFar = inFar;
                Solids.SharedAnchor = sharedAnchor;
                break;
        }
    }

    void BuildMirrored(ReadOnlySpan<TextLine> inside)
    {
        IsMirrored = !IsMirrored;
        Solids.Push(Matrix4x4.CreateScale(-1, 1, 1));
        Build(inside);
        Solids.Pop();
        IsMirrored = !IsMirrored;
    }

    Matrix4x4 PlacementOf(TextLine line) =>
        Matrix4x4.CreateScale(line.Option("size", 1))
        * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(line.Turn()))
        * OriginOf(line);

    protected virtual Matrix4x4 OriginOf(TextLine line) => Matrix4x4.CreateTranslation(line.Point(1) * Unit);

    void BuildEach(TextLine line, ReadOnlySpan<TextLine> inside)
    {
        var lists = line.Options().Select(o => (o.Name, Values: ValuesOf(o.Value))).ToArray();
        // A range sets the number of repetitions. Lists beside it are repeated or cut to that length.
        var range = line.Options().ToList().FindIndex(o => o.Value.Contains("..", StringComparison.Ordinal));
        var repetitions = range >= 0 ? lists[range].Values.Count : lists.Max(l => l.Values.Count);
        if (lists.Any(l => l.Values.Count == 0))
            repetitions = 0;

        for (var i = 0; i < repetitions; i++)
        {
            var mark = scope.Mark();
            foreach (var (name, values) in lists)
                SetValue(name, values[i % values.Count]);

            Build(inside);
            scope.Restore(mark);
        }
    }

    List<string> ValuesOf(string text)
    {
        var dots = text.IndexOf("..", StringComparison.Ordinal);
        if (dots <= 0)
            return TextLine.Split(scope.TextOf(text));

        var from = (int)Formula.Evaluate(text.AsSpan(0, dots), scope);
        var to = (int)Formula.Evaluate(text.AsSpan(dots + 2), scope);
        return Enumerable.Range(from, Math.Max(0, to - from + 1)).Select(i => i.ToString()).ToList();
    }

    void SetValue(string name, string value) => scope.Set(name, ValueOf(value));

    /// <summary>Names and lists of names stay texts, unless they stand for a number.</summary>
    (float Number, string? Text) ValueOf(string value)
    {
        var isName = value.Length > 0 && !char.IsAsciiDigit(value[0])
            && value.All(c => char.IsAsciiLetterOrDigit(c) || c is '_' or ',');
        if (isName && !scope.TryNumber(value, out _))
            return (0, scope.TextOf(value));

        return (Formula.Evaluate(value, scope), null);
    }

    /// <summary>Whether an option says where a shape is placed. All others are values for its lines.</summary>
    static bool IsPlacement(string option) => option is "turn" or "yaw" or "size";

    /// <summary>Runs the lines of a command that the file has defined, with the values of this use.</summary>
    void BuildShape(TextLine use, TextLine head, TextLine[] inside)
    {
        var options = use.Options().ToArray();
        foreach (var (name, _) in options)
        {
            if (!IsPlacement(name) && !head.Options().Any(o => o.Name == name))
                throw new FormatException($"has no value {name}");
        }

        var placement = PlacementOf(use);
        var mark = scope.Mark();
        // The values are evaluated in the scope of the caller, so compute them before that scope is hidden.
        var values = options.Where(o => !IsPlacement(o.Name))
            .Select(o => (o.Name, Value: ValueOf(o.Value)))
            .ToArray();
        foreach (var (name, value) in values)
            scope.Set(name, value);

        scope.HideBefore(mark);
        foreach (var (name, value) in head.Options())
        {
            if (!options.Any(o => o.Name == name))
                SetValue(name, value);
        }

        var state = Solids.State;
        // A parameter named "paint" is also the material with which the shape starts.
        var paint = scope.TextOf("paint");
        if (Surfaces.ContainsKey(paint))
            Paint(paint);

        var outerOrigin = shapeOrigin;
        Solids.Push(placement);
        shapeOrigin = Solids.Placement.Translation;
        Build(inside);
        shapeOrigin = outerOrigin;
        Solids.Pop();
        Solids.State = state;
        scope.Restore(mark);
    }

    /// <summary>Builds one solid, in its own paint if the line names one.</summary>
    void BuildPainted(TextLine line)
    {
        if (line.Word == "hidden")
        {
            // Solids that are not drawn are only built for collisions.
            if (!Solids.IsDrawn)
                BuildPainted(line.From(1));

            return;
        }

        if (line.Option("paint") is not { } paint)
        {
            Build(line);
            return;
        }

        var state = Solids.State;
        Paint(paint);
        Build(line);
        Solids.State = state;
    }

    protected virtual void Build(TextLine line)
    {
        switch (line.Word)
        {
            case "unit":
                Unit = line.Text(1) switch
                {
                    "mm" => 0.001f,
                    "cm" => 0.01f,
                    "m" => 1,
                    var other => throw new FormatException(other + " is not a unit"),
                };
                break;
            case "let":
                foreach (var (name, value) in line.Options())
                    SetValue(name, value);

                break;
            case "function":
                scope.Functions[line.Text(1)] = line.Text(2);
                break;
            case "use":
                Build(TextLine.Read(FindFile(File, line.Rest(1))
                    ?? throw new FormatException("missing file " + line.Rest(1)), scope));
                break;
            case "color":
                Surfaces[line.Text(1)] = ReadSurface(line);
                break;
            case "paint":
                Paint(line.Name(1));
                var surface = Solids.Surface;
                var shade = line.Option("shade", 1);
                Solids.Surface = surface with
                {
                    Color = new Color(surface.Color.R * shade, surface.Color.G * shade, surface.Color.B * shade),
                    Gloss = line.Option("gloss", surface.Gloss),
                    Glow = line.Option("glow", surface.Glow),
                };
                break;
            case "box":
                Solids.Box(line.Point(1) * Unit, line.Point(4) * Unit, line.Number(7, 0) * Unit, SidesOf(line));
                break;
            case "side":
                // Seen from the right, z goes to the right. The depth leads away from the viewer, so x is negated.
                Extrude(line, new Matrix4x4(0, 0, 1, 0, 0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 0, 1), -line.Option("x", 0));
                break;
            case "front":
                // Seen from behind, x goes to the right and the depth leads away from the viewer, as in the outline.
                Extrude(line, Matrix4x4.Identity, line.Option("z", 0));
                break;
            case "top":
                // Seen from above, z goes up. The depth leads away from the viewer, so y is negated.
                Extrude(line, new Matrix4x4(1, 0, 0, 0, 0, 0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1), -line.Option("y", 0));
                break;
            case "loft":
                Solids.Loft((int)line.Number(1), line.Number(2), Array.ConvertAll(line.Groups(3), ToRing));
                break;
            case "lathe":
                Solids.Lathe((int)line.Number(1), line.Number(2) * Unit, line.Pairs(Unit));
                break;
            case "rod":
                var radius = line.Number(7) * Unit;
                var endRadius = line.Option("to", radius / Unit) * Unit;
                Solids.Rod(line.Point(1) * Unit, line.Point(4) * Unit, radius, (int)line.Option("sides", 8),
                    !line.Has("open"), endRadius);
                break;
            case "bar":
                Solids.Bar(line.Point(1) * Unit, line.Point(4) * Unit, line.Number(7) * Unit, line.Number(8) * Unit,
                    line.Number(9, 0) * Unit, SidesOf(line));
                break;
            case "sheet":
                Solids.Sheet(line.Point(1) * Unit, line.Number(4) * Unit, line.Number(5) * Unit,
                    line.Number(6) * Unit, line.Number(7) * Unit);
                break;
            case "face":
                Solids.Face(DirectionOf(line.Text(1)),
                    Array.ConvertAll(line.Groups(2), g => new Vector3(g[0], g[1], g[2]) * Unit));
                break;
            default:
                throw new FormatException("unknown command");
        }
    }

    protected virtual void Paint(string name) => Solids.Surface = SurfaceOf(name);

    protected Surface SurfaceOf(string name) =>
        Surfaces.TryGetValue(name, out var surface) ? surface : throw new FormatException($"unknown colour {name}");

    protected virtual Surface ReadSurface(TextLine line)
    {
        var grain = Grain.Plain;
        // The name of the colour can be the same word as a grain, so only look behind it.
        var words = line.From(2);
        foreach (var kind in Enum.GetValues<Grain>())
        {
            if (words.Has(kind.ToString().ToLowerInvariant()))
                grain = kind;
        }

        return new Surface(line.Color(2), grain, line.Option("gloss", 0), line.Option("glow", 0));
    }

    /// <summary>
    /// Finds a file of the same kind, or a file of shared lines, by its path from the folder of the first file or
    /// from a parent folder.
    /// </summary>
    protected static AssetFile? FindFile(AssetFile file, string name)
    {
        AssetFile? Find(string path) => file.Source.Find(path, file.Extension) ?? file.Source.Find(path, ".lines");
        for (var end = file.Path.LastIndexOf('/'); end > 0; end = file.Path.LastIndexOf('/', end - 1))
        {
            if (Find(file.Path[..(end + 1)] + name) is { } found)
                return found;
        }

        return Find(name);
    }

    static Sides SidesOf(TextLine line) =>
        line.Option("no") is { } names ? Enum.Parse<Sides>(names, ignoreCase: true) : Sides.None;

    static Vector3 DirectionOf(string name) => name switch
    {
        "up" => Vector3.UnitY,
        "down" => -Vector3.UnitY,
        "left" => -Vector3.UnitX,
        "right" => Vector3.UnitX,
        "front" => Vector3.UnitZ,
        "back" => -Vector3.UnitZ,
        _ => throw new FormatException(name + " is not a direction"),
    };

    /// <summary>
    /// Extrudes an outline that the file gives in two coordinates. The matrix turns it to the side from which it is
    /// seen, and <paramref name="middle"/> is the centre of its depth.
    /// </summary>
    void Extrude(TextLine line, Matrix4x4 view, float middle)
    {
        Solids.Push(view);
        Solids.Prism(line.Pairs(Unit), middle * Unit, line.Number(1) * Unit, line.Number(2) * Unit,
            smoothBelow: line.Has("round") ? 50 : 0);
        Solids.Pop();
    }

    /// <summary>Reads the values Y WIDTH DEPTH [X Z].</summary>
    protected Ring ToRing(float[] values)
    {
        float Value(int index) => index < values.Length ? values[index] * Unit : 0;
        return new Ring(Value(0), Value(1), Value(2), Value(3), Value(4));
    }
}
