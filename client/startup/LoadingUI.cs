namespace Ironveil.Client;

/// <summary>Fills the window while a scene loads.</summary>
public sealed class LoadingUI : UIBase
{
    public Text t_notice = null!;
    public Image i_progress = null!;

    /// <summary>Sets the line for the scene of that name.</summary>
    public void NoticeSetting(string Type)
    {
    }

    /// <summary>Sets the picture for a scene.</summary>
    public void ImageSetting(eSceneType Type)
    {
    }
}
