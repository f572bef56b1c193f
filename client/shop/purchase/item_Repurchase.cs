namespace Ironveil.Client;

/// <summary>A row of <see cref="Popup_RepurchaseButton"/>.</summary>
public sealed class item_Repurchase : ScrollerItem
{
    public Text Type = null!;
    public new Text Name = null!;

    /// <summary>The colour of prices.</summary>
    public Color Change;

    /// <param name="args">The label and the value.</param>
    public override void GetmyInfo(object[] args)
    {
        Type.Value = (string)args[0];
        Name.Value = (string)args[1];
        Name.Color = Type.Value == UIBase.GetLanguageText(Popup_RepurchaseButton.PriceText) ? Change : Color.White;
    }
}
