namespace Ironveil.Engine;

/// <summary>
/// A sound made from a recipe. Its length is known from the text on every host. The samples are only generated where
/// there is a sound device, on a separate thread.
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

    /// <summary>The name of the file.</summary>
    public string Name { get; }

    /// <summary>In seconds.</summary>
    public float Length => Recipe.Length;

    internal SoundRecipe Recipe { get; }

    /// <summary>Null until they have been generated.</summary>
    internal SoundSamples? Samples => samples;

    /// <summary>Returns true to the first caller, which then generates the samples.</summary>
    internal bool Claim() => Interlocked.Increment(ref claims) == 1;

    internal void Render() => samples ??= Synthesiser.Render(Recipe);

    internal static Sound Read(AssetFile file)
    {
        var sound = new Sound(Path.GetFileName(file.Path), SoundRecipe.Read(file));
        // Music takes seconds to generate, so that only happens when it is played.
        if (!sound.Recipe.IsLoop)
            SoundWorker.Prepare(sound);

        return sound;
    }
}
