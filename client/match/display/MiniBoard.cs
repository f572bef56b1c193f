namespace Ironveil.Client;

/// <summary>
/// Base class of the scoreboards at the top of the display, with the goal and the clock between two values.
/// </summary>
public abstract class MiniBoard : Component
{
    public Text uiCondition = null!;
    public Text uiTime = null!;
    public MiniScoreUI Score = null!;

    /// <param name="condition">The goal of the match.</param>
    public void Init(string condition)
    {
        uiCondition.Value = condition;
        uiTime.Value = "00:00";
        Show(0, 0);
    }

    protected override void EveryFrame() => Score.Tick(uiTime);

    protected abstract void Show(int left, int right);
}
