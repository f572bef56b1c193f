namespace Ironveil.Engine;

/// <summary>A scene that is being loaded. A routine that waits for it continues when the scene is active.</summary>
public sealed class SceneLoad : Wait
{
    readonly Task preparing;

    /// <summary>The progress of the preparations, from 0 to 1.</summary>
    float loaded;

    internal SceneLoad(string name, AssetSource? source)
    {
        Name = name;
        Roots = Assets.LoadScene(name, source ?? Assets.BuiltIn);
        Found = Roots.Length > 0;
        var progress = new ProgressReport(this);
        preparing = Task.WhenAll(Scenes.Preparations.Select(prepare => prepare(Roots, progress)));
    }

    public string Name { get; }

    /// <summary>Whether the scene exists. One that doesn't never becomes active.</summary>
    public bool Found { get; }

    /// <summary>
    /// Goes from 0 to 0.9 while the scene loads, stays there until the scene is allowed to start, and is 1 when it is
    /// active.
    /// </summary>
    public float Progress
    {
        get
        {
            if (Done)
                return 1;

            // Only a scene that is ready reaches 0.9.
            return IsReady ? 0.9f : Math.Min(0.89f, loaded * 0.9f);
        }
    }

    public bool AllowActivation { get; set; }

    public bool Done { get; private set; }

    internal SceneObject[] Roots { get; }

    internal bool IsReady => Found && preparing.IsCompleted;

    public override bool IsOver => Done;

    /// <summary>Waits until the scene is ready, and allows it to start.</summary>
    internal void FinishPreparing()
    {
        AllowActivation = true;
        preparing.Wait();
    }

    internal void Finish()
    {
        if (preparing.Exception is { } failure)
            Log.Error(failure, "preparing scene " + Name);

        Done = true;
    }

    sealed class ProgressReport(SceneLoad load) : IProgress<float>
    {
        public void Report(float value) => load.loaded = value;
    }
}
