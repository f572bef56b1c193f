namespace Ironveil.Client;

/// <summary>The poster shown by <see cref="LocalAds"/>. It counts down and can be closed at any time.</summary>
public sealed class AdPoster : Component
{
    const float Seconds = 5;
    const int CountdownText = 7901, EarnedText = 7902;

    public Text countdown = null!;
    public Image progress = null!;

    float elapsed;

    public event Action? Watched, Closed;

    /// <summary>Runs before the lobby, which would handle the back key itself.</summary>
    protected override int Order => -20;

    public void OnClick_Close()
    {
        SceneObject.Destroy(Owner);
        Owner.SetActive(false);
        Closed?.Invoke();
    }

    protected override void EveryFrame()
    {
        if (Input.Take(Key.Escape))
        {
            OnClick_Close();
            return;
        }

        if (elapsed >= Seconds)
            return;

        elapsed += Clock.Delta;
        progress.FillAmount = elapsed / Seconds;
        countdown.Value = elapsed < Seconds
            ? string.Format(TLanguageManager.GetText(CountdownText), MathF.Ceiling(Seconds - elapsed))
            : TLanguageManager.GetText(EarnedText);
        if (elapsed >= Seconds)
            Watched?.Invoke();
    }
}
