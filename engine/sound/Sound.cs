namespace Ironveil.Engine;

/// <summary>
/// A sound from a recipe. Its length follows from the text on every host; the samples are only made where somebody can
/// hear them, on a thread of their own.
/// </summary>
public sealed class Sound
{
    volatile SoundSamples? samples;
    int claims;

    internal Sound(string name, SoundRecipe recipe)
    {
        Name = name;
        Recipe = recipe;
    }

    /// <summary>The file's name.</summary>
    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length => Recipe.Length;

    internal SoundRecipe Recipe { get; }

    /// <summary>None until they are made.</summary>
    internal SoundSamples? Samples => samples;

    /// <summary>True for the first who wants to make the samples.</summary>
    internal bool Claim() => Interlocked.Increment(ref claims) == 1;

    internal void Render() => samples ??= Synthesiser.Render(Recipe);

    internal static Sound Read(AssetFile file)
    {
        var sound = new Sound(Path.GetFileName(file.Path), SoundRecipe.Read(file));
        // Music takes seconds to make, and is only made when it is played.
        if (!sound.Recipe.IsLoop)
            SoundWorker.Prepare(sound);

        return sound;
    }
}
