namespace Ironveil.Client;

/// <summary>A spawn point on the big map to which the player can teleport.</summary>
public class Survivor_Minimap_TeleportButton : Component
{
    public Text Number = null!;

    /// <summary>A touch presses the same key as the number.</summary>
    public ButtonInput MyInput = null!;

    Survivor_MiniMap? MiniMap;

    /// <summary>Its spawn point.</summary>
    public int MyNaum { get; private set; }

    /// <param name="ButtonNum">Starts at 0.</param>
    public void Init(Survivor_MiniMap map, int TelNum, int ButtonNum)
    {
        MiniMap = map;
        MyNaum = TelNum;
        MyInput.Key = KeyEvent.Survivor_Gun_Select_1 + ButtonNum;
        Number.Value = $"{ButtonNum + 1}";
    }

    protected override void EveryFrame()
    {
        if (InputManager.GetKeyDown(MyInput.Key))
            OnTouchTeleport();
    }

    public void OnTouchTeleport()
    {
        if (Character.MyPlayer.OrNull()?.BuffManager.isBuffTime(SurvivorItemType.Stuning) == false)
            MiniMap?.DoTeleport(MyNaum);
    }
}
