namespace Ironveil.Client;

/// <summary>How the match stands, at the top of the screen; with the match clock.</summary>
[Later]
public class MiniScoreUI : Component
{
    public MiniSingleScoreUI SingleUI = null!;
    public MiniTeamScoreUI TeamUI = null!;
    [Optional] public MIniSurvivorScoreUI? SurvivorUI;

    /// <summary>Digits 0 to 9.</summary>
    public Sprite[] White = [];
    public Sprite[] Gray = [];

    /// <summary>Seconds that have passed.</summary>
    [NotStored] public float timeValue;
    [NotStored] public bool isTimerOn;
    [NotStored] public EGameModeType CurrentGaemMode;

    public int WinCondition { get; set; }

    /// <summary>Seconds of the match or round.</summary>
    public float GameTime { get; set; }

    /// <summary>Whole seconds left; -10 before the clock runs.</summary>
    public float RemainTime { get; set; } = -10;

    public void InitMiniScore(EGameModeType gameMode, int _winCondition, float _gameTime)
    {
    }

    public void StartTimeUI(float _gameTime)
    {
    }

    public void StopTimeUI()
    {
    }

    public void SetScoreImg(int score, Transform scoreObj, bool isWhite)
    {
    }

    public Sprite? GetNumSprite(bool isWhite, int num) => null;

    public void SetSurVivorItem_User_sount(int CurrentUSer, int TotalUser)
    {
    }
}
