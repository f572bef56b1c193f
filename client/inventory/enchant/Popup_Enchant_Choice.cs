using System.Globalization;

namespace Ironveil.Client;

/// <summary>Asks which kind of weapon to enchant.</summary>
public sealed class Popup_Enchant_Choice : UIBase
{
    /// <summary>The class of weapons for each kit.</summary>
    static readonly weaponType[] Classes =
        [weaponType.AssaultRifle, weaponType.SecondaryWeapon, weaponType.MeleeWeapon];

    public static readonly uint[] UpgradeKitwebItemCid = Array.ConvertAll(Classes, ItemRules.KitFor);
    public static readonly string[] UpgradeKitwebItemString =
        ["Weapon Upgrade kit", "Secondary Upgrade Kit", "Melee Upgrade Kit"];

    /// <summary>One line for each kit.</summary>
    public Text[] lines = [];
    public Image[] pictures = [];

    public static weaponType ClassOfKit(int index) => Classes.ElementAtOrDefault(index);

    public static uint CountOfKit(int index) =>
        UserInfo.instance.myStats.lobbyuserData.kx_webitem.GetValueOrDefault(UpgradeKitwebItemCid[index]).item_count;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        for (var i = 0; i < lines.Length; i++)
        {
            lines[i].Value = string.Create(CultureInfo.InvariantCulture,
                $"{UpgradeKitwebItemString[i]} : {CountOfKit(i)}");
            pictures[i].Sprite = ItemLook.Consumable(UpgradeKitwebItemCid[i]).Picture;
        }
    }

    public void OpenEnchantPopup(int index)
    {
        // Close this first, because the other popup opens it again if there is no suitable weapon.
        OnClose();
        UIManager.instance.Open<Popup_Enchant>(ClassOfKit(index));
    }
}
