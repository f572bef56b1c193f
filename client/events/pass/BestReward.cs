namespace Ironveil.Client;

/// <summary>The banner over a pass: what waits at its end.</summary>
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
