namespace Ironveil.Client;

/// <summary>Asks a new player to accept the terms of service.</summary>
public sealed class TeamsOfServiceUI : UIBase
{
    /// <summary>Whether the player has accepted them.</summary>
    [NotStored, Unused] public bool Agree;

    public override void OnOpen(object[] args)
    {
        ResetTextLanguage(Owner);
        base.OnOpen(args);
    }

    public void OnClickBtn_TERM_OF_SERVICE_OPEN() => App.OpenAddress(Web.Page("TermsPage"));

    public void OnClickBtn_PRIVACY_POLICY_OPEN() => App.OpenAddress(Web.Page("PrivacyPage"));

    public void OnClickBtn_CONSENT()
    {
        Preferences.Set(LoginUI.ServiceCheck, "TRUE");
        Agree = true;
        OnClose();
        UIManager.instance.GetUI<LoginUI>(false)?.BeginTyping();
    }

    public void OnClickBtn_REFUSAL() => App.Quit();
}
