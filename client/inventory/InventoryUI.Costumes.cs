using System.Globalization;

namespace Ironveil.Client;

// The outfit of the selected character.
public partial class InventoryUI
{
    /// <summary>The combined effects of the worn items.</summary>
    public SceneObject EquipInfo = null!;
    public Text Speed = null!;
    public Text Point = null!;
    public Text Head = null!;
    public Text Upper = null!;
    public Text Lower = null!;

    static IEnumerable<string> WornCodes => EquipManager.GetLobbyCloth().Where(ItemRules.IsCostume);

    /// <summary>
    /// Hides the buttons of kinds for which the game has no items, and gives the space to the others.
    /// </summary>
    void HideUnusedCostumeTabs()
    {
        var kinds = CSVManager.instance
            .GetCsVList(CSVManager.CSVList.Equipitems)
            .OrEmptyIfNull()
            .Select(row => Sort_LobbyUIItem.instance.GetEquitType(row.GetInt("CHR_ITEM")))
            .ToHashSet();
        var buttons = CostumeSubTab.ButtonOn.ConvertAll(mark => mark.Parent!);
        // The first button shows all kinds.
        for (var i = 1; i < buttons.Count; i++)
            buttons[i].SetActive(kinds.Contains(equipType.Head + (i - 1)));

        var bar = coustumeTab.Get<GridLayout>()!;
        var width = bar.Rect.Width - bar.Padding.X - bar.Padding.Z;
        bar.Cell = bar.Cell with { X = width / buttons.Count(button => button.Active) };
    }

    /// <summary>Called when the character wears something else: updates the rows.</summary>
    /// <param name="a">The list of rows. There is only one, with the number 0.</param>
    public void CheckAllCustom(int a)
    {
        foreach (var row in CreateInvenItems[a])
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

    /// <summary>Shows what it would cost to buy the worn items again.</summary>
    public void TouchRepurchase() =>
        Screens.Open<Popup_RepurchaseButton>()?.GetInfo([.. WornCodes]);
}
