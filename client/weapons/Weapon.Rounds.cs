namespace Ironveil.Client;

// Magazine and reserve.
public partial class Weapon
{
    /// <summary>Rounds in reserve.</summary>
    public int ExtraBullet { get; set; }

    /// <summary>Rounds in the magazine.</summary>
    public int CurrentMagazine { get; set; }

    /// <summary>Fills magazine and reserve.</summary>
    public void InitBullet()
    {
        ExtraBullet = _Data.MaxBullet;
        CurrentMagazine = _Data.Magazine;
        ShowBulletUI();
        m_reloadBlock = false;
    }

    /// <summary>Moves rounds from the reserve to the magazine. In practice mode, the reserve is unlimited.</summary>
    public void ReloadBullet()
    {
        var rounds = Math.Min(_Data.Magazine - CurrentMagazine, ExtraBullet);
        CurrentMagazine += rounds;
        if (!Util.IsTraining())
            ExtraBullet -= rounds;

        ShowBulletUI();
        m_reloadBlock = false;
    }

    /// <summary>Sets another grade and keeps the current rounds.</summary>
    public void Enchat_Change(byte Enchant) =>
        _Data.Magazine = Number(Tables.GetIntItem(CSVManager.CSVList.Weapon, "NAME", OriginName, "ROUND"))
            + ExtraRounds(_Data._Group, Enchant);

    /// <summary>Called when ammunition was picked up.</summary>
    [Unused]
    public void UseSurvivor_AddBullet()
    {
        // This gun only gets a full magazine.
        if (!OriginName.Contains("RUBBER BAND GUN"))
        {
            var maxReserve = _Data._Group switch
            {
                Group.ShotGun or Group.SMG or Group.Rifle or Group.Sniper => 240,
                Group.Pistol or Group.SW => 90,
                _ => int.MaxValue,
            };
            ExtraBullet = Math.Min(ExtraBullet + _Data.Magazine, maxReserve);
        }

        CurrentMagazine = _Data.Magazine;
        ShowBulletUI();
    }

    public void ShowBulletUI()
    {
        if (!IsOwn)
            return;

        var display = Owner!.m_InGameUI.OrNull();
        var slot = Owner.Inven is { } inventory ? Array.IndexOf(inventory.Weapons, this) : -1;
        // Knives have no rounds to display.
        if (slot is >= 0 and not MatchSlot.Melee)
        {
            var index = slot < MatchSlot.Melee ? slot : slot - 1;
            display?.weaponInfoUI.OrNull()?.SetBulletCount(this, index);
        }

        if (Util.IsEventMode())
            display?.grenadeModeUI.OrNull()?.SetBulletCount();
    }
}
