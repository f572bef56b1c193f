using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>The result of checking a name.</summary>
public enum CreateNickType
{
    /// <summary>The name is in use.</summary>
    Already = 0,

    /// <summary>The name was not checked yet, or was changed after the check.</summary>
    Not_yet = 1,
    Invailid = 2,
    Success = 3,
}

/// <summary>
/// Lets a new player choose a nickname, or a player with the right item change it. The server checks whether a name
/// is in use. Only a name that was checked and not changed since can be saved.
/// </summary>
public sealed partial class Popup_Create_Nickname : UIBase
{
    /// <summary>The consumable with which a player can change their name.</summary>
    const ushort NameChangeItem = 1029;
    const int ChooseNameText = 2006;
    const int ChangeNameText = 2603;

    /// <summary>The mark for an available name.</summary>
    public SceneObject Check_success = null!;

    /// <summary>The mark for a name that can't be used.</summary>
    public SceneObject Check_failed = null!;

    /// <summary>The mark for a name that must be checked first.</summary>
    public SceneObject Check_not = null!;
    public InputField inputfield = null!;
    public Text failed_text = null!;
    public Text Title = null!;

    /// <summary>Explains the item; only shown when changing a name.</summary>
    public SceneObject Yellowinfo = null!;

    /// <summary>Explains which names are allowed. Replaced by the marks.</summary>
    public SceneObject info = null!;
    public Button checkButton = null!;
    public SceneObject ConfitmButton = null!;
    public SceneObject CancleButton = null!;

    /// <summary>Quits the game; only shown while the player has no name.</summary>
    public SceneObject ExitButton = null!;

    /// <summary>The inventory row of the item that opened the popup.</summary>
    [NotStored] public SceneObject? Caller;

    /// <summary>Whether a name was sent to the server since the popup was opened.</summary>
    [NotStored] public bool nickname_checked;

    /// <summary>The name that was last sent to the server for a check.</summary>
    [NotStored] public string check_before_nickname = "";

    /// <summary>The name that the last answer or the last attempt to save was about.</summary>
    [NotStored, Unused] public string check_after_nickname = "";

    /// <summary>Whether the last check was successful.</summary>
    [NotStored] public bool create_ready;

    /// <summary>Whether the popup was opened to change a name.</summary>
    [NotStored] public bool isItem;

    /// <param name="args">
    /// Nothing; or whether an item is used, the caller, and for a new player the name suggested by the server.
    /// </param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        inputfield.Text = "";
        isItem = args.Length > 0 && args[0] is true;
        Caller = args.Length > 1 ? args[1] as SceneObject : null;
        if (!isItem && args.Length > 2)
            StartRoutine(WriteRandomNickName((string)args[2]));

        Title.Value = isItem ? GetLanguageText(ChangeNameText, isCapital: true) : GetLanguageText(ChooseNameText);
        Yellowinfo.SetActive(isItem);
        CancleButton.SetActive(isItem);
        ExitButton.SetActive(!isItem);
        ResetTextLanguage(Owner);
        HideMarks();
        info.SetActive(true);
        nickname_checked = false;
        create_ready = false;
        check_before_nickname = "";
        check_after_nickname = "";
        inputfield.Activate();
    }

    /// <summary>Suggests a name two frames later, when the popup is ready for input.</summary>
    IEnumerator WriteRandomNickName(string Nick)
    {
        yield return null;
        yield return null;
        inputfield.Suggest(Nick);
    }

    /// <summary>The check button is highlighted until the name can be saved.</summary>
    protected override void AfterFrame()
    {
        ConfitmButton.Get<Button>()!.Interactable = CanSave;
        checkButton.Look = CanSave ? "answer" : "primaryAnswer";
        checkButton.TakesEnter = !CanSave;
        if (Check_success.Active && !CanSave)
            Show(CreateNickType.Not_yet);
    }

    bool CanSave => create_ready && inputfield.Text == check_before_nickname;

    /// <summary>Enter in the name field checks the name, or saves it after the check.</summary>
    public void OnNameEntered()
    {
        if (CanSave)
            OnClick_Create();
        else
            OnClick_NicknameCheck();
    }

    public void OnClick_NicknameCheck()
    {
        nickname_checked = true;
        check_before_nickname = inputfield.Text;
        Send(KX_CHECKOVERLAPNICKNAME_REQ, check_before_nickname);
        UIManager.instance.Wait();
    }

    /// <summary>The server's answer to the check.</summary>
    /// <param name="result">True if the name is in use.</param>
    public void NicknameCheckAck(bool result)
    {
        nickname_checked = true;
        check_after_nickname = check_before_nickname;
        if (FindFault(check_before_nickname) is { } fault)
            Show(CreateNickType.Invailid, fault);
        else
            Show(result ? CreateNickType.Already : CreateNickType.Success);

        inputfield.Activate();
    }

    public void OnClick_Create()
    {
        var name = inputfield.Text;
        check_after_nickname = name;
        // The button is only disabled at the end of the frame in which the name was changed.
        var isChecked = nickname_checked && name == check_before_nickname;
        if (!isChecked)
        {
            Show(CreateNickType.Not_yet);
            return;
        }

        if (!create_ready)
            return;

        if (isItem)
        {
            UseItem(name);
            return;
        }

        Send(KX_SAVENICKNAME_REQ, name);
        UIManager.instance.Wait();
    }

    void UseItem(string name)
    {
        if (!UIManager.instance.MayRequest(RequestKind.ItemUse))
            return;

        if (!UIManager.instance.IsWaiting)
            UIManager.instance.OpenLoadingUI(LoadingType.Loading, "");

        if (UIManager.instance.GetUI<InventoryUI>(false) is { } inventory)
            inventory.webitem = Caller;

        GameNet.TCP?.Send(KX_SETITEMATTRIBUTE_REQ, p =>
        {
            p.Write(NameChangeItem);
            p.Write(name);
        });
        // Displayed when the server has accepted the name.
        Network_Lobby.Restore = name;
    }

    /// <summary>The server's answer after saving the name of a new player.</summary>
    public void CreateAck(bool result, string nickname)
    {
        if (!result)
        {
            const int notSaved = 2018;
            UIManager.instance.StopWaiting();
            UIManager.instance.OpenTextUI(ChooseNameText, notSaved);
            return;
        }

        UserInfo.instance.myStats.lobbyuserData.nick = nickname;
        // The login has waited for the name. This request is its next step.
        SceneObject.FindOne<Network_Title>()?.GameServer_CheckBalance_Req();
    }

    public void OnClick_Exit()
    {
        GameNet.TCP?.Disconnect();
        App.Quit();
    }

    public void OnCloseButton()
    {
        // The server is told that the player keeps the old name.
        if (UIManager.instance.IsOpen(eUItype.InventoryUI))
            Send(KX_PLATFORM_NICKNAME_SEND_REQ, UserInfo.instance.myStats.lobbyuserData.nick);

        OnClose();
    }

    void Show(CreateNickType outcome, string fault = "")
    {
        const int taken = 2007;
        HideMarks();
        info.SetActive(false);
        create_ready = outcome == CreateNickType.Success;
        switch (outcome)
        {
            case CreateNickType.Success:
                Check_success.SetActive(true);
                break;
            case CreateNickType.Not_yet:
                Check_not.SetActive(true);
                break;
            default:
                Check_failed.SetActive(true);
                failed_text.Value = outcome == CreateNickType.Already ? GetLanguageText(taken) : fault;
                break;
        }

        ResetTextLanguage(Owner);
    }

    void HideMarks()
    {
        Check_success.SetActive(false);
        Check_failed.SetActive(false);
        Check_not.SetActive(false);
    }

    static void Send<T>(T message, string name) where T : unmanaged, Enum =>
        GameNet.TCP?.Send(message, p => p.Write(name));
}
