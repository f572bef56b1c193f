namespace Ironveil.Client;

/// <summary>The frame of a web page, with a close button and the checkbox "don't show again today".</summary>
public sealed class WebViewController : UIBase
{
    static readonly OncePerDay Reminder = new("WebItemOpenCheck", "WebItemOpenDate");

    /// <summary>The tick of the checkbox.</summary>
    public SceneObject On = null!;

    /// <summary>False while the checkbox is ticked. The page can be opened in any case.</summary>
    [NotStored] public bool canOpen = true;

    /// <summary>The day of the last choice.</summary>
    [NotStored, Unused] public int savedDate;
    [NotStored] public Action? DoClose;

    public override void OnCreate()
    {
        base.OnCreate();
        // CheckOpen itself sets canOpen to the saved choice. Its result replaces that, because a choice from an
        // earlier day doesn't count.
        canOpen = CheckOpen();
        On.SetActive(!canOpen);
    }

    public void Onclick_Check()
    {
        canOpen = !canOpen;
        On.SetActive(!canOpen);
    }

    public void cancle_btn()
    {
        OnClose();
        DoClose?.Invoke();
        SetOpenData();
        WebViewManager.Instance.CloseWebView();
    }

    /// <summary>False if the page was last closed today, with the checkbox ticked.</summary>
    public bool CheckOpen()
    {
        GetOpenData();
        return Reminder.MayOpenToday();
    }

    public void GetOpenData() => (canOpen, savedDate) = Reminder.Read();

    public void SetOpenData() => Reminder.Save(canOpen);

    [Unused]
    public static int GetToday() => OncePerDay.Today;
}
