using System.Collections;

namespace Ironveil.Client;

/// <summary>The mission panel of the match display.</summary>
public class MissionUI : Component
{
    /// <summary>Seconds that a message stays.</summary>
    const float MessageTime = 3;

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

    /// <summary>A later message takes the place of an earlier one, and goes when the time of that one is over.</summary>
    public static void ShowResoultMessage(int text)
    {
        if (InGameUI.instance?.missionUI is { } panel)
            panel.StartRoutine(panel.ShowMessage(text));
    }

    IEnumerator ShowMessage(int text)
    {
        ResultMessage.SetActive(true);
        ResultMessage.GetBelow<Text>()!.Value = UIBase.GetLanguageText(text);
        yield return Wait.Seconds(MessageTime);
        ResultMessage.SetActive(false);
    }
}
