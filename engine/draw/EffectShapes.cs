using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Builds the triangles of effects. When the mesh is full, further effects are left out.</summary>
sealed class EffectShapes(int most)
{
    /// <summary>A puff is drawn larger than its size by this factor, since its outer part is barely visible.</summary>
    public const float PuffRim = 1.25f;

    static readonly Color Hot = new(1, 0.96f, 0.85f), Warm = new(1, 0.71f, 0.28f, 0.85f),
        Edge = new(1, 0.48f, 0.12f, 0);

    /// <summary>A sphere of 80 triangles, with three directions each.</summary>
    static readonly Vector3[] Ball = MakeBall();

    Eye eye;

    public MeshCorner[] Corners { get; } = new MeshCorner[most];

    public int Count { get; private set; }

    public void Begin(in Eye from)
    {
        eye = from;
        Count = 0;
    }

    /// <summary>A soft ball. Only the half towards the camera is built.</summary>
    public void Puff(Vector3 at, float radius, Color color, int seed)
    {
        if (!HasRoom(Ball.Length))
            return;

        radius *= PuffRim;
        // Rotate each ball differently, so that a cloud doesn't look like copies of one.
        var turn = Quaternion.CreateFromYawPitchRoll(seed % 628 / 100f, seed / 628 % 628 / 100f, 0);
        var toEye = eye.Position - at;
        for (var i = 0; i < Ball.Length; i += 3)
        {
            var a = Vector3.Transform(Ball[i], turn);
            var b = Vector3.Transform(Ball[i + 1], turn);
            var c = Vector3.Transform(Ball[i + 2], turn);
            if (Vector3.Dot(a + b + c, toEye) < 0)
                continue;

            Add(at + a * radius, a, color, isBall: true);
            Add(at + b * radius, b, color, isBall: true);
            Add(at + c * radius, c, color, isBall: true);
        }
    }

    /// <summary>Covers everything further away than an arm's length.</summary>
    public void Veil(Color color)
    {
        const float distance = 0.6f, reach = 10;
        if (!HasRoom(3))
            return;

        var middle = eye.Position + eye.Forward * distance;
        Add(middle + eye.Up * reach, Vector3.UnitY, color);
        Add(middle - (eye.Up + eye.Right) * reach, Vector3.UnitY, color);
        Add(middle - (eye.Up - eye.Right) * reach, Vector3.UnitY, color);
    }

    public void Chip(Vector3 at, float size, Color color, int seed)
    {
        if (!HasRoom(3))
            return;

        var chance = new Random(seed);
        Vector3 Near() =>
            at + new Vector3(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f,
                chance.NextSingle() - 0.5f) * size * 2;
        for (var i = 0; i < 3; i++)
            Add(Near(), Vector3.UnitY, color);
    }

    /// <summary>A small closed tube. Only the side towards the camera is built.</summary>
    public void Shell(Vector3 at, float length, Color color, int seed, float age)
    {
        const int sides = 6;
        if (!HasRoom(sides * 9))
            return;

        // About two turns per second, each shell about its own axes.
        var turn = Quaternion.CreateFromYawPitchRoll(seed % 628 / 100f + age * 9,
            seed / 628 % 628 / 100f + age * 13, 0);
        var along = Vector3.Transform(Vector3.UnitZ, turn) * (length / 2);
        var toEye = eye.Position - at;
        var end = Vector3.Dot(along, toEye) < 0 ? -along : along;
        var cap = Vector3.Normalize(end);
        Vector3 Rim(int i) =>
            Vector3.Transform(new Vector3(MathF.Cos(i * MathF.Tau / sides), MathF.Sin(i * MathF.Tau / sides), 0), turn);
        for (var i = 0; i < sides; i++)
        {
            var (a, b) = (Rim(i), Rim(i + 1));
            var low = at + a * length * 0.2f;
            var high = at + b * length * 0.2f;
            Triangle(at + end, low + end, high + end, cap);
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

    /// <summary>Six spikes around the muzzle and a cone of light in front of it.</summary>
    public void Flash(Vector3 at, Vector3 way, float size, Color tint, int seed)
    {
        const int spikes = 6;
        if (!HasRoom(60))
            return;

        var chance = new Random(seed);
        var (x, y) = Across(way);
        var roll = chance.NextSingle() * MathF.Tau;
        Vector3 Round(float angle) => x * MathF.Cos(roll + angle) + y * MathF.Sin(roll + angle);
        var hot = Tinted(Hot, tint);
        var warm = Tinted(Warm, tint);
        var edge = Tinted(Edge, tint);
        var root = at + way * size * 0.1f;
        for (var i = 0; i < spikes; i++)
        {
            var angle = i * MathF.Tau / spikes;
            var length = size * (0.75f + 0.5f * chance.NextSingle());
            var tip = root + Round(angle) * length * 0.62f + way * length * 0.3f;
            foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
                Shine(root, hot, root + Round(angle + side) * size * 0.17f + way * size * 0.12f, warm, tip, edge);
        }

        for (var i = 0; i < 4; i++)
        {
            var side = Round(i * MathF.PI / 4) * size * 0.16f;
            Shine(at + side, warm, at - side, warm, at + way * size * 1.5f, edge);
            Shine(at + side * 0.5f, hot, at - side * 0.5f, hot, at + way * size * 0.9f, edge);
        }
    }

    /// <summary>A thin streak that faces the camera, brightest near its front end.</summary>
    public void Streak(Vector3 from, Vector3 to, float width, Color tint)
    {
        if (!HasRoom(12))
            return;

        var side = Vector3.Cross(to - from, eye.Position - (from + to) / 2);
        side = side.LengthSquared() > 1e-9f ? Vector3.Normalize(side) * width : Vector3.Zero;
        var middle = Vector3.Lerp(from, to, 0.85f);
        var (hot, edge) = (Tinted(Hot, tint), Tinted(Edge, tint));
        foreach (var way in (ReadOnlySpan<float>)[-1, 1])
        {
            Shine(from, edge, middle, hot, middle + side * way, edge);
            Shine(middle, hot, to, edge, middle + side * way, edge);
        }
    }

    public void Glow(Vector3 at, float radius, Color color)
    {
        const int sides = 10;
        if (!HasRoom(sides * 3))
            return;

        var rim = color.WithAlpha(0);
        Vector3 Rim(int i) =>
            at + (eye.Right * MathF.Cos(i * MathF.Tau / sides) + eye.Up * MathF.Sin(i * MathF.Tau / sides)) * radius;
        for (var i = 0; i < sides; i++)
            Shine(at, color, Rim(i), rim, Rim(i + 1), rim);
    }

    /// <summary>A hole or a long cut, with a dark core and a pale rim that fades out.</summary>
    public void Mark(Vector3 at, Vector3 normal, float radius, Color tint, int seed, bool isCut)
    {
        const int sides = 12;
        if (!HasRoom(sides * 9))
            return;

        var chance = new Random(seed);
        var (x, y) = Across(normal);
        var (sin, cos) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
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
            rim[i] = (x * across + y * up) * (radius * (0.85f + 0.3f * chance.NextSingle()));
        }

        at += normal * 0.006f;
        var core = Tinted(new Color(0.09f, 0.08f, 0.08f, 0.95f), tint);
        var dark = Tinted(new Color(0.16f, 0.15f, 0.14f, 0.95f), tint);
        // Keep it faint: it is lit as if by the sun, so a stronger rim would glow in the shade.
        var pale = Tinted(new Color(0.66f, 0.63f, 0.58f, 0.4f), tint);
        var gone = pale.WithAlpha(0);
        for (var i = 0; i < sides; i++)
        {
            var (a, b) = (rim[i], rim[(i + 1) % sides]);
            Add(at, normal, core);
            Add(at + a * 0.45f, normal, dark);
            Add(at + b * 0.45f, normal, dark);
            Add(at + a * 0.45f, normal, pale);
            Add(at + a, normal, gone);
            Add(at + b, normal, gone);
            Add(at + a * 0.45f, normal, pale);
            Add(at + b, normal, gone);
            Add(at + b * 0.45f, normal, pale);
        }
    }

    bool HasRoom(int corners) => Count + corners <= Corners.Length;

    static Color Tinted(Color color, Color tint) =>
        new(color.R * tint.R, color.G * tint.G, color.B * tint.B, color.A * tint.A);

    static (Vector3 X, Vector3 Y) Across(Vector3 way)
    {
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(way.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, way));
        return (x, Vector3.Cross(way, x));
    }

    void Shine(Vector3 a, Color colorA, Vector3 b, Color colorB, Vector3 c, Color colorC)
    {
        Add(a, Vector3.UnitY, colorA, shines: true);
        Add(b, Vector3.UnitY, colorB, shines: true);
        Add(c, Vector3.UnitY, colorC, shines: true);
    }

    void Add(Vector3 point, Vector3 normal, Color color, bool shines = false, bool isBall = false)
    {
        static byte ToByte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);
        Corners[Count++] = new MeshCorner
        {
            Point = point,
            NormalX = (sbyte)(normal.X * 127),
            NormalY = (sbyte)(normal.Y * 127),
            NormalZ = (sbyte)(normal.Z * 127),
            Red = ToByte(color.R),
            Green = ToByte(color.G),
            Blue = ToByte(color.B),
            Gloss = ToByte(color.A),
            GrainAndSlot = shines ? byte.MaxValue : (byte)0,
            Bone = isBall ? byte.MaxValue : (byte)0,
        };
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
