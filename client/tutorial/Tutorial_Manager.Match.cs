using System.Collections;

namespace Ironveil.Client;

// The pages shown during the tutorial's match.
public sealed partial class Tutorial_Manager
{
    const double ExerciseTitleSeconds = 4;

    /// <summary>Called when the match starts. Shows the lessons, or the exercise if they were already read.</summary>
    public void Tutorial_IngameInfo()
    {
        // A hidden screen can't run routines.
        Owner.SetActive(true);
        if (Stage == Tutorial_Type.Ingame2)
            BeginExercise();
        else if (Stage == Tutorial_Type.Ingame)
            Show(Page.FirstLesson);
    }

    /// <summary>Goes from one page to the next.</summary>
    public void IngameStage(int stage)
    {
        Hide((Page)stage);
        Show((Page)stage + 1);
    }

    /// <summary>Called when the player has read the last lesson.</summary>
    public void IngameStageSave()
    {
        Hide(Page.LastLesson);
        State.ServerPacketNextStage();
        BeginExercise();
    }

    void BeginExercise()
    {
        Show(Page.Exercise);
        stopButton.SetActive(false);
        StartRoutine(CloseIngameStartTitle());
    }

    IEnumerator CloseIngameStartTitle()
    {
        yield return Wait.Seconds(ExerciseTitleSeconds);

        // If the player has hit all targets by now, the last page is shown and has to stay open.
        if (Stage == Tutorial_Type.Ingame2)
            OnClose();
    }

    /// <summary>
    /// Called when the player has hit enough targets. Usually this screen is closed by then, so the caller
    /// (Character.CountTutorialDeath) shows it again first.
    /// </summary>
    public void IngameStageEnd()
    {
        Hide(Page.Exercise);
        Show(Page.End);
        State.ServerPacketNextStage();
    }

    public void IngameExit() => OptionUI.ExitMatch();
}
