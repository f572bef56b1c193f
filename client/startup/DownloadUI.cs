using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>Shows the progress of a download.</summary>
public sealed class DownloadUI : UIBase
{
    /// <summary>Seconds between two tips.</summary>
    const float SHOW_TIP_DELAY = 5;

    const int DownloadingText = 2103;

    public Image uiDownGage = null!;
    [Optional] public Text? uiTip;
    public Text uiNotice = null!;

    /// <summary>A free text line for the code that downloads.</summary>
    public Text uiProgress = null!;

    /// <summary>Tips for players, only in Korean. The game doesn't show them.</summary>
    string[] tipText = [];
    int tipIndex;

    /// <summary>The last displayed percentage, from 0 to 100.</summary>
    [Unused]
    public float DownloadGage { get; set; }

    /// <summary>The number of files to download, if they are counted.</summary>
    public int Recv_totalCount { get; set; }

    /// <summary>The number of files downloaded.</summary>
    public int Success_totalCount { get; set; }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Rect.Fill();
        Rect.LocalScale = System.Numerics.Vector3.One;
        foreach (var text in Owner.GetAllBelow<Text>(includeHidden: true))
            text.BestFit = false;

        tipText =
        [
            "Tip. 엄폐물 뒤에 숨으면, 적의 공격을 피할 수 있습니다.",
            "Tip. 플레이 하기에 따라 많은 전략이 나올수 있습니다.",
            "Tip. 적의 머리 부분을 맞추면 강력한 피해를 입힐 수 있습니다.",
        ];
    }

    public override void OnClose()
    {
        Recv_totalCount = 0;
        Success_totalCount = 0;
        base.OnClose();
    }

    /// <summary>Shows a percentage from 0 to 100.</summary>
    public void SetDownloadGage(float gage)
    {
        DownloadGage = gage;
        uiNotice.Value = string.Create(CultureInfo.InvariantCulture, $"{GetLanguageText(DownloadingText)} {gage:F2} %");
        uiDownGage.FillAmount = gage * 0.01f;
    }

    /// <summary>Adds one downloaded file.</summary>
    public void SetCountDownloadGage()
    {
        Success_totalCount++;
        var wasOnlyFile = Recv_totalCount < 2;
        if (wasOnlyFile)
        {
            uiNotice.Value = GetLanguageText(DownloadingText) + " \t 100%";
            uiDownGage.FillAmount = 1;
            return;
        }

        var fraction = (float)Success_totalCount / Recv_totalCount;
        var percent = (fraction * 100).ToString("F2", CultureInfo.InvariantCulture);
        uiNotice.Value = $"{GetLanguageText(DownloadingText)} \t{percent} %";
        uiDownGage.FillAmount = fraction;
    }

    [Unused]
    public void showTip() => StartRoutine(ShowTips());

    IEnumerator ShowTips()
    {
        while (tipText.Length > 0)
        {
            if (uiTip != null)
                uiTip.Value = tipText[tipIndex];

            tipIndex = (tipIndex + 1) % tipText.Length;
            yield return Wait.Seconds(SHOW_TIP_DELAY);
        }
    }
}
