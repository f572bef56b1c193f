using System.Numerics;
using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>
/// Builds the triangles of effects. There is no limit, because players could see through smoke that was left out.
/// </summary>
sealed class EffectShapes
{
    /// <summary>A puff is drawn larger than its size by this factor, since its outer part is barely visible.</summary>
    public const float PuffRim = 1.25f;

    /// <summary>The colours of a muzzle flash from its centre to its edge, where it is transparent.</summary>
    static readonly Color Hot = new(1, 0.96f, 0.85f), Warm = new(1, 0.71f, 0.28f, 0.85f),
        Edge = new(1, 0.48f, 0.12f, 0);

    /// <summary>A sphere of 80 triangles, with three directions each.</summary>
    static readonly Vector3[] Ball = MakeBall();

    /// <summary>Starts with room for most scenes, and grows when there is more to see.</summary>
    readonly List<MeshCorner> corners = new(24000);
    Eye eye;

    public ReadOnlySpan<MeshCorner> Corners => CollectionsMarshal.AsSpan(corners);

    /// <summary>How many corners it has room for before it grows.</summary>
    public int Capacity => corners.Capacity;

    public void Begin(in Eye from)
    {
        eye = from;
        corners.Clear();
    }

    /// <summary>A soft ball. Only the half towards the camera is built.</summary>
    public void Puff(Vector3 centre, float radius, Color color, int seed)
    {
        radius *= PuffRim;
        // Rotate each ball differently, so that a cloud doesn't look like copies of one.
        var (yaw, pitch) = AnglesOf(seed);
        var rotation = Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
        var toEye = eye.Position - centre;
        for (var i = 0; i < Ball.Length; i += 3)
        {
            var a = Vector3.Transform(Ball[i], rotation);
            var b = Vector3.Transform(Ball[i + 1], rotation);
            var c = Vector3.Transform(Ball[i + 2], rotation);
            if (Vector3.Dot(a + b + c, toEye) < 0)
                continue;

            Add(centre + a * radius, a, color, isBall: true);
            Add(centre + b * radius, b, color, isBall: true);
            Add(centre + c * radius, c, color, isBall: true);
        }
    }

    /// <summary>Covers everything further away than an arm's length.</summary>
    public void CoverView(Color color)
    {
        const float distance = 0.6f, reach = 10;
        var middle = eye.Position + eye.Forward * distance;
        Add(middle + eye.Up * reach, Vector3.UnitY, color);
        Add(middle - (eye.Up + eye.Right) * reach, Vector3.UnitY, color);
        Add(middle - (eye.Up - eye.Right) * reach, Vector3.UnitY, color);
    }

    /// <summary>A splinter: one triangle of random shape.</summary>
    public void Chip(Vector3 centre, float size, Color color, int seed)
    {
        var random = new Random(seed);
        Vector3 RandomCorner()
        {
            var offset = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(0.5f);
            return centre + offset * size * 2;
        }

        for (var i = 0; i < 3; i++)
            Add(RandomCorner(), Vector3.UnitY, color);
    }

    /// <summary>A small closed tube. Only the side towards the camera is built.</summary>
    public void Shell(Vector3 centre, float length, Color color, int seed, float age)
    {
        const int sides = 6;
        // About two turns per second, each shell about its own axes.
        var (yaw, pitch) = AnglesOf(seed);
        var rotation = Quaternion.CreateFromYawPitchRoll(yaw + age * 9, pitch + age * 13, 0);
        var along = Vector3.Transform(Vector3.UnitZ, rotation) * (length / 2);
        var toEye = eye.Position - centre;
        var end = Vector3.Dot(along, toEye) < 0 ? -along : along;
        var cap = Vector3.Normalize(end);
        Vector3 Rim(int i)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            return Vector3.Transform(new Vector3(cos, sin, 0), rotation);
        }

        for (var i = 0; i < sides; i++)
        {
            var a = Rim(i);
            var b = Rim(i + 1);
            var low = centre + a * length * 0.2f;
            var high = centre + b * length * 0.2f;
            Triangle(centre + end, low + end, high + end, cap);
            if (Vector3.Dot(a + b, toEye) <= 0)
                continue;

            Triangle(low - along, low + along, high + along, Vector3.Normalize(a + b));
            Triangle(low - along, high + along, high - along, Vector3.Normalize(a + b));
        }

        void Triangle(Vector3 first, Vector3 second, Vector3 third, Vector3 normal)
        {
            Add(first, normal, color);
            Add(second, normal, color);
            Add(third, normal, color);
        }
    }

    /// <summary>Two random-looking angles in radians that always stay the same for a seed.</summary>
    static (float Yaw, float Pitch) AnglesOf(int seed) => (seed % 628 / 100f, seed / 628 % 628 / 100f);

    /// <summary>Six spikes around the muzzle and a cone of light in front of it.</summary>
    public void Flash(Vector3 centre, Vector3 direction, float size, Color tint, int seed)
    {
        const int spikes = 6;
        var random = new Random(seed);
        var (x, y) = Perpendicular(direction);
        var roll = random.NextSingle() * MathF.Tau;
        Vector3 Round(float angle) => x * MathF.Cos(roll + angle) + y * MathF.Sin(roll + angle);
        var hot = Tinted(Hot, tint);
        var warm = Tinted(Warm, tint);
        var edge = Tinted(Edge, tint);
        var root = centre + direction * size * 0.1f;
        for (var i = 0; i < spikes; i++)
        {
            var angle = i * MathF.Tau / spikes;
            var length = size * (0.75f + 0.5f * random.NextSingle());
            var tip = root + Round(angle) * length * 0.62f + direction * length * 0.3f;
            foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            {
                var foot = root + Round(angle + side) * size * 0.17f + direction * size * 0.12f;
                AddGlowing(root, hot, foot, warm, tip, edge);
            }
        }

        for (var i = 0; i < 4; i++)
        {
            var side = Round(i * MathF.PI / 4) * size * 0.16f;
            AddGlowing(centre + side, warm, centre - side, warm, centre + direction * size * 1.5f, edge);
            AddGlowing(centre + side * 0.5f, hot, centre - side * 0.5f, hot, centre + direction * size * 0.9f, edge);
        }
    }

    /// <summary>A thin streak that faces the camera, brightest near its front end.</summary>
    public void Streak(Vector3 from, Vector3 to, float width, Color tint)
    {
        var side = Vector3.Cross(to - from, eye.Position - (from + to) / 2);
        side = side.LengthSquared() > 1e-9f ? Vector3.Normalize(side) * width : Vector3.Zero;
        var middle = Vector3.Lerp(from, to, 0.85f);
        var hot = Tinted(Hot, tint);
        var edge = Tinted(Edge, tint);
        foreach (var direction in (ReadOnlySpan<float>)[-1, 1])
        {
            AddGlowing(from, edge, middle, hot, middle + side * direction, edge);
            AddGlowing(middle, hot, to, edge, middle + side * direction, edge);
        }
    }

    /// <summary>A disc that faces the camera and fades out towards its rim.</summary>
    public void Glow(Vector3 centre, float radius, Color color)
    {
        const int sides = 10;
        var rim = color.WithAlpha(0);
        Vector3 Rim(int i)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            return centre + (eye.Right * cos + eye.Up * sin) * radius;
        }

        for (var i = 0; i < sides; i++)
            AddGlowing(centre, color, Rim(i), rim, Rim(i + 1), rim);
    }

    /// <summary>A hole or a long cut, with a dark core and a pale rim that fades out.</summary>
    public void Mark(Vector3 centre, Vector3 normal, float radius, Color tint, int seed, bool isCut)
    {
        const int sides = 12;
        var random = new Random(seed);
        var (x, y) = Perpendicular(normal);
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        (x, y) = (x * cos + y * sin, y * cos - x * sin);
        if (isCut)
        {
            x = x * 1.6f;
            y = y * 0.16f;
        }

        var rim = new Vector3[sides];
        for (var i = 0; i < sides; i++)
        {
            var (up, across) = MathF.SinCos(i * MathF.Tau / sides);
            rim[i] = (x * across + y * up) * (radius * (0.85f + 0.3f * random.NextSingle()));
        }

        // Slightly above the surface, so that it stays visible.
        centre += normal * 0.006f;
        var core = Tinted(new Color(0.09f, 0.08f, 0.08f, 0.95f), tint);
        var dark = Tinted(new Color(0.16f, 0.15f, 0.14f, 0.95f), tint);
        // Keep it faint: it is lit as if by the sun, so a stronger rim would glow in the shade.
        var pale = Tinted(new Color(0.66f, 0.63f, 0.58f, 0.4f), tint);
        var transparent = pale.WithAlpha(0);
        for (var i = 0; i < sides; i++)
        {
            var a = rim[i];
            var b = rim[(i + 1) % sides];
            Add(centre, normal, core);
            Add(centre + a * 0.45f, normal, dark);
            Add(centre + b * 0.45f, normal, dark);
            Add(centre + a * 0.45f, normal, pale);
            Add(centre + a, normal, transparent);
            Add(centre + b, normal, transparent);
            Add(centre + a * 0.45f, normal, pale);
            Add(centre + b, normal, transparent);
            Add(centre + b * 0.45f, normal, pale);
        }
    }

    static Color Tinted(Color color, Color tint) =>
        new(color.R * tint.R, color.G * tint.G, color.B * tint.B, color.A * tint.A);

    /// <summary>Two directions at right angles to each other and to the given one.</summary>
    static (Vector3 X, Vector3 Y) Perpendicular(Vector3 direction)
    {
        var helper = MathF.Abs(direction.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        var x = Vector3.Normalize(Vector3.Cross(helper, direction));
        return (x, Vector3.Cross(direction, x));
    }

    void AddGlowing(Vector3 a, Color colorA, Vector3 b, Color colorB, Vector3 c, Color colorC)
    {
        Add(a, Vector3.UnitY, colorA, isGlowing: true);
        Add(b, Vector3.UnitY, colorB, isGlowing: true);
        Add(c, Vector3.UnitY, colorC, isGlowing: true);
    }

    void Add(Vector3 point, Vector3 normal, Color color, bool isGlowing = false, bool isBall = false)
    {
        // The shader of the effects finds the opacity in Gloss, and the two switches in GrainAndSlot and Bone.
        static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255);
        corners.Add(new MeshCorner
        {
            Point = point,
            NormalX = (sbyte)(normal.X * 127),
            NormalY = (sbyte)(normal.Y * 127),
            NormalZ = (sbyte)(normal.Z * 127),
            Red = ToByte(color.R),
            Green = ToByte(color.G),
            Blue = ToByte(color.B),
            Gloss = ToByte(color.A),
            GrainAndSlot = isGlowing ? byte.MaxValue : (byte)0,
            Bone = isBall ? byte.MaxValue : (byte)0,
        });
    }

    /// <summary>An icosahedron whose triangles are each split into four.</summary>
    static Vector3[] MakeBall()
    {
        var t = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] points =
        [
            new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1),
        ];
        ReadOnlySpan<byte> faces =
        [
            0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
            3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
        ];
        var ball = new List<Vector3>();
        for (var i = 0; i < faces.Length; i += 3)
        {
            var a = Vector3.Normalize(points[faces[i]]);
            var b = Vector3.Normalize(points[faces[i + 1]]);
            var c = Vector3.Normalize(points[faces[i + 2]]);
            var ab = Vector3.Normalize(a + b);
            var bc = Vector3.Normalize(b + c);
            var ca = Vector3.Normalize(c + a);
            ball.AddRange([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
        }

        return ball.ToArray();
    }
}
