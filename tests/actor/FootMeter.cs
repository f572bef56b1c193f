using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Measures how the feet of a character slide over the ground while they stand on it.</summary>
sealed class FootMeter(Character character)
{
    /// <summary>A sole that is less than this above the ground stands on it, in metres.</summary>
    const float ContactHeight = 0.03f;

    /// <summary>The heel and the ball of a foot relative to its bone, whose x axis points up and whose y axis back.</summary>
    static readonly Vector3[] Soles = [new(-0.075f, 0.06f, 0), new(-0.075f, -0.1f, 0)];

    readonly Transform[] feet = [FootOf(character, "L"), FootOf(character, "R")];

    /// <summary>The positions of heel and ball of each foot in the last frame.</summary>
    readonly Vector3[,] before = new Vector3[2, 2];

    /// <summary>For how long the feet have stood on the ground in all, in seconds.</summary>
    float contactTime;

    /// <summary>How long the measurement has taken, in seconds.</summary>
    float time;

    /// <summary>How far the two feet slid together, in metres.</summary>
    public float Slide { get; private set; }

    /// <summary>The average speed of a foot on the ground, in metres per second; 0 if none was there.</summary>
    public float Speed => contactTime == 0 ? 0 : Slide / contactTime;

    /// <summary>How deep a foot was in the ground at most, in metres.</summary>
    public float Depth { get; private set; }

    /// <summary>The number of feet on the ground, on average.</summary>
    public float Contacts => contactTime / time;

    /// <summary>The largest horizontal distance of a foot from the character, in metres.</summary>
    public float Reach => feet.Max(foot => Horizontal(foot.Position - character.Transform.Position));

    /// <summary>How far the feet point away from where the character looks, in degrees.</summary>
    public float Twist => feet.Max(foot =>
    {
        var toes = -Vector3.Transform(Vector3.UnitY, foot.Rotation);
        var yaw = Angles.Degrees(MathF.Atan2(toes.X, toes.Z));
        return MathF.Abs(Angles.Difference(character.Transform.Euler.Y, yaw));
    });

    static Transform FootOf(Character character, string side) =>
        ModelRenderer.FindBelow(character.Transform, $"Bip01 {side} Foot")!;

    static float Horizontal(Vector3 distance) => new Vector2(distance.X, distance.Z).Length();

    /// <summary>The height of a point above the ground; negative inside it.</summary>
    static float HeightOf(Vector3 point)
    {
        const float searchHeight = 1, searchDepth = 5;
        var start = point + Vector3.UnitY * searchHeight;
        return Physics.Ray(start, -Vector3.UnitY, out var ground, searchDepth, PersonModel.ObjectLayer)
            ? ground.Distance - searchHeight
            : searchDepth;
    }

    public void Reset()
    {
        Slide = 0;
        Depth = 0;
        contactTime = 0;
        time = 0;
    }

    /// <summary>Call this after every frame.</summary>
    public void Measure(float delta)
    {
        time += delta;
        for (var foot = 0; foot < feet.Length; foot++)
        {
            var soles = Array.ConvertAll(Soles, s => feet[foot].Position + Vector3.Transform(s, feet[foot].Rotation));
            // A foot rolls from the heel to the ball, so only the lower one stands still.
            var lower = soles[0].Y < soles[1].Y ? 0 : 1;
            var height = HeightOf(soles[lower]);
            Depth = MathF.Max(Depth, -height);
            if (height < ContactHeight && HeightOf(before[foot, lower]) < ContactHeight)
            {
                contactTime += delta;
                Slide += Horizontal(soles[lower] - before[foot, lower]);
            }

            before[foot, 0] = soles[0];
            before[foot, 1] = soles[1];
        }
    }
}
