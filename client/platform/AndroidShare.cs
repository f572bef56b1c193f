/*
 * SetDymaicLink fills the fields that Share passes to a Java object, so it has to run first.
 */
namespace Ironveil.Client;

/// <summary>Shares the link that invites friends to the game.</summary>
public sealed class AndroidShare : Singleton<AndroidShare>
{
    const int SubjectText = 3;

    public string subject = "";
    public string body = "";

    public void SetDymaicLink()
    {
        subject = TLanguageManager.GetText(SubjectText);
        // Empty while no link exists; call again once it does.
        body = FirebaseScript.Instance.DynamicLink ?? "";
    }

    public void Share() => JavaPlugin.instance.JavaClassInstance?.Share("Share Via", subject, body);
}
