using System.Numerics;

namespace Ironveil.Engine;

/// <summary>One state of a layer: the clips it plays, and its transitions to other states.</summary>
sealed class AnimationState(string name)
{
    public readonly string Name = name;

    /// <summary>
    /// The number by which the game requests this state (<see cref="AnimationLayer.NumberParameter"/>), or -1.
    /// </summary>
    public int Number = -1;

    /// <summary>The parameter that multiplies the speed.</summary>
    public string? Speed;

    /// <summary>Duration of the transition from the previous state, in seconds.</summary>
    public float FadeTime = 0.12f;

    /// <summary>The state that follows after one playback. Without one, the last pose is held.</summary>
    public AnimationState? NextState;

    /// <summary>Up to two parameters that blend the clips.</summary>
    public string[] BlendParameters = [];

    /// <summary>For each clip, the values of these parameters at which it plays alone.</summary>
    public readonly List<Vector2> BlendPositions = [];

    /// <summary>The clips to blend, for each of <see cref="AnimationLayer.Sets"/>.</summary>
    public Clip[][] Clips = [];

    public readonly List<(AnimationState To, AnimationCondition[] When)> Transitions = [];

    /// <summary>The methods that it calls, each at a time from 0 to 1.</summary>
    public readonly List<(float Time, string Method)> Calls = [];

    public bool Repeats => Clips[0][0].Repeats;

    /// <summary>Sets the weight of each clip from the values of the blend parameters.</summary>
    public void GetWeights(Vector2 value, Span<float> weights)
    {
        for (var i = 0; i < BlendPositions.Count; i++)
        {
            // Blend between the rows first, then within each row.
            var position = BlendPositions[i];
            var lowerRow = float.NegativeInfinity;
            var upperRow = float.PositiveInfinity;
            var lowerX = float.NegativeInfinity;
            var upperX = float.PositiveInfinity;
            foreach (var other in BlendPositions)
            {
                if (other.Y < position.Y)
                    lowerRow = MathF.Max(lowerRow, other.Y);
                else if (other.Y > position.Y)
                    upperRow = MathF.Min(upperRow, other.Y);
                else if (other.X < position.X)
                    lowerX = MathF.Max(lowerX, other.X);
                else if (other.X > position.X)
                    upperX = MathF.Min(upperX, other.X);
            }

            var rowWeight = WeightOf(value.Y, position.Y, lowerRow, upperRow);
            weights[i] = rowWeight * WeightOf(value.X, position.X, lowerX, upperX);
        }
    }

    /// <summary>
    /// The weight is 1 at the clip's own value and falls to 0 at its neighbours. Beyond the last clip it stays 1.
    /// </summary>
    static float WeightOf(float value, float position, float lower, float upper)
    {
        var end = value < position ? lower : upper;
        return value == position || float.IsInfinity(end) ? 1 : Math.Clamp((value - end) / (position - end), 0, 1);
    }
}

/// <summary>A condition on one parameter.</summary>
readonly record struct AnimationCondition(string Parameter, AnimationCondition.Test Kind, float Value)
{
    public enum Test
    {
        Is,
        Not,
        Above,
        Below,
    }

    public bool IsMet(float value) => Kind switch
    {
        Test.Is => value == Value,
        Test.Not => value != Value,
        Test.Above => value > Value,
        _ => value < Value,
    };

    /// <summary>
    /// Parses conditions such as "On", "not On", "Move is 9" or "MoveSpeed above 0.1", separated by commas.
    /// </summary>
    public static AnimationCondition[] Parse(string text)
    {
        var parts = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(parts, part => part.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
        {
            // A parameter is on while its value is not 0.
            [var name] => new AnimationCondition(name, Test.Not, 0),
            ["not", var name] => new AnimationCondition(name, Test.Is, 0),
            [var name, var kind, var value] when Enum.TryParse<Test>(kind, ignoreCase: true, out var test)
                && float.TryParse(value, out var number) =>
                new AnimationCondition(name, test, number),
            _ => throw new FormatException($"\"{part}\" is not a condition"),
        });
    }
}
