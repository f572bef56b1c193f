namespace Ironveil.Client;

/// <summary>The root of every map scene: runs the match.</summary>
[Later]
public class Ingame : SceneBase
{
    public static Ingame? Instance { get; private set; }

    public EGameModeType CurrentGameMode { get; private set; }
}
