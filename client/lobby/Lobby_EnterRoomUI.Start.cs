namespace Ironveil.Client;

// Ready, start, and the way into a match that runs.
public partial class Lobby_EnterRoomUI
{
    /// <summary>A start was asked for and not answered.</summary>
    [NotStored] public bool gameStartReqCheck;
    [NotStored] public bool isReady;

    /// <summary>The last look at the sides found them even.</summary>
    [NotStored] public bool teamBalanceCheck = true;

    /// <summary>The side that was too small: blue, else red.</summary>
    [NotStored] public bool teamBlueCheck = true;

    /// <summary>Gives the start button back after a moment.</summary>
    [NotStored] public Routine? buttonRoutine;

    /// <summary>Ready was sent and not answered.</summary>
    [NotStored] public bool continuousPress;

    public override void OnUnanswered() => gameStartReqCheck = continuousPress = teamChangeCheck = false;

    public void OnClick_Ready()
    {
    }

    public void GameServer_GameReady_Req(byte status)
    {
    }

    /// <summary>The server's answer to the own status.</summary>
    public void GameReady_Ark(byte status)
    {
    }

    /// <summary>A member's status changed.</summary>
    public void GameReady_Notice(ushort id, byte status)
    {
    }

    public void GameServer_GameStart_Req()
    {
    }

    /// <summary>Looks whether the player's side has room for one who joins late.</summary>
    public void IntrudeCheck()
    {
    }

    /// <summary>Whether everybody is ready and the sides are even.</summary>
    public bool ReadyChecker() => false;

    /// <summary>Whether a loadout is not allowed in a room for snipers.</summary>
    public bool CheckSniperMode() => false;

    public void GameRoomStatus_Notice(byte status)
    {
    }

    public void DelayStartButtonON(float seconds)
    {
    }

    [LeadsTo(typeof(InventoryUI))]
    public void OnClick_InventoryGo()
    {
    }
}
