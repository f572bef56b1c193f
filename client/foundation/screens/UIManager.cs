namespace Ironveil.Client;

/// <summary>
/// Makes, opens, finds and closes all screens. Sits on the object of the canvases, which outlives scene changes; the
/// screens do not.
/// </summary>
public sealed partial class UIManager : Component
{
    public static UIManager instance { get; private set; } = null!;

    /// <summary>Pages that fill the screen.</summary>
    public SceneObject MainCanvas = null!;

    /// <summary>Popups and the screens of the start-up, above the pages.</summary>
    public SceneObject DynamicCanvas = null!;

    /// <summary>Every screen made since the last scene change, in order of creation.</summary>
    [NotStored] public List<UIBase> uiList = [];

    /// <summary>The lobby's pages as they were opened, oldest first; the way back leads along it.</summary>
    [NotStored] public List<eUItype> nowUI = [];

    /// <summary>Draws the lobby's character into a picture of its own, which the pages show between their layers.</summary>
    public SceneObject characterCamera = null!;

    [NotStored] public bool isOpenWebView;

    /// <summary>Nobody looks, as in a load test: no screen or scene is made, and messages go to the log.</summary>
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

    /// <summary>The screens of the start-up.</summary>
    public static bool IsRUI(eUItype t) => t is > eUItype.RUI_Begin and < eUItype.RUI_End;
}
