namespace Ironveil.Client;

/// <summary>Shows a web page in the lobby.</summary>
public sealed class WebViewManager : MonoSingleTon<WebViewManager>
{
    [NotStored] public WebViewController? controller;
    [NotStored] public WebViewObject? m_webViewObject;

    /// <summary>
    /// Shows a page with margins from the edges of the screen. Such a page has nothing to tell the game, so its
    /// messages are logged as errors.
    /// </summary>
    public void OpenWebView(string web, int left, int top, int right, int bottom)
    {
        // Unlike Open, this also brings a page to the front that is already open.
        UIManager.instance.GetUI<WebViewController>(true)?.OnOpen([]);
        Show(web, left, top, right, bottom, null, message => Log.Error($"CallFromJS[{message}]"));
    }

    /// <summary>The same for a page whose messages are ignored.</summary>
    /// <param name="dele">Called when the player closes the page.</param>
    [Unused]
    public void OpenWebView(string web, int left, int top, int right, int bottom, Action? dele)
    {
        UIManager.instance.Open<WebViewController>();
        Show(web, left, top, right, bottom, dele, null);
    }

    public bool checkCanGoBack() => m_webViewObject != null && m_webViewObject.CanGoBack;

    public void BackWebVies() => m_webViewObject.OrNull()?.GoBack();

    public void CloseWebView()
    {
        RemovePage();
        controller.OrNull()?.OnClose();
    }

    void Show(string web, int left, int top, int right, int bottom, Action? closed, Action<string>? told)
    {
        RemovePage();
        controller = UIManager.instance.GetUI<WebViewController>(true);
        if (controller is null || ResourceManager.Instance.Load<WebViewObject>("UI/Part/WebView") is not { } template)
            return;

        controller.DoClose = closed;
        m_webViewObject = SceneObject.Copy(template, controller.Transform);
        m_webViewObject.Owner.Name = "WebView";
        m_webViewObject.MessageReceived = told;
        ((UiRect)m_webViewObject.Transform).Fill(left, top, right, bottom);
        m_webViewObject.LoadURL(web);
    }

    void RemovePage()
    {
        if (m_webViewObject != null)
            SceneObject.Destroy(m_webViewObject.Owner);

        m_webViewObject = null;
    }
}
