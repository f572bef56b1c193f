namespace Ironveil.Client;

/// <summary>A page of the web within the game.</summary>
[Later]
public class WebViewController : UIBase
{
    public void cancle_btn()
    {
    }
}
