namespace Ironveil.Client;

/// <summary>A reel of weapons.</summary>
public sealed class Survivor_RandomBoxItem : PrizeReel
{
    /// <summary>ITEMCODE of the prize; null for a weapon that the table lacks.</summary>
    string? MyCode;
    bool isMain;

    protected override SurvivorItemType Box => isMain ? SurvivorItemType.MainWeapone : SurvivorItemType.SubWeapone;

    /// <param name="code">The prize's ITEMCODE.</param>
    public void InitCasinoBox(string? code, int cid, bool isMain, Survivor_RandomBox box)
    {
        (this.isMain, MyCode) = (isMain, code);
        Spin(box, cid, num => InitSpriteItem(code, num), num => InitSpriteItem(SurvivorItem.GetWeaponeCode(isMain), num), 2500, 3500);
    }

    void InitSpriteItem(string? code, int num) => SetCell(num, NameOf(code), WeaponPicture.Of(NameOf(code)), Color.White);

    static string NameOf(string? code) => code is null ? "" : ItemLook.Cell(CSVManager.CSVList.Weapon, code, "NAME") ?? "";

    protected override void Take(int pos)
    {
        playSoundThing();
        InGameSend.Ingame_SurvivorMode_Get_Item(Box, pos, MyCid, Grade());
    }

    /// <summary>The player's own main weapon comes as he has enchanted it, and one that he already holds gets better.</summary>
    byte Grade()
    {
        var name = NameOf(MyCode);
        if (Character.MyPlayer.OrNull()?.Inven?.Weapons[isMain ? 0 : 1].OrNull() is { } held && held.OriginName == name)
            return ++held.enchantGrade;

        return isMain && name.Length > 0 && SurvivorItem.Owned(LoadoutRules.Primary) is { } own && NameOf(own.itemcode) == name ? own.enchant_grade : (byte)0;
    }
}
