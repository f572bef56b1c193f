namespace Ironveil.Engine;

/// <summary>
/// Generates the samples of sounds in the background. Sounds that are waiting to be played come first.
/// </summary>
static class SoundWorker
{
    static readonly List<Sound> Waiting = [];
    static bool isRunning;

    /// <summary>False without a sound device, so that nothing is generated.</summary>
    public static bool IsNeeded { get; set; }

    public static void Prepare(Sound sound, bool isUrgent = false)
    {
        if (!IsNeeded || sound.Samples is not null)
            return;

        // Music takes seconds, and short sounds must not wait for it.
        if (sound.Recipe.IsLoop)
        {
            if (sound.Claim())
                Start(() => World.Guard(sound.Render, "music " + sound.Name));

            return;
        }

        lock (Waiting)
        {
            if (isUrgent)
                Waiting.Remove(sound);

            // The last one in the list is generated next.
            if (!Waiting.Contains(sound))
                Waiting.Insert(isUrgent ? Waiting.Count : 0, sound);

            if (isRunning)
                return;

            isRunning = true;
        }

        Start(Work);
    }

    static void Start(Action work) =>
        new Thread(() => work())
        {
            IsBackground = true,
            Priority = ThreadPriority.BelowNormal,
            Name = "Sounds",
        }.Start();

    static void Work()
    {
        while (Next() is { } sound)
            World.Guard(sound.Render, "sound " + sound.Name);
    }

    static Sound? Next()
    {
        lock (Waiting)
        {
            isRunning = Waiting.Count > 0;
            if (!isRunning)
                return null;

            var next = Waiting[^1];
            Waiting.RemoveAt(Waiting.Count - 1);
            return next;
        }
    }
}
