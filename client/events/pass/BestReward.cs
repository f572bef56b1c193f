namespace Ironveil.Client;

/// <summary>The banner above a pass with its final reward.</summary>
public sealed class BestReward : Component
{
    public SceneObject rewardObj = null!;
    public Image itemImage = null!;
    public Text itemName = null!;

    public void Show(BattlePassItemInfo reward, Sprite? picture)
    {
        itemName.Value = reward.itemName + "\n\n(PERMANENT)";
        itemImage.Sprite = picture;
        rewardObj.SetActive(true);
    }
}
