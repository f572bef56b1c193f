namespace Ironveil.Client;

/// <summary>A reel with weapons.</summary>
public sealed class Survivor_RandomBoxItem : PrizeReel
{
    /// <summary>The ITEMCODE of the prize; null if the table doesn't contain the weapon.</summary>
    string? MyCode;
    bool isMain;

    protected override SurvivorItemType Box => isMain ? SurvivorItemType.MainWeapone : SurvivorItemType.SubWeapone;

    /// <param name="code">The ITEMCODE of the prize.</param>
    public void InitCasinoBox(string? code, int cid, bool isMain, Survivor_RandomBox box)
    {
        this.isMain = isMain;
        MyCode = code;
        Spin(
            box, cid,
            showPrize: num => InitSpriteItem(code, num),
            showFiller: num => InitSpriteItem(SurvivorItem.GetWeaponeCode(isMain), num),
            slowest: 2500, fastest: 3500);
    }

    void InitSpriteItem(string? code, int num) =>
        SetCell(num, NameOf(code), WeaponPicture.Of(NameOf(code)), Color.White);

    static string NameOf(string? code) =>
        code is null ? "" : ItemLook.Cell(CSVManager.CSVList.Weapon, code, "NAME") ?? "";

    protected override void Take(int pos)
    {
        playSoundThing();
        InGameUI.instance?.Take(Box, pos, MyCid, UpdateGrade());
    }

    /// <summary>
    /// Returns the enchantment grade of the taken weapon. If the player already holds the same weapon, its grade rises
    /// by one. Otherwise, a primary weapon that is also in the player's loadout has the grade from there, and any
    /// other has grade 0.
    /// </summary>
    byte UpdateGrade()
    {
        var name = NameOf(MyCode);
        var slot = isMain ? MatchSlot.Primary : MatchSlot.Secondary;
        if (Character.MyPlayer.OrNull()?.Inven?.Weapons[slot].OrNull() is { } held && held.OriginName == name)
        {
            held.enchantGrade++;
            return held.enchantGrade;
        }

        if (!isMain || name.Length == 0 || SurvivorItem.Owned(LoadoutRules.Primary) is not { } owned)
            return 0;

        return NameOf(owned.itemcode) == name ? owned.enchant_grade : (byte)0;
    }
}
