namespace Ironveil.Client;

/// <summary>
/// Creates, opens, finds and closes all screens. It is on the object of the canvases, which survives scene changes;
/// the screens don't.
/// </summary>
public sealed partial class UIManager : Component
{
    public static UIManager instance { get; private set; } = null!;

    /// <summary>Contains the pages that fill the screen.</summary>
    public SceneObject MainCanvas = null!;

    /// <summary>Contains popups and the screens of start-up, above the pages.</summary>
    public SceneObject DynamicCanvas = null!;

    /// <summary>Every screen created since the last scene change, in order of creation.</summary>
    [NotStored] public List<UIBase> uiList = [];

    /// <summary>The history of lobby pages, oldest first. The back button uses it.</summary>
    [NotStored] public List<eUItype> nowUI = [];

    /// <summary>Draws the lobby's character into a texture that pages show between their layers.</summary>
    public SceneObject characterCamera = null!;

    /// <summary>In spite of its name, false once a web page was opened inside the lobby.</summary>
    [NotStored, Unused] public bool isOpenWebView;

    /// <summary>
    /// Whether this is a load-test bot: no screens or scenes are created, and messages go to the log.
    /// </summary>
    [NotStored] public bool isBlind;

    protected override void WhenCreated()
    {
        if (instance == null)
            instance = this;

        isOpenWebView = true;
        if (characterCamera.OrNull()?.Get<Camera>() is { } camera)
            camera.Target = new ViewTexture(960, 1080);

        Owner.KeepAcrossScenes();
    }

    public static bool IsLobbyUI(eUItype t) => t is > eUItype.Lobby_Begin and < eUItype.Lobby_End;

    public static bool IsInGameUI(eUItype t) => t is > eUItype.InGame_Begin and < eUItype.InGame_End;

    public static bool IsPopUpUI(eUItype t) => t is > eUItype.PopUp_Begin and < eUItype.PopUp_End;

    /// <summary>Whether this is a screen of start-up.</summary>
    public static bool IsRUI(eUItype t) => t is > eUItype.RUI_Begin and < eUItype.RUI_End;
}
