namespace Ironveil.Client;

/// <summary>The player's characters, loadouts and items.</summary>
[Later]
public class InventoryUI : UIBase
{
    /// <summary>Opened from a room for snipers.</summary>
    public static bool inSniperMode;

    static InventoryUI() => Host.Forgetting += () => inSniperMode = false;

    /// <summary>Covers the effects on the items while a message lies above them.</summary>
    [Optional] public SceneObject? EffectEraser;

    /// <summary>The entry of the item that is being used.</summary>
    [NotStored] public SceneObject? webitem;

    public void OpenMenu(int type)
    {
    }

    /// <summary>Reads what the player has anew.</summary>
    public void InventoryRenew()
    {
    }

    public void OnOff_RepairStateButton(bool check)
    {
    }

    public void OpenReapir(int isn, SceneObject? row)
    {
    }

    public void OpenSell(int isn, SceneObject? row)
    {
    }

    public void OpenDestory(int isn, SceneObject? row)
    {
    }

    public void RandomBoxOpened()
    {
    }
}
