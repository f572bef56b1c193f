namespace Ironveil.Client;

public partial class Character
{
    /// <summary>Effects of its buffs; the first two glow at the hands.</summary>
    [NotStored] public readonly SceneObject?[] BuffEffect = new SceneObject?[13];

    /// <summary>Where the first two hang, for those who see it from outside.</summary>
    [Optional] public Transform? R_HAnd;
    [Optional] public Transform? L_Hand;

    /// <summary>Looks at the spot where its decoy is put up.</summary>
    [Optional] public Transform? Scarecrow_Pointer;

    static MIniSurvivorScoreUI? SurvivalDisplay => MIniSurvivorScoreUI.Current;

    void CheckSurvivalKeys()
    {
        if (InputManager.GetKeyDown(KeyEvent.Potion) && Status.Current.HP < Status.Default.HP)
            SurvivalDisplay?.UsePotion();

        var asksForItem = InputManager.GetKeyDown(KeyEvent.GetItem) && SurvivalDisplay is not { IsBoxOpen: true };
        if (asksForItem && m_InGameUI.OrNull() is { } display)
        {
            if (display.isSurvivorItem_ready)
                display.Use_Survivor_Item();

            if (display.isCarRide_ready)
                display.Send_Ride_Car(Id);
        }

        if (!InputManager.GetKeyDown(KeyEvent.MiniMap) || SurvivalDisplay is not { MiniMap.Keys.IsFree: true } panel)
            return;

        if (panel.MiniMap.Owner.Shown)
            panel.MiniMap.closeMap();
        else
            panel.OnTouch_MiniMap();
    }

    /// <summary>The own player walks away from something that he could have picked up.</summary>
    protected override void WhenTriggerLeft(Collider other)
    {
        if (!IsMine || !other.Name.Contains("SurvivorItem") || other.Get<SurvivorItem>() is null)
            return;

        HideItemButton();
        m_InGameUI.OrNull()?.Off_Survivor_Item();
    }

    static void HideItemButton() => SurvivalDisplay?.GetItemButtonOn(false, null, SurvivorItemType.Non);

    /// <summary>The dead drive no vehicle and pick up nothing.</summary>
    void LetGoOfSurvival()
    {
        if (IsMine)
        {
            m_InGameUI.OrNull()?.OFf_Car_RideButton();
            SurvivalDisplay?.ClosePanels();
        }

        LeaveVehicle();
    }

    /// <summary>It leaves the match: another client moves the vehicles from now on, if this one did.</summary>
    void LeaveSurvival()
    {
        // Those who died before this client arrived are counted already.
        if (Status.IsAlive)
            Survivor_Status.instance.GetDeadUser(Id);

        if (Ingame.Instance.OrNull() is { } match && match.captineID == Id && match.cationCandidate.Count > 0)
        {
            var next = match.cationCandidate[0];
            if (next == MyPlayer.OrNull()?.Id)
                match.ChanreCaptionRoom(true);

            match.captineID = next;
            match.cationCandidate.RemoveAt(0);
        }

        // Else the vehicles would be left to somebody who is gone.
        Ingame.Instance.OrNull()?.cationCandidate.Remove(Id);
        LeaveVehicle();
    }

    /// <summary>Every frame: the time of its buffs runs.</summary>
    public void SurvivorBuffToDo() => BuffManager.DoUpdateBuffItems(Clock.Delta);

    /// <summary>The server says that a buff begins.</summary>
    /// <param name="slot">The slot that held the item; -1 for none.</param>
    /// <param name="time">In seconds; 0 for the time in the table.</param>
    public void DoSurvivor_Item(SurvivorItemType item, int slot = -1, float time = 0)
    {
        if (item == SurvivorItemType.Stuning && Move.OrNull() is { } move)
            move.m_InputDir = default;

        BuffManager.GetBuff(item, slot, time);
    }
}
