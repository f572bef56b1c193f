namespace Ironveil.Client;

/// <summary>A line of the kill feed: killer, weapon and victim. It disappears by itself.</summary>
public class KillLogItem : Component
{
    /// <summary>How long a line is visible, in seconds.</summary>
    const float DisplayTime = 3;

    /// <summary>The width of a gun's picture. Those of grenades are smaller.</summary>
    const float GunWidth = 80;
    const float GrenadeWidth = 26;

    /// <summary>Grenades of other weapon tables. The table of this game doesn't have them.</summary>
    static readonly string[] GrenadeVariants = ["HONOUR M67_1", "HONOUR M18 SMOKE_1", "GOLD TIGER M67_1"];

    public Image weaponImg = null!;
    public Text uiKiller = null!;
    public Text uiVictim = null!;

    [NotStored, Unused] public int posIndex;

    /// <summary>How long it has been visible, in seconds.</summary>
    [NotStored] public float time;

    public void SetData(int index, Character? killer, Character victim, string weaponName)
    {
        posIndex = index;
        time = 0;
        // In survival, the shrinking zone kills without a killer.
        uiKiller.Value = killer?.Nickname ?? "Magnetic";
        uiVictim.Value = victim.Nickname;
        uiKiller.Color = ColorOf(killer);
        uiVictim.Color = ColorOf(victim);
        Get<Panel>()!.Look = killer is { IsMine: true } || victim.IsMine ? "ownKill" : "match";
        ShowWeapon(weaponName);
        if (Owner.GetAbove<KillLogUI>() is not { } feed)
            return;

        Transform.SetParent(feed.killLogPos[index], keepWorld: false);
        Transform.LocalPosition = default;
    }

    void ShowWeapon(string name)
    {
        // All grenades share one picture here. The flashbang is "Flashbang" in this game's table, but it never kills.
        if (name.Contains("Smoke") || name.Contains("FlashBang") || GrenadeVariants.Contains(name))
            name = GrenadeRules.Frag;

        var display = InGameUI.instance;
        weaponImg.Sprite = display?.GetWhiteWeaponImage(name) ?? display?.GetWhiteWeaponImage("default");
        weaponImg.Rect.Width = name.Contains("Grenade") ? GrenadeWidth : GunWidth;
    }

    static Color ColorOf(Character? player) => player?.GetTeamFlag() switch
    {
        eTEAMFLAG.REDTEAM => Theme.Color("matchRed"),
        eTEAMFLAG.BLUETEAM => Theme.Color("matchBlue"),
        _ => Theme.Color("text2"),
    };

    protected override void EveryFrame()
    {
        time += Clock.Delta;
        if (time < DisplayTime)
            return;

        time = 0;
        Owner.SetActive(false);
    }
}
