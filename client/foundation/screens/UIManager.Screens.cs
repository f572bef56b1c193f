namespace Ironveil.Client;

// Opening, finding, closing and destroying screens.
public sealed partial class UIManager
{
    /// <summary>
    /// Opens a screen with arguments, and adds a lobby page to the history. If the screen is already open, the result
    /// is null, and a lobby page comes to the top. With <paramref name="bOverlap"/>, a second one is opened instead.
    /// </summary>
    /// <param name="bGetUI">Creates the screen without opening it.</param>
    public UIBase? OpenUI(eUItype uiType, bool bOverlap, bool bGetUI, params object[] args)
    {
        // The bots of the load test are blind: they have no screens.
        if (uiType == eUItype.None || isBlind)
            return null;

        if (!bOverlap && IsOpen(uiType))
        {
            if (IsLobbyUI(uiType))
                ReturnTo(uiType);

            return null;
        }

        if (bGetUI)
            return CreateUI(uiType, bGetUI, args);

        var name = uiType.ToString();
        if (uiList.FindLast(ui => ui.Name == name && !ui.Owner.IsShown) is not { } hidden)
            return CreateUI(uiType, bGetUI, args);

        // Despite its name, this adds the page to the history, not to uiList.
        AddUIList(uiType);
        hidden.OnOpen(args);
        return hidden;
    }

    /// <summary>Opens the screen of that class. Returns null if it is already open.</summary>
    public T? Open<T>(params object[] args) where T : UIBase =>
        OpenUI(TypeOf<T>(), bOverlap: false, bGetUI: false, args) as T;

    /// <summary>A screen's class and its member of <see cref="eUItype"/> have the same name.</summary>
    static eUItype TypeOf<T>() where T : UIBase => typeof(T).Name.ToEnum<eUItype>();

    /// <summary>Creates a screen from its template and, unless <paramref name="bGetUI"/> is set, opens it.</summary>
    public UIBase? CreateUI(eUItype uiType, bool bGetUI, params object[] args)
    {
        var canvas = CanvasOf(uiType);
        if (canvas is null)
            return null;

        if (ResourceManager.Instance.Load<SceneObject>(PathOf(uiType)) is not { } template)
        {
            Log.Error($"screen {uiType} has no template {PathOf(uiType)}");
            return null;
        }

        var ui = AddToCanvas(canvas, SceneObject.Copy(template, canvas.Transform));
        if (ui is null)
        {
            Log.Error($"template {PathOf(uiType)} has no screen class");
            return null;
        }

        if (!IsInGameUI(uiType) && ui.Get<Motion>() is null)
            ui.Add<Motion>().Kind = canvas == MainCanvas ? MotionKind.Page : MotionKind.Popup;

        uiList.Add(ui);
        try
        {
            ui.OnCreate();
        }
        catch
        {
            // A screen that failed to open must not be found later.
            uiList.Remove(ui);
            SceneObject.Destroy(ui.Owner);
            throw;
        }

        if (bGetUI)
            return ui;

        AddUIList(uiType);
        ui.OnOpen(args);
        return ui;
    }

    public static UIBase? AddToCanvas(SceneObject canvas, SceneObject obj)
    {
        obj.Name = obj.Name.Replace("(Clone)", "");
        obj.Transform.SetParent(canvas.Transform, keepWorld: false);
        return obj.Get<UIBase>();
    }

    /// <summary>
    /// Finds a screen by its type. If it doesn't exist, returns null, or a new hidden screen if
    /// <paramref name="bCreate"/> is set.
    /// </summary>
    public UIBase? GetUI(eUItype uiType, bool bCreate)
    {
        var name = uiType.ToString();
        return uiList.Find(ui => ui.Name == name) ?? (bCreate ? CreateHidden(name) : null);
    }

    /// <summary>
    /// Finds a screen by its class. If it doesn't exist, returns null, or a new hidden screen if
    /// <paramref name="bCreate"/> is set.
    /// </summary>
    public T? GetUI<T>(bool bCreate) where T : UIBase
    {
        foreach (var ui in uiList)
        {
            if (ui is T wanted)
                return wanted;
        }

        return bCreate ? CreateHidden(typeof(T).Name) as T : null;
    }

    UIBase? CreateHidden(string name)
    {
        try
        {
            var ui = OpenUI(name.ToEnum<eUItype>(), bOverlap: false, bGetUI: true);
            ui?.Owner.SetActive(false);
            return ui;
        }
        catch (Exception e)
        {
            Log.Error(e, $"creating screen {name}");
            return null;
        }
    }

    /// <summary>Whether the screen is visible. If its parent is hidden, it isn't open.</summary>
    public bool IsOpen(eUItype uiType) => GetUI(uiType, false) is { Owner.IsShown: true };

    public bool IsOpen<T>() where T : UIBase => GetUI<T>(false) is { Owner.IsShown: true };

    /// <summary>The screen of that class if it is visible.</summary>
    public T? GetOpen<T>() where T : UIBase => GetUI<T>(false) is { Owner.IsShown: true } screen ? screen : null;

    /// <summary>For <see cref="eUIGroup.All"/> the live list itself, otherwise a new list.</summary>
    public List<UIBase> GetUIGroupList(eUIGroup uiGroup)
    {
        if (uiGroup == eUIGroup.All)
            return uiList;

        if (!Enum.TryParse<eUItype>(uiGroup + "_Begin", ignoreCase: true, out var begin)
            || !Enum.TryParse<eUItype>(uiGroup + "_End", ignoreCase: true, out var end))
            return [];

        return uiList.FindAll(ui => Enum.TryParse<eUItype>(ui.Name, out var uiType) && uiType > begin && uiType < end);
    }

    public void CloseUI(eUItype uiType)
    {
        var name = uiType.ToString();
        // Closing a screen may create others.
        foreach (var ui in uiList.FindAll(ui => ui.Name == name))
            ui.OnClose();
    }

    public void CloseIfOpen(eUItype uiType)
    {
        if (IsOpen(uiType))
            CloseUI(uiType);
    }

    public void CloseUI(eUIGroup uiGroup)
    {
        foreach (var ui in GetUIGroupList(uiGroup).ToArray())
            ui.OnClose();
    }

    /// <summary>Closes a page when the player goes back.</summary>
    public void UIBack(UIBase ui) => ui.OnClose();

    /// <summary>Destroys the first screen of that type.</summary>
    public void DestroyUI(eUItype uiType)
    {
        if (GetUI(uiType, false) is not { } ui)
            return;

        uiList.Remove(ui);
        SceneObject.Destroy(ui.Owner);
    }

    /// <summary>Destroys all screens and clears the history of pages. Called when the scene changes.</summary>
    public void DestroyAll()
    {
        foreach (var ui in uiList)
            SceneObject.Destroy(ui.Owner);

        nowUI.Clear();
        ClearAll();
    }

    /// <summary>Like <see cref="DestroyAll"/>, but keeps one screen.</summary>
    public void DestroyAllBut(UIBase? keptScreen)
    {
        if (keptScreen is not null)
            uiList.Remove(keptScreen);

        DestroyAll();
        if (keptScreen is not null)
            uiList.Add(keptScreen);
    }

    /// <summary>Clears the list of screens without destroying them.</summary>
    public void ClearAll() => uiList.Clear();

    /// <summary>Destroys the sign-in screen, so that it is created again from the downloaded assets.</summary>
    public void RefreshResource()
    {
        while (GetUI(eUItype.LoginUI, false) is not null)
            DestroyUI(eUItype.LoginUI);
    }

    SceneObject? CanvasOf(eUItype uiType)
    {
        if (IsLobbyUI(uiType) || IsInGameUI(uiType) || uiType == eUItype.TitleUI)
            return MainCanvas;

        return IsPopUpUI(uiType) || IsRUI(uiType) ? DynamicCanvas : null;
    }

    static string PathOf(eUItype uiType)
    {
        // The first screens of start-up are directly in content/.
        if (uiType is eUItype.TitleUI or >= eUItype.Popup_ReadyTextUI and <= eUItype.DownloadUI)
            return uiType.ToString();

        return $"UI/{FolderOf(uiType)}/{uiType}";
    }

    static string FolderOf(eUItype uiType)
    {
        if (IsLobbyUI(uiType))
            return "Lobby";

        if (IsInGameUI(uiType))
            return "InGame";

        return IsPopUpUI(uiType) ? "PopUp" : "RUI";
    }
}
