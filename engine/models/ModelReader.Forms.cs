using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The commands for smooth, organic shapes. Angles are in degrees around the y axis: 0 is the front, 90 the right.
/// POWER 2 makes the rings ellipses, and higher values make them more rectangular. AROUND (in degrees) and UP are the
/// size of a spot.
/// <code>
/// form NAME POWER  Y WIDTH DEPTH [X Z] | ... [sides=] [step=]   defines a shape by rings; builds nothing yet
/// swell FORM  ANGLE Y  AROUND UP  BY                        a soft bulge or dent, on both sides
/// folds FORM  ANGLE Y  AROUND UP  DEPTH                     wrinkles; only in the detailed version
/// stain FORM COLOR  ANGLE Y  AROUND UP  SHARE               a spot of another colour; only in the detailed version
/// shell FORM                                                builds the surface of the shape
/// band FORM LIFT  LOW HIGH [ribs=]                          a ring on the surface
/// patch FORM LIFT  ANGLE LOW HIGH [LIFT] | ... [ribs=]      a patch on the surface, between these columns
/// wrap FORM LIFT  ANGLE LOW HIGH [LIFT] | ... [ribs=]       the same, mirrored across the front (from 0) or the back
///                                                           (to 180)
/// at ANGLE Y LIFT on=FORM [turn=] ... end                   the commands in between have their z axis pointing away
///                                                           from the surface
/// ball X Y Z  RADIUS [RADIUS_Y RADIUS_Z]
/// tube X Y Z RADIUS | ... [wide=] [sides=]                   a bent tube with round ends
/// </code>
/// </summary>
sealed partial class ModelReader
{
    readonly Dictionary<string, Form> forms = [];

    /// <summary>Returns false if the line has none of these keywords.</summary>
    bool BuildSmooth(TextLine line)
    {
        switch (line.Word)
        {
            case "form":
                forms[line.Text(1)] = new Form(line.Number(2), Array.ConvertAll(line.Groups(3), ToRing))
                {
                    Sides = (int)line.Option("sides", 8),
                    // In units of the file, but the default is 26 mm in every file.
                    Step = line.Option("step", 0.026f / Unit) * Unit,
                };
                break;
            case "swell":
                FormOf(line.Name(1)).Bulges.Add((SpotOf(line, 2), line.Number(6) * Unit));
                break;
            case "folds":
                FormOf(line.Name(1)).Folds.Add((SpotOf(line, 2), line.Number(6) * Unit));
                break;
            case "stain":
                FormOf(line.Name(1)).Stains.Add((SpotOf(line, 3), SurfaceOf(line.Name(2)).Rgb, line.Number(7)));
                break;
            case "shell":
                Solids.Shell(FormOf(line.Name(1)));
                break;
            case "band":
                // Half a ring at the front and the back; mirrored, it is complete.
                var front = new Column(0, line.Number(3) * Unit, line.Number(4) * Unit, line.Number(2) * Unit);
                Solids.Patch(FormOf(line.Name(1)), Mirrored([front, front with { Angle = 180 }]),
                    line.Option("ribs", 0));
                break;
            case "patch" or "wrap":
                var columns = ColumnsOf(line);
                Solids.Patch(FormOf(line.Name(1)), line.Word == "wrap" ? Mirrored(columns) : columns,
                    line.Option("ribs", 0));
                break;
            case "ball":
                var radius = line.Number(4);
                Solids.Ball(line.Point(1) * Unit,
                    new Vector3(radius, line.Number(5, radius), line.Number(6, radius)) * Unit);
                break;
            case "tube":
                Solids.Tube(Array.ConvertAll(line.Groups(1), g => new Vector4(g) * Unit), line.Option("wide", 1),
                    (int)line.Option("sides", 5));
                break;
            default:
                return false;
        }

        return true;
    }

    protected override Matrix4x4 OriginOf(TextLine line)
    {
        if (line.Option("on") is not { } name)
            return base.OriginOf(line);

        var form = FormOf(name);
        var angle = line.Number(1);
        var distance = form.DistanceAt(line.Number(2) * Unit);
        var normal = form.NormalAt(angle, distance);
        return Matrix4x4.CreateWorld(form.PointAt(angle, distance) + normal * (line.Number(3) * Unit),
            -normal, Vector3.UnitY);
    }

    Form FormOf(string name) => forms.GetValueOrDefault(name) ?? throw new FormatException($"unknown form {name}");

    Form.Spot SpotOf(TextLine line, int index) =>
        new(line.Number(index), line.Number(index + 1) * Unit, line.Number(index + 2), line.Number(index + 3) * Unit);

    Column[] ColumnsOf(TextLine line)
    {
        var groups = line.Groups(3);
        if (groups.Length < 2 || groups.Any(g => g.Length < 3)
            || groups.Zip(groups.Skip(1)).Any(pair => pair.Second[0] <= pair.First[0]))
            throw new FormatException("it needs at least two columns with rising angles");

        return Array.ConvertAll(groups,
            g => new Column(g[0], g[1] * Unit, g[2] * Unit, (g.Length > 3 ? g[3] : line.Number(2)) * Unit));
    }

    /// <summary>
    /// Adds the mirror image of columns on the right side. Both halves meet at the front if the first column is there,
    /// otherwise at the back.
    /// </summary>
    static Column[] Mirrored(Column[] half) => half[0].Angle == 0
        ? [.. half.Skip(1).Reverse().Select(c => c with { Angle = -c.Angle }), .. half]
        : [.. half, .. half.SkipLast(1).Reverse().Select(c => c with { Angle = 360 - c.Angle })];
}
