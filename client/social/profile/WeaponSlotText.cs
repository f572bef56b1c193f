namespace Ironveil.Client;

/// <summary>The row of one loadout in a profile.</summary>
public sealed class WeaponSlotText : Component
{
    /// <summary>Values of the column SLOT.</summary>
    public const int MainSlot = 0, SubSlot = 1, MeleeSlot = 2;

    public Text mainWeaponText = null!;
    public Text subWeaponText = null!;
    public Text meleeWeaponText = null!;

    /// <summary>Pictures by slot.</summary>
    public Image[] pictures = [];

    public static string? WeaponIn(string[] loadout, int slot) =>
        loadout.LastOrDefault(code => ItemLook.WeaponNumber(code, "SLOT") == slot);

    /// <param name="loadout">The codes of its weapons; null if the player doesn't have this loadout.</param>
    public void Show(string[]? loadout)
    {
        Owner.SetActive(loadout is not null);
        Show(mainWeaponText, MainSlot);
        Show(subWeaponText, SubSlot);
        Show(meleeWeaponText, MeleeSlot);

        void Show(Text name, int slot)
        {
            var code = WeaponIn(loadout ?? [], slot);
            var weapon = code is null ? new ItemLook("", null) : ItemLook.Weapon(code);
            name.Value = weapon.Caption;
            pictures[slot].Sprite = weapon.Picture;
        }
    }
}
