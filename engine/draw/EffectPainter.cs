using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Draws all particles, and the glow of lamps in the dark, as one mesh that is rebuilt for each picture.
/// </summary>
sealed unsafe class EffectPainter
{
    const int MostCorners = 24000;

    /// <summary>Marks on surfaces are too small to be seen beyond this distance, in metres.</summary>
    const float MarksWithin = 30;

    /// <summary>Behind haze of this opacity no particles are drawn.</summary>
    const float Blinding = 0.96f;

    public static readonly List<Particles> Shown = [];

    readonly ShaderProgram program = new("Effect", "Effect");
    readonly EffectShapes shapes = new(MostCorners);
    readonly List<(float Distance, Particles? Sender, Particle Particle, Vector3 Place)> order = [];
    uint vertexArray, buffer;

    /// <summary>
    /// The combined colour of all puffs around the camera. Drawing each of them over the whole picture would be slow.
    /// </summary>
    Color haze;

    /// <summary>Updates all particles. Runs once per frame, however many cameras there are.</summary>
    public static void Update()
    {
        foreach (var sender in Shown)
            sender.Update();
    }

    public void Draw(in Eye eye, int mask, SceneLight light, MapPicture? map, bool isOverlay)
    {
        Collect(eye, mask, map);
        if (haze.A >= Blinding)
        {
            order.Clear();
            haze = haze.WithAlpha(1);
        }

        if (order.Count > 0 || haze.A > 0)
            DrawAll(eye, light, isOverlay ? eye.InFront : eye.ViewProjection);
    }

    void DrawAll(in Eye eye, SceneLight light, in Matrix4x4 projection)
    {
        // Draw distant ones first, because they are mixed with what is behind them.
        order.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
        shapes.Begin(eye);
        foreach (var (distance, sender, particle, place) in order)
        {
            if (sender is null)
                shapes.Glow(place, 0.8f, new Color(1, 0.75f, 0.44f, 0.35f));
            else
                Add(sender, particle, place, distance);
        }

        if (haze.A > 0)
            shapes.Veil(haze);

        Upload();
        Rlgl.DisableBackfaceCulling();
        Blending.BeginPremultiplied();
        Rlgl.DisableDepthMask();
        program.Use();
        AirValues.Set(program, eye, light.Day);
        program.Set("viewProjection", projection);
        var (above, below) = light.At(order.Count > 0 ? order[^1].Place : eye.Position);
        program.Set("above", above);
        program.Set("below", below);
        Rlgl.EnableVertexArray(vertexArray);
        Rlgl.DrawVertexArray(0, shapes.Count);
        Rlgl.EnableDepthMask();
        Blending.End();
    }

    /// <summary>Draws one glow in front of the camera.</summary>
    public void DrawSample(in Eye eye, SceneLight light)
    {
        order.Clear();
        order.Add((1, null, default, eye.Position + eye.Forward));
        DrawAll(eye, light, eye.ViewProjection);
    }

    void Collect(in Eye eye, int mask, MapPicture? map)
    {
        order.Clear();
        haze = default;
        foreach (var sender in Shown)
        {
            if ((mask >> sender.Owner.Layer & 1) == 0)
                continue;

            foreach (var particle in sender.Living)
            {
                var place = sender.PlaceOf(particle, (float)(Clock.Now - particle.Born));
                var reach = new Vector3(MathF.Max(sender.Size, sender.EndSize));
                var distance = Vector3.Distance(eye.Position, place);
                if (sender.Shape == ParticleShape.Puff && JoinsHaze(sender, particle, distance))
                    continue;

                var isOnSurface = sender.Shape is ParticleShape.Mark or ParticleShape.Cut;
                if (isOnSurface && eye.ApparentDistance(place) > MarksWithin || !eye.Sees(place - reach, place + reach))
                    continue;

                // Marks lie below everything that floats in front of them.
                order.Add((isOnSurface ? distance + 0.5f : distance, sender, particle, place));
            }
        }

        if (map is null || !map.Light.Day.IsDark)
            return;

        foreach (var lamp in map.Lamps)
        {
            if (eye.Sees(lamp - Vector3.One, lamp + Vector3.One))
                order.Add((Vector3.Distance(eye.Position, lamp), null, default, lamp));
        }
    }

    static float ShareOfLife(Particles sender, in Particle particle) =>
        (float)(Clock.Now - particle.Born) / sender.Lifetime;

    /// <summary>A puff becomes dense quickly, stays dense, and thins out at the end.</summary>
    static float Density(Particles sender, float share, float distance) =>
        sender.Color.A * MathF.Min(1, share * 12) * (1 - share * share)
            * (distance < sender.ThinWithin ? MathF.Max(0, 2 * distance / sender.ThinWithin - 1) : 1);

    bool JoinsHaze(Particles sender, in Particle particle, float distance)
    {
        var share = ShareOfLife(sender, particle);
        var depth = 1 - distance / (float.Lerp(sender.Size, sender.EndSize, share) / 2 * EffectShapes.PuffRim);
        if (depth <= 0)
            return false;

        haze = sender.Color.WithAlpha(float.Lerp(haze.A, 1,
            Density(sender, share, distance) * MathF.Min(1, depth * 2)));
        return true;
    }

    void Add(Particles sender, in Particle particle, Vector3 place, float distance)
    {
        var share = ShareOfLife(sender, particle);
        var size = float.Lerp(sender.Size, sender.EndSize, share);
        var color = sender.Color;
        switch (sender.Shape)
        {
            case ParticleShape.Puff:
                shapes.Puff(place, size / 2, color.WithAlpha(Density(sender, share, distance)), particle.Seed);
                break;
            case ParticleShape.Chip:
                shapes.Chip(place, size, color, particle.Seed);
                break;
            case ParticleShape.Shell:
                shapes.Shell(place, size, color, particle.Seed, share * sender.Lifetime);
                break;
            case ParticleShape.Flash:
                shapes.Flash(place, particle.Way, size, color, particle.Seed);
                break;
            case ParticleShape.Streak:
                shapes.Streak(place, place + particle.Way * sender.EndSize, sender.Size, color);
                break;
            case ParticleShape.Glow:
                shapes.Glow(place, size / 2, color.WithAlpha(color.A * (1 - share)));
                break;
            default:
                // The mark fades during the last tenth of its life.
                shapes.Mark(place, particle.Way, size / 2, color.WithAlpha(color.A * MathF.Min(1, (1 - share) * 10)),
                    particle.Seed, sender.Shape == ParticleShape.Cut);
                break;
        }
    }

    void Upload()
    {
        fixed (MeshCorner* first = shapes.Corners)
        {
            if (vertexArray == 0)
            {
                vertexArray = Rlgl.LoadVertexArray();
                Rlgl.EnableVertexArray(vertexArray);
                buffer = Rlgl.LoadVertexBuffer(null, MostCorners * MeshCorner.Bytes, true);
                DrawMesh.DescribeCorners();
            }

            Rlgl.UpdateVertexBuffer(buffer, first, shapes.Count * MeshCorner.Bytes, 0);
        }
    }
}
