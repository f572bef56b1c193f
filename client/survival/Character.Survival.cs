namespace Ironveil.Client;

// What a character does only in survival: items, buffs and the vehicles that its client simulates.
public partial class Character
{
    /// <summary>
    /// The effects of its buffs, by the numbers in the column BuffNum of the table. The first two glow at the hands.
    /// </summary>
    [NotStored] public readonly SceneObject?[] BuffEffect = new SceneObject?[13];

    /// <summary>The parents of the first two effects on a character seen from outside.</summary>
    [Optional] public Transform? R_HAnd;
    [Optional] public Transform? L_Hand;

    /// <summary>Points to the position at which a decoy is placed.</summary>
    [Optional] public Transform? Scarecrow_Pointer;

    static MIniSurvivorScoreUI? SurvivalDisplay => MIniSurvivorScoreUI.Current;

    void CheckSurvivalKeys()
    {
        if (InputManager.GetKeyDown(KeyEvent.Potion) && Status.Current.HP < Status.Default.HP)
            SurvivalDisplay?.UsePotion();

        if (InputManager.GetKeyDown(KeyEvent.GetItem) && m_InGameUI.OrNull() is { } display)
            TakeOrGetIn(display);

        if (InputManager.GetKeyDown(KeyEvent.MiniMap) && SurvivalDisplay is { MiniMap.Keys.CanToggle: true } panel)
            ToggleMap(panel);
    }

    /// <summary>
    /// Takes the item and gets into the vehicle beside the player. A driver can't have a box open, so a box comes
    /// first, and the same key then gets in.
    /// </summary>
    void TakeOrGetIn(InGameUI display)
    {
        // The player may have pressed the key twice to open the box.
        if (SurvivalDisplay is { IsBoxNew: true })
            return;

        var isBoxOpen = SurvivalDisplay is { IsBoxOpen: true };
        var canTake = display.isSurvivorItem_ready && !isBoxOpen;
        if (canTake)
            display.Use_Survivor_Item();

        var opensBox = canTake && display.Survivoe_Item_type is SurvivorItemType.MainWeapone
            or SurvivorItemType.SubWeapone or SurvivorItemType.NormalBox or SurvivorItemType.WoodBox
            or SurvivorItemType.GoldBox;
        if (display.isCarRide_ready && !opensBox)
            display.Send_Ride_Car(Id);
    }

    static void ToggleMap(MIniSurvivorScoreUI panel)
    {
        if (panel.MiniMap.Owner.IsShown)
            panel.MiniMap.closeMap();
        else
            panel.OnTouch_MiniMap();
    }

    /// <summary>Called when the local player moves away from a pick-up.</summary>
    protected override void WhenTriggerLeft(Collider other)
    {
        if (!IsMine || !other.Name.Contains("SurvivorItem") || other.Get<SurvivorItem>() is null)
            return;

        HideItemButton();
        m_InGameUI.OrNull()?.Off_Survivor_Item();
    }

    static void HideItemButton() => SurvivalDisplay?.GetItemButtonOn(isOn: false, Image: null, SurvivorItemType.Non);

    /// <summary>Dead players can't drive or pick up anything.</summary>
    void EndSurvivalActions()
    {
        if (IsMine)
        {
            m_InGameUI.OrNull()?.OFf_Car_RideButton();
            SurvivalDisplay?.ClosePanels();
        }

        Vehicle?.LoseDriver();
    }

    /// <summary>
    /// Called when the character leaves the match. If its client simulated the empty vehicles, the next one takes over.
    /// </summary>
    void LeaveSurvival()
    {
        // Stores the player's place in the ranking. Players who are out got theirs when they died. A death that leads
        // to a resurrection doesn't count.
        if (PlayData.DeadCount == 0)
            Survivor_Status.instance.GetDeadUser(Id);

        if (Ingame.Instance.OrNull() is { } match && match.captineID == Id && match.cationCandidate.Count > 0)
        {
            var next = match.cationCandidate[0];
            if (next == MyPlayer.OrNull()?.Id)
                match.ChanreCaptionRoom(isCap: true);

            match.captineID = next;
            match.cationCandidate.RemoveAt(0);
        }

        // A player who has left can't take over later.
        Ingame.Instance.OrNull()?.cationCandidate.Remove(Id);
        Vehicle?.LoseDriver();
    }

    /// <summary>Updates the remaining time of its buffs in every frame.</summary>
    public void SurvivorBuffToDo() => BuffManager.DoUpdateBuffItems(Clock.Delta);

    /// <summary>Called when the server reports a new buff.</summary>
    /// <param name="slot">The slot that contained the item; -1 for none.</param>
    /// <param name="time">In seconds; 0 for the time in the table.</param>
    public void DoSurvivor_Item(SurvivorItemType item, int slot = -1, float time = 0)
    {
        if (item == SurvivorItemType.Stuning && Move.OrNull() is { } move)
            move.m_InputDir = default;

        BuffManager.GetBuff(item, slot, time);
    }
}
