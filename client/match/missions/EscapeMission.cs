using System.Collections;

namespace Ironveil.Client;

/// <summary>The escape mission: red has to reach a safe zone.</summary>
public class EscapeMission : Mission
{
    /// <summary>
    /// How many seconds an escape is not reported at the start of a round, because a player may still be at the zone
    /// from the last round.
    /// </summary>
    const float BlockedTime = 3;

    const int EscapedText = 1631, FailedText = 1632, HeldText = 1633, LetThroughText = 1634;

    public SceneObject? SafeZone { get; set; }

    /// <summary>Whether reports are blocked, because somebody has escaped or the round has just started.</summary>
    public bool CheckSuccessEscape { get; set; }

    public override bool IsOnMap => SafeZone != null;

    public override void Begin() => SafeZone!.SetActive(true);

    public override void StartRound()
    {
        EndReport();
        CheckSuccessEscape = true;
        LocalPlayer?.StartRoutine(Open());

        IEnumerator Open()
        {
            yield return Wait.Seconds(BlockedTime);
            CheckSuccessEscape = false;
        }
    }

    public override void Check(Character player) => CheckExitLayer(player);

    /// <summary>A dead player who looks at the zone escapes too.</summary>
    public void CheckExitLayer(Character player)
    {
        if (!IsRed || CheckSuccessEscape || LookedAt(player, Reach) is null)
            return;

        CheckSuccessEscape = true;
        player.PlayData.MissionCount++;
        Report(() => InGameSend.AllAround_EscapeResult(result: true), undo: () =>
        {
            CheckSuccessEscape = false;
            player.PlayData.MissionCount--;
        });
    }

    public override void EndRound() => EndReport();

    /// <summary>Called when the server reports the result.</summary>
    /// <param name="result">Whether red has escaped.</param>
    public void ResultGame(bool result)
    {
        EndReport();
        var redText = result ? EscapedText : FailedText;
        var blueText = result ? LetThroughText : HeldText;
        MissionUI.ShowResoultMessage(IsRed ? redText : blueText);
    }
}
