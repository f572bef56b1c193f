using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Draws all particles, and the glow of lamps in the dark, as one mesh that is rebuilt for each picture.
/// </summary>
sealed unsafe class EffectPainter
{
    /// <summary>Marks on surfaces are too small to be seen beyond this distance, in metres.</summary>
    const float MaxMarkDistance = 30;

    /// <summary>Behind haze of this opacity no particles are drawn.</summary>
    const float OpaqueHaze = 0.96f;

    /// <summary>The size of the glow around a lamp, in metres.</summary>
    const float LampGlowRadius = 0.8f;
    static readonly Color LampGlowColor = new(1, 0.75f, 0.44f, 0.35f);

    public static readonly List<Particles> Active = [];

    readonly ShaderProgram program = new("Effect", "Effect");
    readonly EffectShapes shapes = new();

    /// <summary>Everything to draw, the most distant first. The glow of a lamp has no emitter.</summary>
    readonly List<(float Distance, Particles? Emitter, Particle Particle, Vector3 Position)> drawOrder = [];
    uint vertexArray, buffer;

    /// <summary>How many corners the buffer has room for.</summary>
    int bufferCapacity;

    /// <summary>
    /// Covers the view while the camera is inside puffs, with their combined opacity and the colour of the last one.
    /// Drawing each of them over the whole picture would be slow.
    /// </summary>
    Color haze;

    /// <summary>Updates all particles. Runs once per frame, however many cameras there are.</summary>
    public static void Update()
    {
        foreach (var emitter in Active)
            emitter.Update();
    }

    public void Draw(in Eye eye, int mask, SceneLight light, MapPicture? map, bool isOverlay)
    {
        Collect(eye, mask, map);
        if (haze.A >= OpaqueHaze)
        {
            drawOrder.Clear();
            haze = haze.WithAlpha(1);
        }

        if (drawOrder.Count > 0 || haze.A > 0)
            DrawAll(eye, light, isOverlay ? eye.InFront : eye.ViewProjection);
    }

    void DrawAll(in Eye eye, SceneLight light, in Matrix4x4 projection)
    {
        // Draw distant ones first, because they are mixed with what is behind them.
        drawOrder.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
        shapes.Begin(eye);
        foreach (var (distance, emitter, particle, position) in drawOrder)
        {
            if (emitter is null)
                shapes.Glow(position, LampGlowRadius, LampGlowColor);
            else
                Add(emitter, particle, position, distance);
        }

        if (haze.A > 0)
            shapes.CoverView(haze);

        Upload();
        Rlgl.DisableBackfaceCulling();
        Blending.BeginPremultiplied();
        Rlgl.DisableDepthMask();
        program.Use();
        AirValues.Set(program, eye, light.Day);
        program.Set("viewProjection", projection);
        var (above, below) = light.LightAt(drawOrder.Count > 0 ? drawOrder[^1].Position : eye.Position);
        program.Set("above", above);
        program.Set("below", below);
        Rlgl.EnableVertexArray(vertexArray);
        Rlgl.DrawVertexArray(0, shapes.Corners.Length);
        Rlgl.EnableDepthMask();
        Blending.End();
    }

    /// <summary>Draws one glow, so that the shader is compiled before a match needs it.</summary>
    public void DrawSample(in Eye eye, SceneLight light)
    {
        drawOrder.Clear();
        drawOrder.Add((Distance: 1, Emitter: null, Particle: default, eye.Position + eye.Forward));
        DrawAll(eye, light, eye.ViewProjection);
    }

    void Collect(in Eye eye, int mask, MapPicture? map)
    {
        drawOrder.Clear();
        haze = default;
        foreach (var emitter in Active)
        {
            if ((mask >> emitter.Owner.Layer & 1) == 0)
                continue;

            foreach (var particle in emitter.Living)
            {
                var position = emitter.PositionOf(particle, (float)(Clock.Now - particle.Born));
                var reach = new Vector3(MathF.Max(emitter.Size, emitter.EndSize));
                var distance = Vector3.Distance(eye.Position, position);
                if (emitter.Shape == ParticleShape.Puff && TryAddToHaze(emitter, particle, distance))
                    continue;

                var isOnSurface = emitter.Shape is ParticleShape.Mark or ParticleShape.Cut;
                var isTooSmall = isOnSurface && eye.ApparentDistance(position) > MaxMarkDistance;
                if (isTooSmall || !eye.Sees(position - reach, position + reach))
                    continue;

                // Marks lie below everything that floats in front of them.
                drawOrder.Add((isOnSurface ? distance + 0.5f : distance, emitter, particle, position));
            }
        }

        if (map is null || !map.Light.Day.IsDark)
            return;

        foreach (var lamp in map.Lamps)
        {
            if (eye.Sees(lamp - Vector3.One, lamp + Vector3.One))
                drawOrder.Add((Vector3.Distance(eye.Position, lamp), Emitter: null, Particle: default, lamp));
        }
    }

    static float AgeFraction(Particles emitter, in Particle particle) =>
        (float)(Clock.Now - particle.Born) / emitter.Lifetime;

    /// <summary>A puff becomes dense quickly, stays dense, and thins out at the end.</summary>
    static float Density(Particles emitter, float age, float distance)
    {
        var density = emitter.Color.A * MathF.Min(1, age * 12) * (1 - age * age);
        if (distance < emitter.FadeNearDistance)
            density *= MathF.Max(0, 2 * distance / emitter.FadeNearDistance - 1);

        return density;
    }

    /// <summary>Adds a puff to the haze if the camera is inside it.</summary>
    bool TryAddToHaze(Particles emitter, in Particle particle, float distance)
    {
        var fraction = AgeFraction(emitter, particle);
        var radius = float.Lerp(emitter.Size, emitter.EndSize, fraction) / 2 * EffectShapes.PuffRim;
        // 0 at the rim of the puff, 1 in its centre.
        var depth = 1 - distance / radius;
        if (depth <= 0)
            return false;

        var opacity = Density(emitter, fraction, distance) * MathF.Min(1, depth * 2);
        haze = emitter.Color.WithAlpha(float.Lerp(haze.A, 1, opacity));
        return true;
    }

    void Add(Particles emitter, in Particle particle, Vector3 position, float distance)
    {
        var fraction = AgeFraction(emitter, particle);
        var size = float.Lerp(emitter.Size, emitter.EndSize, fraction);
        var color = emitter.Color;
        switch (emitter.Shape)
        {
            case ParticleShape.Puff:
                shapes.Puff(position, size / 2, color.WithAlpha(Density(emitter, fraction, distance)), particle.Seed);
                break;
            case ParticleShape.Chip:
                shapes.Chip(position, size, color, particle.Seed);
                break;
            case ParticleShape.Shell:
                shapes.Shell(position, size, color, particle.Seed, fraction * emitter.Lifetime);
                break;
            case ParticleShape.Flash:
                shapes.Flash(position, particle.Direction, size, color, particle.Seed);
                break;
            case ParticleShape.Streak:
                shapes.Streak(position, position + particle.Direction * emitter.EndSize, emitter.Size, color);
                break;
            case ParticleShape.Glow:
                shapes.Glow(position, size / 2, color.WithAlpha(color.A * (1 - fraction)));
                break;
            default:
                // The mark fades during the last tenth of its life.
                var alpha = color.A * MathF.Min(1, (1 - fraction) * 10);
                shapes.Mark(position, particle.Direction, size / 2, color.WithAlpha(alpha), particle.Seed,
                    emitter.Shape == ParticleShape.Cut);
                break;
        }
    }

    void Upload()
    {
        if (bufferCapacity < shapes.Capacity)
            CreateBuffer(shapes.Capacity);

        fixed (MeshCorner* first = shapes.Corners)
            Rlgl.UpdateVertexBuffer(buffer, first, shapes.Corners.Length * MeshCorner.Bytes, 0);
    }

    void CreateBuffer(int corners)
    {
        if (vertexArray == 0)
            vertexArray = Rlgl.LoadVertexArray();
        else
            Rlgl.UnloadVertexBuffer(buffer);

        Rlgl.EnableVertexArray(vertexArray);
        buffer = Rlgl.LoadVertexBuffer(null, corners * MeshCorner.Bytes, dynamic: true);
        DrawMesh.DescribeCorners();
        bufferCapacity = corners;
    }
}
