namespace Ironveil.Client;

// The loadouts A to D: the current one, and the popup with the others.
public partial class WeaponInfoUI
{
    /// <summary>The pictures and names of the weapons in a loadout.</summary>
    public class SLOTDATA : Component
    {
        public Image[] images = [];
        public Text[] names = [];
    }

    /// <summary>The first loadout that requires an item.</summary>
    const int FirstLocked = 2;

    /// <summary>The letter of the current loadout.</summary>
    public Text uiWeaponSet = null!;

    /// <summary>The button that opens the list of loadouts.</summary>
    public SceneObject weaponSetObj = null!;

    /// <summary>The list of loadouts.</summary>
    public SceneObject weaponSlotPop = null!;

    /// <summary>One row for each loadout.</summary>
    public Transform[] slotObjs = [];
    public SLOTDATA[] sloData = [];

    /// <summary>The current loadout.</summary>
    [NotStored] public int WeaponSlotIdx;

    /// <summary>The names of the weapons in each loadout, by slot. They don't change during a match.</summary>
    public List<string?[]> TypeList { get; } = [];

    static bool HasAllSets => Character.MyPlayer.OrNull()?.Status.Current.IsAddWeaponType == true;

    /// <summary>
    /// Weapons of a used loadout lose durability. In survival, players fight with the weapons they find, so no
    /// loadout is used.
    /// </summary>
    static void MarkUsed(int set)
    {
        if (!Util.IsSurvivorMode() && set >= 0 && set < InGameSend.useType.Length)
            InGameSend.useType[set] = true;
    }

    /// <summary>Sets whether the player may select another loadout.</summary>
    public void AppearChangeBtn(bool active)
    {
        if (Display is { isSlotBtnActive: true })
            weaponSetObj.SetActive(active);

        if (!active)
            weaponSlotPop.SetActive(false);

        if (!Util.IsEventMode())
            return;

        weaponSetObj.SetActive(false);
        weaponSlotPop.SetActive(false);
    }

    /// <summary>Called when another loadout is in use.</summary>
    public void ChangeWeaponSet(int idx)
    {
        if (Util.IsEventMode())
            return;

        WeaponSlotIdx = idx;
        SetAlpha();
        MarkUsed(idx);
        uiWeaponSet.Value = idx switch
        {
            1 => "B",
            2 => "C",
            3 => "D",
            _ => "A",
        };
    }

    protected override void EveryFrame()
    {
        var popup = weaponSlotPop.Get<FreePointer>()!;
        var isKeyPressed = weaponSetObj.IsShown && popup.CanToggle && InputManager.GetKeyDown(KeyEvent.WeaponData);
        if (isKeyPressed || popup.Take(Key.Escape))
        {
            OnClick_WeaponSlotPop();
            return;
        }

        var set = popup.TakeChoice(slotObjs.Length);
        if (set >= 0)
            OnClick_ChangeWeaponSet(set);
    }

    public void OnClick_WeaponSlotPop()
    {
        weaponSlotPop.SetActive(!weaponSlotPop.Active);
        if (weaponSlotPop.Active)
            InitSlotPopup();
    }

    public void InitSlotPopup()
    {
        SetAlpha();
        SetSlotData();
    }

    /// <summary>Highlights the current loadout.</summary>
    void SetAlpha()
    {
        for (var i = 0; i < slotObjs.Length; i++)
            ((UiRect)slotObjs[i]).Opacity = i == WeaponSlotIdx ? 1 : 0.5f;
    }

    void SetSlotData()
    {
        for (var row = 0; row < sloData.Length; row++)
        {
            var names = TypeList.ElementAtOrDefault(row) ?? [];
            if (row >= FirstLocked)
            {
                var isEmpty = Array.TrueForAll(names, n => n is null);
                var weapons = slotObjs[row].Child(1).Owner;
                var emptyText = slotObjs[row].Child(2).Owner;
                weapons.SetActive(!isEmpty);
                emptyText.SetActive(isEmpty);
                if (isEmpty)
                    continue;
            }

            var isOpen = row < FirstLocked || HasAllSets;
            for (var slot = 0; slot < Math.Min(names.Length, sloData[row].images.Length); slot++)
            {
                var image = sloData[row].images[slot];
                var label = sloData[row].names[slot];
                image.Enabled = isOpen && names[slot] is not null;
                label.Value = image.Enabled ? names[slot]!.Replace('_', ' ').ToUpperInvariant() : "";
                if (image.Enabled)
                    SetWeaponImg(names[slot]!, image);
            }
        }
    }

    void SetWeaponImg(string name, Image images) => images.Sprite = WeaponPicture.Of(name) ?? images.Sprite;

    /// <summary>Selects a loadout. It needs a primary weapon.</summary>
    public void OnClick_ChangeWeaponSet(int index)
    {
        var isLocked = index >= FirstLocked && !HasAllSets;
        var hasPrimary = TypeList.ElementAtOrDefault(index) is [not null, ..];
        if (isLocked || !hasPrimary)
            return;

        // The server has already decided with which loadout a player respawns in the next frame.
        if (Network_Ingame.MyCharacter.OrNull() is { Inven: { } inventory, Status.CheckForIntrusion: false } player)
        {
            inventory.ChangeType((Inventory.TypeValue)index);
            // In training, a living player gets the new weapons full and in the hand at once.
            if (player.Status.IsAlive && Util.IsTraining())
                inventory.Revive();
        }

        weaponSlotPop.SetActive(false);
    }
}
