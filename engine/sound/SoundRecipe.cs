/*
 * Turns the text of a recipe into layers, settings and a length, without generating any samples.
 * Each line goes through ReadLine, where the first word decides: the name of a wave adds a layer,
 * a known setting changes the whole sound, and other words go to the score if there is one.
 * Measure runs once after the last line, because the length depends on all layers, echoes and the
 * room together. Bad input ends the reading with a FormatException that carries the line number.
 */
using System.Globalization;

namespace Ironveil.Engine;

/// <summary>
/// A sound as described by its text file: one layer per line, and a few settings for the whole sound. Its length
/// depends only on the text. See docs/sounds.md.
/// </summary>
sealed class SoundRecipe
{
    /// <summary>
    /// The keywords are the lower-case names of the enum members, so a new member of Wave is a new
    /// keyword. ReadLine looks here first, so a setting with the same name would no longer be
    /// reached.
    /// </summary>
    static readonly Dictionary<string, Wave> Waves = Enum.GetValues<Wave>()
        .ToDictionary(w => w.ToString().ToLowerInvariant());

    public readonly List<SoundLayer> Layers = [];

    /// <summary>Samples per second.</summary>
    public int Rate { get; private set; } = 44100;

    /// <summary>The peak volume, from 0 to 1.</summary>
    public float Level { get; private set; } = 0.8f;

    public bool IsStereo { get; private set; }

    /// <summary>Size of the room in metres, and how much of its reverberation is mixed in.</summary>
    public (float Size, float Mix) Room { get; private set; }

    /// <summary>Echoes of the whole sound: delay in seconds, volume, and the highest frequency that returns.</summary>
    public readonly List<(float Delay, float Gain, float HighestFrequency)> Echoes = [];

    /// <summary>
    /// Null until a "score" line has been read.
    /// </summary>
    public Score? Score { get; private set; }

    /// <summary>In seconds.</summary>
    public float Length { get; private set; }

    /// <summary>Whether the end leads back to the start, for music that loops.</summary>
    public bool IsLoop => Score is not null;

    /// <summary>
    /// Used sounds are looked up under "Sound/". A null result becomes the "unknown sound" error in
    /// AddLayer.
    /// </summary>
    public static SoundRecipe Read(AssetFile file) =>
        Read(file.ReadText(), name => file.Source.Load<Sound>("Sound/" + name)?.Recipe);

    /// <param name="text">The recipe.</param>
    /// <param name="find">Finds the recipes that this one uses.</param>
    public static SoundRecipe Read(string text, Func<string, SoundRecipe?>? find = null)
    {
        var recipe = new SoundRecipe();
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            // The cut comes before quotes are handled, so a # inside quotes also ends the line.
            // Trim also removes the carriage return of Windows line ends.
            var line = raw.Split('#')[0].Trim();
            if (line.Length == 0)
                continue;

            try
            {
                recipe.ReadLine(line, find);
            }
            catch (FormatException e)
            {
                throw new FormatException($"line {number}: {e.Message}", e);
            }
        }

        // Must come after the loop: an echo or room line may stand before the layers that it
        // affects.
        recipe.Measure();
        return recipe;
    }

    void ReadLine(string line, Func<string, SoundRecipe?>? find)
    {
        // Never empty here: the line has either a visible character outside quotes or a quote,
        // which yields at least an empty word.
        var words = SplitWords(line);
        if (Waves.TryGetValue(words[0], out var wave))
        {
            AddLayer(wave, words, find);
            return;
        }

        switch (words[0])
        {
            case "level":
                Level = Number(words, 1);
                break;
            case "rate":
                Rate = (int)Number(words, 1);
                break;
            case "stereo":
                IsStereo = true;
                break;
            case "room":
                Room = (Number(words, 1), Number(words, 2));
                break;
            case "echo":
                Echoes.Add((Number(words, 1), Number(words, 2), words.Count > 3 ? Number(words, 3) : 20000));
                break;
            case "score":
                // Must precede the lines of the score, which are unknown words without it. It also
                // replaces an earlier rate, while a rate line further down still wins.
                Score = new Score();
                IsStereo = true;
                Rate = 22050;
                break;
            default:
                if (Score?.TryRead(words) != true)
                    throw new FormatException($"unknown word {words[0]}");

                break;
        }
    }

    void AddLayer(Wave wave, List<string> words, Func<string, SoundRecipe?>? find)
    {
        // Defaults are set before the words are read, so that a pitch on the line replaces them.
        var layer = new SoundLayer { Wave = wave };
        // A used sound plays at its own speed. A voice falls from 115 to 95 Hz.
        if (wave == Wave.Use)
            layer.Pitch = new Sweep(1, 1);
        else if (wave == Wave.Speech)
            layer.Pitch = new Sweep(115, 95);

        foreach (var word in words.Skip(1))
        {
            var parts = word.Split('=', 2);
            if (parts.Length == 1)
                layer.Text = word;
            else
                Set(layer, parts[0], parts[1]);
        }

        // Done after all words, because the length needs the final text and speed. It overwrites
        // any rise, hold and fall on the line.
        if (wave == Wave.Speech)
        {
            layer.Attack = 0;
            // For speech, "bend" is the speed.
            layer.Hold = Speech.LengthOf(layer.Text, layer.BendDuration);
            layer.Decay = 0.02f;
        }
        else if (wave == Wave.Use)
        {
            var used = find?.Invoke(layer.Text) ?? throw new FormatException($"unknown sound {layer.Text}");
            layer.UsedRecipe = used;
            layer.Attack = 0;
            // A higher pitch plays faster: a used sound of 2 s with a starting pitch of 2 holds
            // for 1 s.
            layer.Hold = used.Length / layer.Pitch.From;
            layer.Decay = 0.001f;
        }

        Layers.Add(layer);
    }

    static void Set(SoundLayer layer, string name, string value)
    {
        switch (name)
        {
            case "at": layer.Start = Number(value); break;
            case "rise": layer.Attack = MathF.Max(1e-5f, Number(value)); break;
            case "hold": layer.Hold = Number(value); break;
            // SoundLayer.LoudnessAt divides by the decay, so it must stay above zero.
            case "fall": layer.Decay = MathF.Max(1e-5f, Number(value)); break;
            case "pitch": layer.Pitch = Glide(value); break;
            case "bend": layer.BendDuration = Number(value); break;
            case "gain": layer.Gain = Number(value); break;
            case "low": layer.LowPass = Glide(value); break;
            case "high": layer.HighPass = Glide(value); break;
            case "band": layer.BandPass = Glide(value); break;
            case "sharp": layer.FilterSharpness = Number(value); break;
            case "drive": layer.Distortion = Number(value); break;
            case "wobble": layer.Vibrato = Pair(value); break;
            case "tremble": layer.Tremolo = Pair(value); break;
            case "parts": layer.Overtones = value.Split(',').Select(Number).ToArray(); break;
            // The fraction is dropped: 2.9 gives 2.
            case "times": layer.Repetitions = (int)Number(value); break;
            case "every": layer.RepeatInterval = Number(value); break;
            case "vary": layer.Variation = Number(value); break;
            case "side": layer.Pan = Number(value); break;
            default: throw new FormatException($"a layer has no value {name}");
        }
    }

    /// <summary>Computes the length of the sound with its echoes and reverberation.</summary>
    void Measure()
    {
        // With a score, layers, echoes and the room add nothing to the length.
        if (Score is not null)
        {
            Length = Score.Length;
            return;
        }

        foreach (var layer in Layers)
            Length = MathF.Max(Length, layer.End);

        // Each echo repeats the sound without the other echoes, so delays don't add up: 1 s with
        // echoes at 0.2 and 0.5 s lasts 1.5 s.
        var lengthWithoutEchoes = Length;
        foreach (var echo in Echoes)
            Length = MathF.Max(Length, lengthWithoutEchoes + echo.Delay);

        // The tail follows the last echo. A room of 4 m adds 0.25 + 2 * 0.28 = 0.81 s.
        if (Room.Mix > 0)
            Length += SoundRoom.TailOf(Room.Size);
    }

    /// <summary>Words are separated by spaces. Quoted ones stay together.</summary>
    static List<string> SplitWords(string line)
    {
        var words = new List<string>();
        var parts = line.Split('"');
        // Parts with an odd index lie between quotes: speech "go now" gain=2 gives the three words
        // speech, go now and gain=2. Without a closing quote, the rest of the line is one word.
        for (var i = 0; i < parts.Length; i++)
        {
            if (i % 2 == 1)
                words.Add(parts[i]);
            else
                words.AddRange(parts[i].Split(' ', StringSplitOptions.RemoveEmptyEntries));
        }

        return words;
    }

    static float Number(List<string> words, int index) =>
        index < words.Count ? Number(words[index]) : throw new FormatException($"{words[0]} needs another number");

    /// <summary>
    /// The invariant culture reads 0.5 alike on every system. NaN and infinity are rejected, so
    /// they can't spread into lengths and samples.
    /// </summary>
    internal static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new FormatException($"{text} is not a number");

    static Sweep Glide(string text) =>
        Sweep.TryRead(text, out var sweep) ? sweep : throw new FormatException($"{text} is not a number");

    static (float, float) Pair(string text) => text.Split('/') is [var first, var second]
        ? (Number(first), Number(second))
        : throw new FormatException($"{text} is not a pair such as 5/.1");
}
