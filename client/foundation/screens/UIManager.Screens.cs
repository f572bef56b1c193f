namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>
    /// Shows a screen and hands it its arguments. One that is showing is not opened again, unless
    /// <paramref name="bOverlap"/> asks for a second one of the kind: then the answer is null.
    /// </summary>
    /// <param name="bGetUI">Only makes a new screen, without opening it.</param>
    public UIBase? OpenUI(eUItype uiType, bool bOverlap, bool bGetUI, params object[] args) => null;

    /// <summary>Makes a new screen from its template and, unless <paramref name="bGetUI"/> is set, opens it.</summary>
    public UIBase? CreateUI(eUItype uiType, bool bGetUI, params object[] args) => null;

    /// <summary>The first screen of that type; on demand a hidden one is made. Null when there is none.</summary>
    public UIBase? GetUI(eUItype uiType, bool bCreate) => null;

    /// <summary>The first screen of that class; on demand a hidden one is made. Null when there is none.</summary>
    public T? GetUI<T>(bool bCreate) where T : UIBase => null;

    public bool IsOpen(eUItype uiType) => false;

    public bool IsOpen<T>() where T : UIBase => false;

    public List<UIBase> GetUIGroupList(eUIGroup uiGroup) => [];

    public void CloseUI(eUItype uiType)
    {
    }

    public void CloseUI(eUIGroup uiGroup)
    {
    }

    /// <summary>Leaves a page on the way back.</summary>
    public void UIBack(UIBase ui) => ui.OnClose();

    /// <summary>Destroys the first screen of that type.</summary>
    public void DestroyUI(eUItype uiType)
    {
    }

    /// <summary>Destroys all screens and forgets the way back: the scene changes.</summary>
    public void DestroyAll()
    {
    }

    /// <summary>Forgets all screens without destroying them.</summary>
    public void ClearAll() => uiList.Clear();

    /// <summary>Destroys the sign-in screen, so that it is made anew from downloaded assets.</summary>
    public void RefreshResource()
    {
    }
}
