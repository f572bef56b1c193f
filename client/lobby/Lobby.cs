namespace Ironveil.Client;

/// <summary>The root of the lobby scene.</summary>
public sealed class Lobby : SceneBase
{
    /// <summary>The scene that the player came from.</summary>
    [NotStored] public eSceneType preScene;

    public override void Initialize(object[] args)
    {
        base.Initialize(args);
        if (args.Length > 0)
            preScene = (eSceneType)args[0];

        UIManager.instance.OpenUI(eUItype.Lobby_MainUI, false, false);
    }

    /// <summary>Takes what the player no longer has out of characters and loadouts, and saves the characters.</summary>
    public void RemoveTimeleftZeroItem()
    {
    }
}
