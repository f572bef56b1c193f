/*
 * Holds the match display's references to the survival arrow, map and vehicle; its methods have
 * empty bodies, so calling them changes no state.
 */
namespace Ironveil.Client;

/// <summary>The survival mode's part of the match display.</summary>
[Later]
public class MIniSurvivorScoreUI : Component
{
    [Optional] public Survivor_MagneticArrow? Arrow;

    /// <summary>The vehicle that the player can board, or drives.</summary>
    [NotStored] public SurvivorCar? car_to_board;

    [Optional] public Survivor_MiniMap? MiniMap;

    public void Init(MiniScoreUI ui)
    {
    }

    public void startCount()
    {
    }

    public void CarRideButtonON(bool isOn, SurvivorCar? C)
    {
    }

    public void DoItemButtonTodo()
    {
    }

    public void DriveUION(bool isON)
    {
    }

    /// <summary>
    /// Image may be null: after the local player's successful pick-up, AddToInventory passes it
    /// with isOn false and the kind Non.
    /// </summary>
    public void GetItemButtonOn(bool isOn, Sprite? Image, SurvivorItem.SurvivorItemType T)
    {
    }

    public void GetUserCount(int CurrentUSer, int TotalUser)
    {
    }

    public void OnTouch_MiniMap()
    {
    }

    public void TurnOnGetWeaponBox(bool isMain, int pos, List<int> cidList)
    {
    }

    public void TurnOnGetItemBox(int pos, List<int> cidList)
    {
    }

    public void TurnOnGoldBox(int pos, List<int> cidList)
    {
    }

    public void UsePotion()
    {
    }

    /// <summary>
    /// Takes no number, because AddToInventory first raises the count in Survivor_Status, capped at
    /// ItemRules.MaxSurvivalItems, and calls this afterwards.
    /// </summary>
    public void SetResurrectionItemCount()
    {
    }
}
