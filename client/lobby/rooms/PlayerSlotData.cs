using System.Numerics;

namespace Ironveil.Client;

/// <summary>The row of a room member.</summary>
public class PlayerSlotData : UIBase
{
    const int RankSize = 66;

    public Image rankImage = null!;
    public Image emblemImage = null!;
    public Image titleImage = null!;
    public Text nickText = null!;
    public Text clanText = null!;

    // The member's status, of which at most one is visible, and the mark of the host, which is shown beside it. Clan
    // channels have their own pictures.
    public SceneObject readyObj = null!;
    public SceneObject readyObj_Clan = null!;
    public SceneObject notReadyObj = null!;
    public SceneObject waitingObj = null!;
    public SceneObject waitingObj_Clan = null!;
    public SceneObject inGameObj = null!;
    public SceneObject inGameObj_Clan = null!;
    public SceneObject inventoryObj = null!;
    public SceneObject inventoryObj_Clan = null!;
    public SceneObject captainObj = null!;

    /// <summary>Shown on the selected row.</summary>
    public SceneObject profileButton = null!;
    public Image countryImage = null!;

    /// <summary>Marks the player's own row.</summary>
    public SceneObject ownMark = null!;

    /// <summary>A copy of the member's record.</summary>
    [NotStored] public KX_GAMEROOM_USERINFO userdata = new();

    static Lobby_EnterRoomUI? Room => UIManager.instance.GetUI<Lobby_EnterRoomUI>(false);

    /// <summary>Names are written by other players, so they must not contain colour tags.</summary>
    protected override void WhenCreated() => nickText.ReadsTags = clanText.ReadsTags = false;

    public void Init(KX_GAMEROOM_USERINFO user)
    {
        userdata = user;
        SetRank();
        SetUserNick();
        SetEmblem();
        SetTitleImage();
        SetClanName();
        SetCountry();
        SetReadyState();
        Get<MemberNameLayout>()!.MarkChanged();
    }

    void SetRank() => rankImage.Sprite = GetImage(userdata.rank, "RankImage", RankSize);

    void SetUserNick()
    {
        nickText.Value = userdata.nickname;
        nickText.Color = NameColor(userdata.color_nickname);
    }

    void SetEmblem() =>
        emblemImage.Sprite =
            GetImage(userdata.emblem_id, "EmblemImage", size: 0) ?? GetImage(0, "EmblemImage", size: 0);

    void SetTitleImage()
    {
        var plate = GetImage(userdata.title_id, "TitleImage", size: 0) ?? GetImage(0, "TitleImage", size: 0);
        titleImage.Sprite = plate;
        // Titles are as wide as their text.
        if (plate is null)
            return;

        var height = titleImage.Rect.Height;
        titleImage.Rect.Size = new Vector2(plate.Size.X / plate.Size.Y * height, height);
    }

    void SetClanName()
    {
        clanText.Value = userdata.clan_name;
        clanText.Owner.SetActive(userdata.clan_name.Length > 0);
    }

    void SetCountry() => countryImage.Sprite = GetFlag(userdata.nCode);

    /// <summary>Shows the member's status. A status that this client doesn't know is ignored.</summary>
    public void SetReadyState()
    {
        // The room's match has just ended, but the members' status is still that of players in a match.
        if (Room is { gameEndCheck: true })
            userdata.ready = (byte)(userdata.captain ? StatusType.Ready : StatusType.None);

        captainObj.SetActive(userdata.captain);
        var status = (StatusType)userdata.ready;
        if (status > StatusType.Other)
            return;

        notReadyObj.SetActive(status == StatusType.None && !userdata.captain);
        StateObjSetting(
            isReady: status == StatusType.Ready && !userdata.captain,
            isInGame: status is StatusType.Loading or StatusType.Ingame or StatusType.LoadingEnd,
            isInventory: status == StatusType.Inventory,
            isWaiting: status == StatusType.Other);
    }

    void StateObjSetting(bool isReady, bool isInGame, bool isInventory, bool isWaiting)
    {
        var isClan = Util.IsClanChannelType();
        Show(readyObj, readyObj_Clan, isReady);
        Show(inGameObj, inGameObj_Clan, isInGame);
        Show(inventoryObj, inventoryObj_Clan, isInventory);
        Show(waitingObj, waitingObj_Clan, isWaiting);

        void Show(SceneObject normal, SceneObject clan, bool isOn)
        {
            normal.SetActive(isOn && !isClan);
            clan.SetActive(isOn && isClan);
        }
    }

    /// <summary>Hides the row until it is reused.</summary>
    public void AllDataReset()
    {
        Owner.SetActive(false);
        userdata = new KX_GAMEROOM_USERINFO();
        ProfileButtonSet(false);
    }

    /// <summary>Marks the row as selected.</summary>
    public void ProfileButtonSet(bool check)
    {
        Get<Button>()!.IsSelected = check;
        profileButton.SetActive(check);
    }

    /// <summary>Selects the member, or nobody if they were already selected.</summary>
    public void OnClick_PlayerObject()
    {
        if (profileButton.Active)
            OnClick_ProfileButtonOff();
        else
            Room?.Recive_Select_Userinfo(userdata.nickname);
    }

    void OnClick_ProfileButtonOff() => Room?.Recive_Select_Userinfo("");

    public void OnClick_RequestProfile()
    {
        Room?.RequestProfile();
        profileButton.SetActive(false);
    }
}
