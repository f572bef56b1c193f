using System.Collections;

namespace Ironveil.Client;

/// <summary>The mission panel of the match display.</summary>
public class MissionUI : Component
{
    /// <summary>How long a message stays, and how long the goal of a round, in seconds.</summary>
    const float MessageTime = 3, GoalTime = 5;

    /// <summary>The fuse of a planted bomb: its panel, what takes the colour of its urgency, and its seconds.</summary>
    public SceneObject BlastingMissionTimer = null!;
    public Graphic BombTimerBg = null!;
    public Text T_sec = null!;

    /// <summary>Buttons.</summary>
    public SceneObject BombInstall = null!;
    public SceneObject BombRemoval = null!;
    public SceneObject PlunderObjBtn = null!;

    public HoldBar Blue_BlastingMissionBar = null!;
    public HoldBar Red_BlastingMissionBar = null!;
    public Text Blue_BlastingMissionMessage = null!;
    public Text Red_BlastingMissionMessage = null!;

    /// <summary>Says that the player carries the case.</summary>
    public SceneObject PlunderImg = null!;

    /// <summary>A plate with a text on it.</summary>
    public SceneObject ResultMessage = null!;

    /// <summary>Shows the current message for its time.</summary>
    Routine? message;

    public static void ShowResoultMessage(int text) => Show(text, MessageTime);

    /// <summary>A round begins: tells the player what to do in it.</summary>
    public static void ShowGoal(int text) => Show(text, GoalTime);

    /// <summary>A later message takes the place of an earlier one.</summary>
    static void Show(int text, float seconds)
    {
        if (InGameUI.instance?.missionUI is not { } panel)
            return;

        panel.message?.Stop();
        panel.message = panel.StartRoutine(panel.ShowMessage(text, seconds));
    }

    IEnumerator ShowMessage(int text, float seconds)
    {
        ResultMessage.SetActive(true);
        ResultMessage.GetBelow<Text>()!.Value = UIBase.GetLanguageText(text);
        yield return Wait.Seconds(seconds);
        ResultMessage.SetActive(false);
    }
}
