using System.Globalization;

namespace Ironveil.Engine;

/// <summary>
/// The names and values that are known while a model or map file is read. A shape sees only its own values, not those
/// of the file that uses it.
/// </summary>
sealed class FormulaScope
{
    readonly List<(string Name, float Number, string? Text)> values = [];

    /// <summary>The index of the first value that the current shape sees.</summary>
    int firstVisible;

    /// <summary>Gives the same numbers each time, so that a model or map always looks the same.</summary>
    public Random Random { get; } = new(3);

    /// <summary>Formulas of x and z, by name.</summary>
    public Dictionary<string, string> Functions { get; } = [];

    /// <summary>Functions of x and z that the reader computes in code.</summary>
    public Dictionary<string, Func<float, float, float>> CodeFunctions { get; } = [];

    /// <exception cref="FormatException">The function doesn't exist or calls itself.</exception>
    public float Call(string name, float x, float z)
    {
        if (CodeFunctions.TryGetValue(name, out var codeFunction))
            return codeFunction(x, z);

        // The function is missing while it runs, so it can't call itself.
        if (!Functions.Remove(name, out var formula))
            throw new FormatException($"unknown function {name}");

        var mark = Mark();
        try
        {
            Set("x", x);
            Set("z", z);
            return Formula.Evaluate(formula, this);
        }
        finally
        {
            Restore(mark);
            Functions[name] = formula;
        }
    }

    public void Set(string name, float number) => values.Add((name, number, null));

    public void Set(string name, (float Number, string? Text) value) => values.Add((name, value.Number, value.Text));

    /// <summary>Remembers the current state. <see cref="Restore"/> drops everything set after it.</summary>
    public (int Count, int FirstVisible) Mark() => (values.Count, firstVisible);

    public void Restore((int Count, int FirstVisible) mark)
    {
        values.RemoveRange(mark.Count, values.Count - mark.Count);
        firstVisible = mark.FirstVisible;
    }

    /// <summary>Hides all values that were set before the mark.</summary>
    public void HideBefore((int Count, int FirstVisible) mark) => firstVisible = mark.Count;

    public bool TryNumber(ReadOnlySpan<char> name, out float number)
    {
        for (var i = values.Count - 1; i >= firstVisible; i--)
        {
            if (values[i].Text is null && name.SequenceEqual(values[i].Name))
            {
                number = values[i].Number;
                return true;
            }
        }

        number = 0;
        return false;
    }

    /// <summary>The text that a name stands for, or the name itself if it has no value.</summary>
    public string TextOf(string name)
    {
        for (var i = values.Count - 1; i >= firstVisible; i--)
        {
            if (values[i].Text is { } text && values[i].Name == name)
                return text;
        }

        return name;
    }
}

/// <summary>
/// Evaluates an expression such as "width/2-0.1": + - * /, brackets, the comparisons > and = (1 or 0), names of a
/// scope, and a few functions. Angles are in degrees.
/// </summary>
ref struct Formula
{
    readonly ReadOnlySpan<char> text;
    readonly FormulaScope scope;
    int position;

    Formula(ReadOnlySpan<char> text, FormulaScope scope)
    {
        this.text = text;
        this.scope = scope;
    }

    /// <exception cref="FormatException">
    /// The text is not a valid expression, or uses a name without a value.
    /// </exception>
    public static float Evaluate(ReadOnlySpan<char> text, FormulaScope scope)
    {
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var plain))
            return plain;

        var formula = new Formula(text, scope);
        var value = formula.Comparison();
        return formula.position == text.Length ? value : throw formula.SyntaxError();
    }

    readonly char Next => position < text.Length ? text[position] : '\0';

    readonly FormatException SyntaxError() => new($"\"{text}\" is not a number");

    bool TryTake(char expected)
    {
        if (Next != expected)
            return false;

        position++;
        return true;
    }

    float Comparison()
    {
        var left = Sum();
        if (TryTake('>'))
            return left > Sum() ? 1 : 0;

        if (TryTake('='))
            return MathF.Abs(left - Sum()) < 1e-5f ? 1 : 0;

        return left;
    }

    float Sum()
    {
        var value = Product();
        while (true)
        {
            if (TryTake('+'))
                value += Product();
            else if (TryTake('-'))
                value -= Product();
            else
                return value;
        }
    }

    float Product()
    {
        var value = Factor();
        while (true)
        {
            if (TryTake('*'))
                value *= Factor();
            else if (TryTake('/'))
                value /= Factor();
            else
                return value;
        }
    }

    float Factor()
    {
        if (TryTake('-'))
            return -Factor();

        if (TryTake('('))
        {
            var inner = Comparison();
            return TryTake(')') ? inner : throw SyntaxError();
        }

        var start = position;
        if (char.IsAsciiDigit(Next) || Next == '.')
        {
            while (char.IsAsciiDigit(Next) || Next == '.')
                position++;

            var digits = text[start..position];
            return float.TryParse(digits, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                ? number
                : throw SyntaxError();
        }

        while (char.IsAsciiLetterOrDigit(Next))
            position++;

        var name = text[start..position];
        if (TryTake('('))
            return Call(name);

        return scope.TryNumber(name, out var value) ? value : throw SyntaxError();
    }

    float Call(ReadOnlySpan<char> name)
    {
        // The only function of a list: how many parts it has.
        if (name is "count" && text[position..].IndexOf(')') is var length and > 0)
        {
            var list = scope.TextOf(text.Slice(position, length).ToString());
            position += length + 1;
            return TextLine.Split(list).Count;
        }

        var first = Comparison();
        var second = TryTake(',') ? Comparison() : 0;
        if (!TryTake(')'))
            throw SyntaxError();

        return name switch
        {
            "random" => float.Lerp(first, second, scope.Random.NextSingle()),
            "sin" => MathF.Sin(Angles.Radians(first)),
            "cos" => MathF.Cos(Angles.Radians(first)),
            "round" => MathF.Round(first),
            "floor" => MathF.Floor(first),
            "abs" => MathF.Abs(first),
            "min" => MathF.Min(first, second),
            "max" => MathF.Max(first, second),
            "length" => MathF.Sqrt(first * first + second * second),
            "angle" => Angles.Degrees(MathF.Atan2(first, second)),
            "noise" => Noise.Hills(first, second),
            "smooth" => Noise.Smooth(first),
            // A name can stand for the name of a function, for example in a shape that gets one.
            _ => scope.Call(scope.TextOf(name.ToString()), first, second),
        };
    }
}
