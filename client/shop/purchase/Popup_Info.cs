namespace Ironveil.Client;

[Later]
public sealed partial class Popup_Info : UIBase
{
    public void SetData(string id, InfoType type, bool isBuy, int iswn, SceneObject? Caller, InventoryUI? U, int equiNum)
    {
    }

    public void SetUI()
    {
    }
}
