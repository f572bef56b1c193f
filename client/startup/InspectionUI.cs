namespace Ironveil.Client;

/// <summary>
/// Tells the player that the servers are closed for maintenance. The only way out is to quit the game.
/// </summary>
public sealed class InspectionUI : UIBase
{
    public SceneObject img1 = null!;
    public SceneObject img2 = null!;
    public Text NoticeText = null!;
    public Text InspectionTimeText = null!;

    public override void OnOpen(object[] args)
    {
        var record = AppInitializer.GetClientData();
        NoticeText.Value = record.NoticeText;
        InspectionTimeText.Value = record.InspectionTime;
        ResetTextLanguage(Owner);
        base.OnOpen([]);
    }

    /// <summary>Shows the message for a session server that has no game servers.</summary>
    public void EmergencyinspectionSetting()
    {
        const int serversAreDown = 2044;
        var lines = GetLanguageText(serversAreDown).Split('\n');
        NoticeText.Value = lines[0];
        InspectionTimeText.Value = lines.Length > 1 ? lines[1] : "";
    }

    /// <summary>Shows the first or the second picture, or none.</summary>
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
