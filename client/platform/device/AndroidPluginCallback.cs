namespace Ironveil.Client;

/// <summary>Asks the player for the permission that the game needs. There is one per process.</summary>
public sealed class AndroidPluginCallback : Component
{
    Action<bool>? callback_permission;

    /// <summary>
    /// Whether the system has asked the player for the permission. The answer is available when they return to the
    /// game. This is never reset; <see cref="Answer"/> makes sure that only the first return counts.
    /// </summary>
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

    /// <summary>
    /// Calls back exactly once: at once if the permission was already given, otherwise when the player returns.
    /// </summary>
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

    /// <summary>Called by the device. The answer is read when the player returns.</summary>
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
        // Later returns to the game must not call back again.
        var callback = callback_permission;
        callback_permission = null;
        callback?.Invoke(isGranted);
    }
}
