namespace Ironveil.Client;

/// <summary>A line of <see cref="Popup_RepurchaseButton"/>.</summary>
public sealed class item_Repurchase : ScrollerItem
{
    public Text Type = null!;
    public Text Value = null!;

    /// <param name="args">The label and the value.</param>
    public override void GetmyInfo(object[] args) => (Type.Value, Value.Value) = ((string)args[0], (string)args[1]);
}
