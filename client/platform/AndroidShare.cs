namespace Ironveil.Client;

/// <summary>Hands on the link that leads friends to the game. A desktop has no sheet for that: the link is copied.</summary>
public sealed class AndroidShare : Singleton<AndroidShare>
{
    const int CopiedText = 7000;

    public string body = "";

    public void SetDymaicLink() => body = FirebaseScript.Instance.DynamicLink ?? "";

    public void Share()
    {
        App.Clipboard = body;
        JavaPlugin.instance.ShowToastMessage(TLanguageManager.GetText(CopiedText));
    }
}
