using System.Globalization;

namespace Ironveil.Client;

/// <summary>The current score at the top of the screen, and the match clock.</summary>
public class MiniScoreUI : Component
{
    const float BeforeStart = -10;

    public MiniSingleScoreUI SingleUI = null!;
    public MiniTeamScoreUI TeamUI = null!;
    [Optional] public MIniSurvivorScoreUI? SurvivorUI;

    /// <summary>The bright digits 0 to 9.</summary>
    public Sprite[] White = [];

    /// <summary>The dim digits 0 to 9.</summary>
    public Sprite[] Gray = [];

    /// <summary>The elapsed seconds.</summary>
    [NotStored] public float timeValue;

    /// <summary>
    /// Whether the match or round is running. Bombs and the survival clock need it; the other clocks always run.
    /// </summary>
    [NotStored] public bool isTimerOn;
    [NotStored] public EGameModeType CurrentGaemMode;

    [Unused]
    public int WinCondition { get; set; }

    /// <summary>The length of the match or round in seconds.</summary>
    public float GameTime { get; set; }

    /// <summary>The remaining whole seconds; <see cref="BeforeStart"/> before the clock runs.</summary>
    public float RemainTime { get; set; } = BeforeStart;

    public void InitMiniScore(EGameModeType gameMode, int _winCondition, float _gameTime)
    {
        WinCondition = _winCondition;
        GameTime = _gameTime;
        RemainTime = BeforeStart;
        CurrentGaemMode = gameMode;
        var isSingle = gameMode.IsIndividual() && gameMode != EGameModeType.MODETYPE_SURVIVOR;
        var isTeam = gameMode.HasTeams();
        SingleUI.Owner.SetActive(isSingle);
        TeamUI.Owner.SetActive(isTeam);
        SurvivorUI.OrNull()?.Owner.SetActive(gameMode == EGameModeType.MODETYPE_SURVIVOR);
        var condition = _winCondition.ToString(CultureInfo.InvariantCulture);
        if (isSingle)
        {
            SingleUI.Init(condition + (gameMode.IsPractice() ? " UNIT" : " KILL"));
        }
        else if (isTeam)
        {
            TeamUI.Init(condition + (gameMode.HasPoints() ? " POINT" : " WIN"));
        }
        else if (gameMode == EGameModeType.MODETYPE_SURVIVOR)
        {
            Survivor_Status.instance.Init(Owner);
            SurvivorUI.OrNull()?.Init(this);
        }
    }

    /// <summary>
    /// Called when the server has started the clock. It also sends the time after an outage. In survival, the warnings
    /// then don't start again.
    /// </summary>
    /// <param name="_gameTime">In seconds.</param>
    public void StartTimeUI(float _gameTime)
    {
        GameTime = _gameTime;
        timeValue = 0;
        var wasRunning = isTimerOn;
        isTimerOn = true;
        if (CurrentGaemMode == EGameModeType.MODETYPE_SURVIVOR && !wasRunning)
            SurvivorUI.OrNull()?.startCount();
    }

    /// <summary>
    /// Called at the end of a round or match. The displayed clock continues until it is started again.
    /// </summary>
    public void StopTimeUI() => isTimerOn = false;

    /// <summary>Called by the visible board in every frame: advances and displays the clock.</summary>
    public void Tick(Text clock)
    {
        timeValue += Clock.Delta;
        var secondsLeft = MathF.Max(0, (int)(GameTime - timeValue));
        if (secondsLeft == RemainTime)
            return;

        RemainTime = secondsLeft;
        var minutes = (int)secondsLeft / 60;
        var seconds = (int)secondsLeft % 60;
        clock.Value = $"{minutes}:{seconds:00}";
    }

    /// <summary>Shows a score with three digits, up to 999.</summary>
    public void SetScoreImg(int score, Transform scoreObj, bool isWhite)
    {
        score = Math.Clamp(score, 0, 999);
        ShowDigit(0, score / 100);
        ShowDigit(1, score % 100 / 10);
        ShowDigit(2, score % 10);

        void ShowDigit(int position, int digit)
        {
            if (scoreObj.Child(position).Owner.Get<Image>() is { } image)
                image.Sprite = GetNumSprite(isWhite, digit);
        }
    }

    /// <summary>Returns null if it isn't a digit.</summary>
    public Sprite? GetNumSprite(bool isWhite, int num) => (isWhite ? White : Gray).ElementAtOrDefault(num);

    public void SetSurVivorItem_User_sount(int CurrentUSer, int TotalUser)
    {
        if (SurvivorUI.OrNull() is { Owner.IsShown: true } survivor)
            survivor.GetUserCount(CurrentUSer, TotalUser);
    }
}
