namespace Ironveil.Client;

// The weapon sets A to D: which one is in use, and the popup that offers the others.
public partial class WeaponInfoUI
{
    /// <summary>Pictures and names of the weapons of a set.</summary>
    public class SLOTDATA : Component
    {
        public Image[] images = [];
        public Text[] names = [];
    }

    /// <summary>Sets from this one on need an item.</summary>
    const int FirstLocked = 2;

    /// <summary>Letter of the set in use.</summary>
    public Text uiWeaponSet = null!;

    /// <summary>The button of the popup, and the popup.</summary>
    public SceneObject weaponSetObj = null!;
    public SceneObject weaponSlotPop = null!;

    /// <summary>A row for each weapon set.</summary>
    public Transform[] slotObjs = [];
    public SLOTDATA[] sloData = [];

    [NotStored] public int WeaponSlotIdx;

    /// <summary>Names of the weapons of each set by slot; a match does not change them.</summary>
    public List<string?[]> TypeList { get; } = [];

    static bool HasAllSets => Character.MyPlayer.OrNull()?.Status.Current.IsAddWeaponType == true;

    /// <summary>A used set wears out. Survivors fight with what they find, so they use none.</summary>
    static void MarkUsed(int set)
    {
        if (!Util.IsSurvivorMode() && set >= 0 && set < InGameSend.useType.Length)
            InGameSend.useType[set] = true;
    }

    /// <summary>The player may choose another set now.</summary>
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

    /// <summary>A set is in use now.</summary>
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

    /// <summary>Before the options, which would take the key that closes the popup.</summary>
    protected override int Order => -1;

    protected override void EveryFrame()
    {
        var popup = weaponSlotPop.Get<FreePointer>()!;
        if (weaponSetObj.Shown && popup.IsFree && InputManager.GetKeyDown(KeyEvent.WeaponData) || popup.Take(Key.Escape))
            OnClick_WeaponSlotPop();
        else if (popup.TakeChoice(slotObjs.Length) is >= 0 and var set)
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

    /// <summary>The set in use stands out.</summary>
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
                slotObjs[row].Child(1).Owner.SetActive(!isEmpty);
                slotObjs[row].Child(2).Owner.SetActive(isEmpty);
                if (isEmpty)
                    continue;
            }

            var isOpen = row < FirstLocked || HasAllSets;
            for (var slot = 0; slot < Math.Min(names.Length, sloData[row].images.Length); slot++)
            {
                var (image, label) = (sloData[row].images[slot], sloData[row].names[slot]);
                image.Enabled = isOpen && names[slot] is not null;
                label.Value = image.Enabled ? names[slot]!.Replace('_', ' ').ToUpperInvariant() : "";
                if (image.Enabled)
                    SetWeaponImg(names[slot]!, image);
            }
        }
    }

    void SetWeaponImg(string name, Image images) => images.Sprite = WeaponPicture.Of(name) ?? images.Sprite;

    public void OnClick_ChangeWeaponSet(int index)
    {
        if (index >= FirstLocked && !HasAllSets || index < 0 || index >= TypeList.Count || TypeList[index] is not [not null, ..])
            return;

        if (Network_Ingame.MyCharacter.OrNull() is { Inven: { } inventory } own)
        {
            inventory.ChangeType((Inventory.TypeValue)index);
            if (own.Status.IsAlive && Util.IsTraining())
                inventory.Revive();
        }

        weaponSlotPop.SetActive(false);
    }
}
