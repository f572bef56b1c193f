namespace Ironveil.Client;

/// <summary>Watches the application as a whole. One for the process.</summary>
public sealed class Core : Component
{
    public static Core instance { get; private set; } = null!;

    /// <summary>The manager file was read in this start-up.</summary>
    [NotStored] public bool ClientDataSetting;

    /// <summary>What the manager file says, by platform.</summary>
    [NotStored] public Dictionary<string, ClientData> clientData = [];

    protected override void WhenCreated()
    {
        if (instance == null)
            instance = this;

        Owner.KeepAcrossScenes();
    }
}
