namespace Ironveil.Client;

/// <summary>What the page of the web shows.</summary>
[Later]
public class WebViewManager : MonoSingleTon<WebViewManager>
{
    public bool checkCanGoBack() => false;

    public void BackWebVies()
    {
    }

    /// <summary>Shows a page of the web, so far from the edges of the screen.</summary>
    public void OpenWebView(string web, int left, int top, int right, int bottom)
    {
    }
}
