using System.Collections;

namespace Ironveil.Client;

/// <summary>Fades a logo in and out with the title music.</summary>
public sealed class logoeffectAnim : Component
{
    public delegate void TestEvent();

    const float FadePerSecond = 0.5f;

    /// <summary>Whether it starts with the scene.</summary>
    public bool PlayOnStart;

    /// <summary>Called when a fade has ended.</summary>
    [NotStored] public TestEvent? EventFucntion;
    [NotStored] public float alphaValue;

    /// <summary>The title music, if it was started here.</summary>
    [NotStored] public SceneObject? bgm;

    /// <summary>The number of completed fades.</summary>
    [NotStored] public int cnt;

    protected override void WhenStarted()
    {
        Show(0);
        if (PlayOnStart)
            StartRoutine(effectStart());
    }

    public IEnumerator effectStart()
    {
        if (cnt == 0)
            SoundStart();

        yield return Wait.Seconds(0.5);
        while (alphaValue < 1)
        {
            Show(Math.Min(1, alphaValue + Clock.Delta * FadePerSecond));
            yield return null;
        }

        yield return Wait.Seconds(3);
        while (alphaValue > 0)
        {
            Show(Math.Max(0, alphaValue - Clock.Delta * FadePerSecond));
            yield return null;
        }

        yield return Wait.Seconds(0.5);
        cnt++;
        EventFucntion?.Invoke();
    }

    public void SoundStart() => bgm = TitleMusic.Start() ?? bgm;

    void Show(float alpha)
    {
        alphaValue = alpha;
        if (Get<Image>() is { } logo)
            logo.Color = Color.White with { A = alpha };
    }
}
