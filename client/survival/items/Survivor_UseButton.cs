namespace Ironveil.Client;

/// <summary>A button with one item that the player can use.</summary>
public class Survivor_UseButton : Component
{
    public Image Icon = null!;

    /// <summary>The key cap, which is dimmed while the button is empty.</summary>
    public UiRect Cap = null!;
    public Text KeyName = null!;

    [NotStored] public SurvivorItemType MyType;
    [NotStored] public KeyEvent UseKey = KeyEvent.None;

    /// <summary>The number of the button in messages to the server.</summary>
    [NotStored] public int slot_Num;

    UseRequest request = new();

    /// <summary>The item whose use was requested last.</summary>
    SurvivorItemType usedType;

    /// <summary>
    /// Whether a new item can be put on the button. The server may still have the old item, and would then use another
    /// slot for the new one.
    /// </summary>
    public bool IsFree => MyType == SurvivorItemType.Non && !request.IsWaiting;

    /// <summary>
    /// Empties the button. Keys are assigned by slot, so that there are no gaps between them whichever buttons are
    /// hidden.
    /// </summary>
    /// <param name="slot">-1 for a hidden button.</param>
    /// <param name="requests">The requests that change the player's items.</param>
    public void Init(int slot, RequestQueue requests)
    {
        slot_Num = slot;
        request.Cancel();
        request = new UseRequest(requests);
        usedType = SurvivorItemType.Non;
        UseKey = slot < 0 ? KeyEvent.None : KeyEvent.Survivoer_Item1 + slot;
        KeyName.Value = KeyList.NameOf(UseKey);
        Show(SurvivorItemType.Non);
    }

    /// <summary>Shows an item that the player has received, and counts it.</summary>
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

    /// <summary>Items can't be used while driving, stunned or dead.</summary>
    public void OnClick_UseButton()
    {
        if (MyType == SurvivorItemType.Non)
            return;

        var player = Character.MyPlayer.OrNull();
        if (player is not { isRideCar: false, Status.IsAlive: true })
            return;

        var isStunned = player.BuffManager.isBuffTime(SurvivorItemType.Stuning);
        if (isStunned)
            return;

        usedType = MyType;
        request.Send(
            this, () => InGameSend.Ingame_SurvivorMode_Skill_Use(slot_Num), giveUp: () => Show(usedType));
        Show(SurvivorItemType.Non);
    }

    public bool IsWaitingFor(SurvivorItemType kind) => request.IsSent && usedType == kind;

    /// <summary>Called when the server has answered.</summary>
    public void Answer(bool isUsed)
    {
        var kind = usedType;
        Action? takeEffect = isUsed ? () => Character.MyPlayer.OrNull()?.DoSurvivor_Item(kind, slot_Num) : null;
        request.Answer(this, takeEffect);
    }

    /// <summary>
    /// Called when an item in this slot has its effect. Returns false if this message is late or a copy. The server may
    /// also use an item that the player hasn't requested.
    /// </summary>
    public bool EndUse(SurvivorItemType kind) => kind != usedType || request.End();
}
