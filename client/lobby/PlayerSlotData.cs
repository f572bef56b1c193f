/*
 * Holds the widgets and the data for one member's row: pictures, texts, status marks, the record
 * and the nickname. Rank, nickname, emblem, title and country each have a setter with a reset
 * flag, while the clan name is set from a string and has a separate method for its removal.
 */
namespace Ironveil.Client;

/// <summary>The row of one member of the room.</summary>
public class PlayerSlotData : UIBase
{
    public Image rankImage = null!;
    public Image emblemImage = null!;
    public Image titleImage = null!;
    public Text nickText = null!;
    public Text clanText = null!;

    // Each mark has a second one for clan channels.
    public SceneObject readyObj = null!;
    public SceneObject readyObj_Clan = null!;
    public SceneObject waitingObj = null!;
    public SceneObject waitingObj_Clan = null!;
    public SceneObject inGameObj = null!;
    public SceneObject inGameObj_Clan = null!;
    public SceneObject inventoryObj = null!;
    public SceneObject inventoryObj_Clan = null!;
    /// <summary>
    /// The exception among the marks: it has no second object for clan channels.
    /// </summary>
    public SceneObject captainObj = null!;

    /// <summary>Shows on the selected row.</summary>
    public SceneObject profileButton = null!;
    public Image countryImage = null!;

    /// <summary>A copy of the member's record.</summary>
    [NotStored] public KX_GAMEROOM_USERINFO userdata = new();
    /// <summary>
    /// Starts empty instead of null, as the record starts as a new object, so both can be read
    /// before Init.
    /// </summary>
    [NotStored] public string nick = "";

    public void Init(KX_GAMEROOM_USERINFO user)
    {
    }

    public void SetRank(bool reset)
    {
    }

    public void SetUserNick(bool reset)
    {
    }

    public void SetEmblem(bool reset)
    {
    }

    public void SetTitleImage(bool reset)
    {
    }

    public void SetClanName(string clan)
    {
    }

    public void DeleteClanName()
    {
    }

    public void SetCountry(bool reset)
    {
    }

    public void InfoReset()
    {
    }

    public void StateObjReset()
    {
    }

    public void AllDataReset()
    {
    }

    public void ProfileButtonSet(bool check)
    {
    }

    public void OnClick_PlayerObject()
    {
    }

    public void OnClick_RequestProfile()
    {
    }

    public void OnClick_ProfileButtonOff()
    {
    }

    /// <summary>Draws the marks of the member's status.</summary>
    public void SetReadyState()
    {
    }

    /// <summary>
    /// Five flags of one type stand side by side, so a swapped pair still compiles; name the
    /// arguments. For example, true, false, false, true, false means a captain who is in the
    /// inventory. StatusType.Other, which LobbyPage gives to several pages, has no flag of its own
    /// here.
    /// </summary>
    public void StateObjSetting(bool isCaptain, bool isReady, bool isInGame, bool isInventory, bool isWaiting)
    {
    }

    public void Change_Country(ushort id, int nCode)
    {
    }
}
