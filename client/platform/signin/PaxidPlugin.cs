namespace Ironveil.Client;

/// <summary>The publisher's account service on the device. It calls a <see cref="paxidSDKPlugin"/>.</summary>
public interface IPublisherPlugin
{
    void ShowToast(string text);

    void OnLogin();
}

/// <summary>The game's access to the publisher's plugin. Does nothing without one.</summary>
public sealed class PaxidPlugin : Singleton<PaxidPlugin>
{
    public IPublisherPlugin? JavaClassInstance { get; set; } = App.Platform == PlatformKind.Phone
        ? new LocalPublisher()
        : null;

    [Unused]
    public void CallToast() => JavaClassInstance?.ShowToast("Hello");

    [Unused]
    public void CallLogin() => JavaClassInstance?.OnLogin();

    /// <summary>Replaces the plugin with the accounts of <see cref="LocalIdentity"/>.</summary>
    sealed class LocalPublisher : IPublisherPlugin
    {
        public void ShowToast(string text) => JavaPlugin.instance.ShowToastMessage(text);

        public void OnLogin() => MainThreadDispatcher.Instance.After(Task.CompletedTask, () =>
        {
            var (outcome, name) = LocalIdentity.Ask();
            if (outcome == GoogleSignInStatusCode.Success)
                SceneObject.FindOne<paxidSDKPlugin>()?.loginSucced(name);
            else
                SceneObject.FindOne<paxidSDKPlugin>()?.loginFailed(outcome.ToString());
        });
    }
}
