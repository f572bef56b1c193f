namespace Ironveil.Client;

/// <summary>Shows the progress of a download.</summary>
public sealed class DownloadUI : UIBase
{
    public Image uiDownGage = null!;
    [Optional] public Text? uiTip;
    public Text uiNotice = null!;

    /// <summary>A free line for whoever downloads.</summary>
    public Text uiProgress = null!;

    /// <summary>The percentage last shown, 0 to 100.</summary>
    public float DownloadGage { get; set; }

    /// <summary>Files to fetch, where files are counted.</summary>
    public int Recv_totalCount { get; set; }

    /// <summary>Files fetched.</summary>
    public int Success_totalCount { get; set; }

    /// <summary>Shows a percentage, 0 to 100.</summary>
    public void SetDownloadGage(float gage)
    {
    }

    /// <summary>One more file was fetched.</summary>
    public void SetCountDownloadGage()
    {
    }

    public void showTip()
    {
    }
}
