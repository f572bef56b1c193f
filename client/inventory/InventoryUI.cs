namespace Ironveil.Client;

[Later]
public class InventoryUI : UIBase
{
    /// <summary>Covers the effects on the items while a message lies above them.</summary>
    [Optional] public SceneObject? EffectEraser;

    /// <summary>The entry of the item that is being used.</summary>
    [NotStored] public SceneObject? webitem;
}
