namespace Ironveil.Client;

/// <summary>The frame of a page of the web: its close button and the mark "not again today".</summary>
public sealed class WebViewController : UIBase
{
    const string OpenCheck = "WebItemOpenCheck", OpenDate = "WebItemOpenDate";

    /// <summary>The tick.</summary>
    public SceneObject On = null!;

    /// <summary>False while the mark is ticked.</summary>
    [NotStored] public bool canOpen = true;
    [NotStored] public int savedDate;
    [NotStored] public Action? DoClose;

    public override void OnCreate()
    {
        base.OnCreate();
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

    /// <summary>The mark holds for the day on which it was set.</summary>
    public bool CheckOpen()
    {
        if (!Preferences.Has(OpenCheck))
            return true;

        GetOpenData();
        return canOpen || savedDate < GetToday();
    }

    public void GetOpenData() => (canOpen, savedDate) = (Preferences.GetInt(OpenCheck) == 1, Preferences.GetInt(OpenDate));

    public void SetOpenData()
    {
        Preferences.Set(OpenCheck, canOpen ? 1 : 0);
        Preferences.Set(OpenDate, GetToday());
    }

    public static int GetToday() => Dates.DayNumber;
}
