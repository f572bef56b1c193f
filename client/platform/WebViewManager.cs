namespace Ironveil.Client;

/// <summary>What the page of the web shows.</summary>
[Later]
public class WebViewManager : MonoSingleTon<WebViewManager>
{
    public bool checkCanGoBack() => false;

    public void BackWebVies()
    {
    }
}
