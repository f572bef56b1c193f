namespace Ironveil.Client;

/// <summary>Shows how many supply keys the player won in a match.</summary>
public sealed class Popup_SupplyKeyAcquisition : UIBase
{
    const int KeyText = 2324;

    public Text itemName = null!;

    public void Init(int rewardKey)
    {
        // The keys are shown now, so the popup about a new rank must not show them again when it closes.
        if (UIManager.instance.GetUI<Lobby_EnterRoomUI>(true) is { } room)
            room.gameResultInfo.acquisition = false;

        itemName.Value = $"{GetLanguageText(KeyText)} x{Numbers.Whole(rewardKey)}";
    }

    /// <summary>If the match also brought a new rank, that is shown next.</summary>
    public void OnClick_OK()
    {
        var result = UIManager.instance.GetOpen<Lobby_EnterRoomUI>()?.gameResultInfo ?? default;
        if (result.rankUp)
            UIManager.instance.Open<Popup_RankUPUI>()?.Init(result.beforeRank, result.afterRank);

        OnClose();
    }

    public override void OnBackKey() => OnClick_OK();
}
