namespace Ironveil.Client;

/// <summary>Asks the player for the permission that the game needs. One for the process.</summary>
public sealed class AndroidPluginCallback : Component
{
    Action<bool>? callback_permission;

    /// <summary>The player was sent to the system's question; the answer is there when he comes back.</summary>
    bool permissionWait;

    public static AndroidPluginCallback inst { get; private set; } = null!;

    protected override void WhenCreated()
    {
        if (inst != null)
        {
            SceneObject.Destroy(Owner);
            return;
        }

        inst = this;
        Owner.KeepAcrossScenes();
        App.FocusChanged += OnFocus;
    }

    protected override void WhenDestroyed() => App.FocusChanged -= OnFocus;

    /// <summary>Answers exactly once: at once when the permission is there already, else when the player comes back.</summary>
    public void U2P_RequestPermission(Action<bool> callback)
    {
        callback_permission = callback;
        if (JavaPlugin.instance.GetCheckPermission())
        {
            Answer(true);
            return;
        }

        JavaPlugin.instance.CheckPermission();
        permissionWait = true;
    }

    /// <summary>The device's own message. The answer is read when the player comes back.</summary>
    public void P2U_OnPermissionResult(bool result)
    {
    }

    void OnFocus(bool isFocused)
    {
        if (isFocused && permissionWait)
            Answer(JavaPlugin.instance.GetCheckPermission());
    }

    void Answer(bool isGranted)
    {
        var callback = callback_permission;
        callback_permission = null;
        callback?.Invoke(isGranted);
    }
}
