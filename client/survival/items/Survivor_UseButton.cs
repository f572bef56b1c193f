namespace Ironveil.Client;

/// <summary>Holds one item until the player uses it.</summary>
public class Survivor_UseButton : Component
{
    public Image Icon = null!;

    /// <summary>The cap that names its key, dim while it holds nothing.</summary>
    public UiRect Cap = null!;
    public Text KeyName = null!;

    [NotStored] public SurvivorItemType MyType;
    [NotStored] public KeyEvent UseKey = KeyEvent.None;

    /// <summary>The number by which the server knows it.</summary>
    [NotStored] public int slot_Num;

    /// <summary>Empties it. Keys go by slots, so that there is no gap among them whichever buttons are hidden.</summary>
    /// <param name="slot">-1 for a hidden one.</param>
    public void Init(int slot)
    {
        (slot_Num, UseKey) = (slot, slot < 0 ? KeyEvent.None : KeyEvent.Survivoer_Item1 + slot);
        KeyName.Value = $"F{slot + 1}";
        Show(SurvivorItemType.Non);
    }

    public void SetButton(SurvivorItemType T)
    {
        Show(T);
        Survivor_Status.instance.getBuffItems(T);
    }

    void Show(SurvivorItemType kind)
    {
        MyType = kind;
        SurvivorIcons.Show(Icon, kind);
        Icon.Owner.SetActive(kind != SurvivorItemType.Non);
        Cap.Opacity = kind == SurvivorItemType.Non ? 0.5f : 1;
    }

    protected override void EveryFrame()
    {
        if (InputManager.GetKeyDown(UseKey))
            OnClick_UseButton();
    }

    /// <summary>Nobody uses anything while he drives, is stunned or lies dead.</summary>
    public void OnClick_UseButton()
    {
        if (MyType == SurvivorItemType.Non || Character.MyPlayer.OrNull() is not { isRideCar: false, Status.IsAlive: true } player
            || player.BuffManager.isBuffTime(SurvivorItemType.Stuning))
            return;

        InGameSend.Ingame_SurvivorMode_Skill_Use(slot_Num);
        Show(SurvivorItemType.Non);
    }
}
