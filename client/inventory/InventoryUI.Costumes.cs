using System.Globalization;

namespace Ironveil.Client;

// What the main character wears.
public partial class InventoryUI
{
    /// <summary>What the worn pieces add up to.</summary>
    public SceneObject EquipInfo = null!;
    public Text Speed = null!;
    public Text Point = null!;
    public Text Head = null!;
    public Text Upper = null!;
    public Text Lower = null!;

    static IEnumerable<string> WornCodes => EquipManager.GetLobbyCloth().Where(ItemLook.IsCostume);

    /// <summary>The character wears something else.</summary>
    public void CheckAllCustom()
    {
        foreach (var row in Rows)
            row.nonEquit();
    }

    public void OpenEquitInfo()
    {
        EquipInfo.SetActive(!EquipInfo.Active);
        SetEquitInfo();
    }

    public void SetEquitInfo()
    {
        Speed.Value = Sum("SPEED");
        Point.Value = Sum("ADD_POINT_2");
        Head.Value = Sum("PROTECT_HEAD_2");
        Upper.Value = Sum("PROTECT_UPPERBODY_2");
        Lower.Value = Sum("PROTECT_LEGS_2");
    }

    static string Sum(string column) => WornCodes
        .Select(code => CSVManager.ToFloat(ItemLook.Cell(CSVManager.CSVList.Equipitems, code, column)))
        .Where(float.IsFinite)
        .Sum()
        .ToString("'+ '0.00' %';'- '0.00' %'", CultureInfo.InvariantCulture);

    /// <summary>Shows what it would cost to buy the worn pieces again.</summary>
    [LeadsTo(typeof(Popup_RepurchaseButton))]
    public void TouchRepurchase() =>
        (Screens.OpenUI(eUItype.Popup_RepurchaseButton, false, false) as Popup_RepurchaseButton)?.GetInfo([.. WornCodes]);
}
