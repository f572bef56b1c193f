namespace Ironveil.Client;

/// <summary>Switches for people who work on the game.</summary>
[Later]
public class TurnOff_UI : UIBase
{
    /// <summary>Sounds of the match are played, its effects shown.</summary>
    public static bool SoundOn = true;
    public static bool EffectOn = true;
    public static bool MapTurnOff;
    public static bool CharacterTurnOff;
    public static bool GameUITurnOff;

    static TurnOff_UI() => Host.Forgetting += () =>
    {
        SoundOn = EffectOn = true;
        MapTurnOff = CharacterTurnOff = GameUITurnOff = false;
    };

    public void TurnOffMapMesh()
    {
    }

    public void TurnOffCharacterMesh()
    {
    }

    public void TurnOffSound()
    {
    }

    public void TurnOffEffect()
    {
    }

    public void TurnOffGameUI()
    {
    }
}
