using System.Collections;

namespace Ironveil.Client;

/// <summary>Red reaches a safe zone.</summary>
public class EscapeMission : Mission
{
    /// <summary>Seconds into a round in which who stood at the zone is back at his start.</summary>
    const float Closed = 3;

    const int EscapedText = 1631, FailedText = 1632, HeldText = 1633, LetThroughText = 1634;

    public SceneObject? SafeZone { get; set; }

    /// <summary>Somebody escaped, or the round has only just begun: no reports.</summary>
    public bool CheckSuccessEscape { get; set; }

    public override bool IsOnMap => SafeZone != null;

    public override void Begin() => SafeZone!.SetActive(true);

    public override void StartRound()
    {
        EndReport();
        // Also in the first round: else an escape before the opening would leave the next round open from its start.
        CheckSuccessEscape = true;
        Own?.StartRoutine(Open());

        IEnumerator Open()
        {
            yield return Wait.Seconds(Closed);
            CheckSuccessEscape = false;
        }
    }

    public override void Check(Character player) => CheckExitLayer(player);

    /// <summary>The dead count too.</summary>
    public void CheckExitLayer(Character player)
    {
        if (!IsRed || CheckSuccessEscape || LookedAt(player, Reach) is null)
            return;

        CheckSuccessEscape = true;
        player.PlayData.MissionCount++;
        Report(() => InGameSend.AllAround_EscapeResult(true), undo: () =>
        {
            CheckSuccessEscape = false;
            player.PlayData.MissionCount--;
        });
    }

    public override void EndRound() => EndReport();

    public void ResultGame(bool result)
    {
        EndReport();
        MissionUI.ShowResoultMessage(IsRed ? result ? EscapedText : FailedText : result ? LetThroughText : HeldText);
    }
}
