using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A state of a layer: the clips it plays and when it gives way to another.</summary>
sealed class AnimationState(string name)
{
    public readonly string Name = name;

    /// <summary>The layer's trigger enters the state with the number that its parameter holds.</summary>
    public int Number = -1;

    /// <summary>Parameter that multiplies the speed.</summary>
    public string? Speed;

    /// <summary>Seconds in which it takes over from the state before.</summary>
    public float Fade = 0.12f;

    /// <summary>The state that follows when this one has played once; none holds the last pose.</summary>
    public AnimationState? Then;

    /// <summary>Up to two parameters that mix the clips.</summary>
    public string[] MixedBy = [];
    public readonly List<Vector2> MixedAt = [];

    /// <summary>The clips that it mixes, for each set of the layer.</summary>
    public Clip[][] Clips = [];

    public bool Repeats => Clips[0][0].Repeats;

    /// <summary>Gives each clip its share for the values of the mixing parameters.</summary>
    public void Mix(Vector2 at, Span<float> shares)
    {
        for (var i = 0; i < MixedAt.Count; i++)
        {
            // Across the rows first, then along the own row.
            var own = MixedAt[i];
            var (below, above, left, right) = (float.NegativeInfinity, float.PositiveInfinity, float.NegativeInfinity, float.PositiveInfinity);
            foreach (var other in MixedAt)
            {
                if (other.Y < own.Y)
                    below = MathF.Max(below, other.Y);
                else if (other.Y > own.Y)
                    above = MathF.Min(above, other.Y);
                else if (other.X < own.X)
                    left = MathF.Max(left, other.X);
                else if (other.X > own.X)
                    right = MathF.Min(right, other.X);
            }

            shares[i] = Share(at.Y, own.Y, below, above) * Share(at.X, own.X, left, right);
        }
    }

    /// <summary>Full at the own value, nothing at the neighbours'; beyond the last one it stays full.</summary>
    static float Share(float at, float own, float before, float behind)
    {
        var end = at < own ? before : behind;
        return at == own || float.IsInfinity(end) ? 1 : Math.Clamp((at - end) / (own - end), 0, 1);
    }

    public readonly List<(AnimationState To, AnimationCondition[] When)> Ways = [];
    public readonly List<(float Time, string Method)> Calls = [];
}

/// <summary>A test of a parameter.</summary>
readonly record struct AnimationCondition(string Parameter, AnimationCondition.Test Kind, float Value)
{
    public enum Test
    {
        Is,
        Not,
        Above,
        Below,
    }

    public bool Holds(float value) => Kind switch
    {
        Test.Is => value == Value,
        Test.Not => value != Value,
        Test.Above => value > Value,
        _ => value < Value,
    };

    /// <summary>"On", "not On", "Move is 9", "MoveSpeed above 0.1", parted by commas.</summary>
    public static AnimationCondition[] Parse(string text)
    {
        var parts = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(parts, part => part.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
        {
            [var name] => new AnimationCondition(name, Test.Not, 0),
            ["not", var name] => new AnimationCondition(name, Test.Is, 0),
            [var name, var kind, var value] when Enum.TryParse<Test>(kind, true, out var test) && float.TryParse(value, out var number) =>
                new AnimationCondition(name, test, number),
            _ => throw new FormatException($"\"{part}\" is no condition"),
        });
    }
}
