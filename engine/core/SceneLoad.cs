namespace Ironveil.Engine;

/// <summary>A scene on its way in. A routine can wait for it: it goes on when the scene is active.</summary>
public sealed class SceneLoad : Wait
{
    readonly Task preparing;
    float share;

    internal SceneLoad(string name, AssetSource? source)
    {
        Name = name;
        Roots = Assets.LoadScene(name, source ?? Assets.BuiltIn);
        Found = Roots.Length > 0;
        var progress = new Share(this);
        preparing = Task.WhenAll(Scenes.Preparations.Select(prepare => prepare(Roots, progress)));
    }

    public string Name { get; }

    /// <summary>Whether there is such a scene. One that does not exist never becomes active.</summary>
    public bool Found { get; }

    /// <summary>From 0 to 0.9 while it loads, then held there until the scene may come in; 1 when it is active.</summary>
    public float Progress => Done ? 1 : IsReady ? 0.9f : Math.Min(0.89f, share * 0.9f);

    public bool AllowActivation { get; set; }

    public bool Done { get; private set; }

    internal SceneObject[] Roots { get; }

    internal bool IsReady => Found && preparing.IsCompleted;

    public override bool IsOver => Done;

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

    sealed class Share(SceneLoad load) : IProgress<float>
    {
        public void Report(float value) => load.share = value;
    }
}
