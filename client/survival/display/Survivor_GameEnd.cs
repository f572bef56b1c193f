using System.Collections;

namespace Ironveil.Client;

/// <summary>The end of a survival match on the result screen.</summary>
public class Survivor_GameEnd : Component
{
    // The texts for the first place, and for places from 2, 6 and 13 on.
    const int _1stTest = 7640, _2ndTest = 7641, _6thTest = 7642, _13thTest = 7643;

    public Text LastMention = null!;
    public Text NickName = null!;

    /// <summary>The player's place.</summary>
    public Text Player = null!;

    /// <summary>The number of players.</summary>
    public Text PlayerCount = null!;
    public Text Kill = null!;
    public Text Point = null!;
    public Text Sp = null!;
    public UiRect Back = null!;
    public UiRect Texts = null!;
    public Button ExitButton = null!;

    /// <summary>
    /// Freezes and blurs the match. It appears together with the texts, so that the player can see their death.
    /// </summary>
    public SceneObject Veil = null!;

    /// <summary>The points for a place; -1 for an invalid place.</summary>
    /// <param name="index">The place, starting at 0.</param>
    [Unused]
    public static int Rank_Point(int index) =>
        SurvivalReward.IsPlace(index + 1) ? SurvivalReward.Of(index + 1).ResultPoint : -1;

    /// <summary>The SP for a place; -1 for an invalid place.</summary>
    /// <param name="index">The place, starting at 0.</param>
    [Unused]
    public static int Rank_Sp(int index) =>
        SurvivalReward.IsPlace(index + 1) ? SurvivalReward.Of(index + 1).ResultSp : -1;

    /// <summary>The survival points for a place; -1 for an invalid place.</summary>
    /// <param name="index">The place, starting at 0.</param>
    [Unused]
    public static int Rank_SurvivorPoint(int index) =>
        SurvivalReward.IsPlace(index + 1) ? SurvivalReward.Of(index + 1).SurvivorSp : -1;

    public static string LastMention_Set(int rank) => UIBase.GetLanguageText(rank switch
    {
        1 => _1stTest,
        >= 2 and <= 5 => _2ndTest,
        >= 6 and <= 12 => _6thTest,
        _ => _13thTest,
    });

    public void init()
    {
        if (Network_Ingame.MyCharacter.OrNull() is not { } player)
            return;

        var rank = Survivor_Status.instance.GetDeadUser_rank(player.Id);
        PlayerCount.Value = $"/{Survivor_Status.instance.GetMax_Player_count()}";
        Player.Value = $"#{rank}";
        Player.Color = Theme.Color(rank == 1 ? "signal" : "bone");
        Kill.Value = $"KILL : {player.PlayData.KillCount}";
        Sp.Value = $"GOLD : {player.PlayData.RewardSP}";
        Point.Value = $"EXP : {player.PlayData.RewardPoint}";
        NickName.Value = player.Nickname;
        LastMention.Value = LastMention_Set(rank);
        Back.Opacity = Texts.Opacity = 0.2f;
        Reveal(false);
        ExitButton.Interactable = false;
        // The message about the player's death may arrive before the one about the hit.
        var hasDied = player.Status.IsDeath || rank > 1;
        const float delayAfterDeath = 3, delayAfterWin = 1;
        StartRoutine(ShowText(hasDied ? delayAfterDeath : delayAfterWin));
    }

    void Reveal(bool isShown)
    {
        Veil.SetActive(isShown);
        Texts.Owner.SetActive(isShown);
        ExitButton.Owner.SetActive(isShown);
    }

    IEnumerator ShowText(float seconds)
    {
        yield return Wait.Seconds(seconds);
        StartRoutine(FadeIN());
    }

    IEnumerator FadeIN()
    {
        const double stepTime = 0.12;
        const float opacityPerStep = 0.096f;
        Reveal(true);
        while (Back.Opacity < 1)
        {
            yield return Wait.Seconds(stepTime);
            Back.Opacity = Texts.Opacity = MathF.Min(1, Back.Opacity + opacityPerStep);
        }

        ExitButton.Interactable = true;
    }
}
