namespace Ironveil.Client;

/// <summary>Tells that the servers are closed for maintenance. From here the way leads only out of the game.</summary>
public sealed class InspectionUI : UIBase
{
    public SceneObject img1 = null!;
    public SceneObject img2 = null!;
    public Text NoticeText = null!;
    public Text InspectionTimeText = null!;

    public override void OnOpen(object[] args)
    {
        var record = Core.instance.OrNull()?.clientData.GetValueOrDefault("Android") ?? default;
        NoticeText.Value = record.NoticeText;
        InspectionTimeText.Value = record.InspectionTime;
        ResetTextLanguage(Owner);
        base.OnOpen([]);
    }

    /// <summary>The notice for a session server that knows no game server.</summary>
    public void EmergencyinspectionSetting()
    {
        var lines = GetLanguageText(2044).Split('\n');
        NoticeText.Value = lines[0];
        InspectionTimeText.Value = lines.Length > 1 ? lines[1] : "";
    }

    /// <summary>Shows the first picture, the second one, or none.</summary>
    public void OpenImage(int index)
    {
        img1.SetActive(index == 1);
        img2.SetActive(index == 2);
    }

    public void OnClick_Quit() => App.Quit();

    protected override void EveryFrame()
    {
        if (Input.WasPressed(Key.Escape))
            OnClick_Quit();
    }
}
