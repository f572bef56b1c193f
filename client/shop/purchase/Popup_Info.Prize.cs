using System.Globalization;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

// The prizes of a capsule machine.
public sealed partial class Popup_Info
{
    /// <summary>The only consumable whose description is in the table of the machines and not in the shop's.</summary>
    const string CapsuleOnlyCid = "4624";

    public void SetData(SUB_CAPSULE_INFO item)
    {
        string? Cell(CSVList table, string column) =>
            CSVManager.instance.GetStringItem(table, "CID", curInfoID, column);

        var prize = CapsulePrize.Of(item);
        curInfoType = CapsulePrize.IsWeapon(item.type) ? InfoType.CapsuleWeapon : InfoType.CapsuleItem;
        curInfoID = item.cid.ToString(CultureInfo.InvariantCulture);
        // A prize isn't for sale, but this keeps SetUI from showing the data of an owned item.
        isBuyInfo = true;
        SetUI();
        ShowButtons(oneBtn);
        HideRow(uiPrice);
        ShowRow(uiClass, RankText, GetLanguageText(AnyRankText));
        if (IsWeapon())
        {
            ShowHead(OwnedWeaponTitle, prize.Name, prize.Picture);
            ShowStats(Cell(CSVList.Weapon, "ITEMCODE") ?? "");
            // The machine's main prize is permanent. Any other weapon is won for one of three periods.
            var isMainPrize = Cell(CSVList.CapsuleShopList, "MAIN") == "1";
            var term = isMainPrize ? ItemLook.Term(ItemRules.Permanent) : "1/7/30" + GetLanguageText(DaysText);
            ShowRow(uiPeriod, TimeLeftText, term);
            return;
        }

        ShowHead(OwnedItemTitle, prize.Name, prize.Picture);
        var table = curInfoID == CapsuleOnlyCid ? CSVList.CapsuleShopList : CSVList.ItemShopList;
        Describe(ToInt(Cell(table, "INFO")));
        var days = ToInt(Cell(CSVList.CapsuleShopList, "PERIOD"));
        ShowRow(uiPeriod, TimeLeftText, ItemLook.Term(days > 0 ? days : ItemRules.Permanent));
    }
}
