using System.Collections;

namespace Ironveil.Client;

/// <summary>The mission panel of the match display.</summary>
public class MissionUI : Component
{
    /// <summary>How long a message and the goal are displayed, in seconds.</summary>
    const float MessageTime = 3, GoalTime = 7;

    /// <summary>The panel with the timer of a planted bomb.</summary>
    public SceneObject BlastingMissionTimer = null!;

    /// <summary>The part of the timer that changes colour.</summary>
    public Graphic BombTimerBg = null!;

    /// <summary>The remaining seconds.</summary>
    public Text T_sec = null!;

    /// <summary>The buttons.</summary>
    public SceneObject BombInstall = null!;
    public SceneObject BombRemoval = null!;
    public SceneObject PlunderObjBtn = null!;

    public HoldBar Blue_BlastingMissionBar = null!;
    public HoldBar Red_BlastingMissionBar = null!;
    public Text Blue_BlastingMissionMessage = null!;
    public Text Red_BlastingMissionMessage = null!;

    /// <summary>Shows that the player is carrying the case.</summary>
    public SceneObject PlunderImg = null!;

    /// <summary>A plate with a text.</summary>
    public SceneObject ResultMessage = null!;

    /// <summary>Hides the current message after its time.</summary>
    Routine? message;

    public static void ShowResoultMessage(int text) => Show(UIBase.GetLanguageText(text), MessageTime);

    /// <summary>Shows the goal at the start of a match or round.</summary>
    public static void ShowGoal(string text) => Show(text, GoalTime);

    /// <summary>A new message replaces the current one.</summary>
    static void Show(string text, float seconds)
    {
        if (InGameUI.instance?.missionUI is not { } panel)
            return;

        panel.message?.Stop();
        panel.message = panel.StartRoutine(panel.ShowMessage(text, seconds));
    }

    IEnumerator ShowMessage(string text, float seconds)
    {
        ResultMessage.SetActive(true);
        ResultMessage.GetBelow<Text>()!.Value = text;
        yield return Wait.Seconds(seconds);
        ResultMessage.SetActive(false);
    }
}
