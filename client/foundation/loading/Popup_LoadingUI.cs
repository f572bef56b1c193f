using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>What the busy popup is waiting for.</summary>
public enum LoadingType
{
    Network = 0,

    /// <summary>An answer with a time limit.</summary>
    Loading = 1,
    Login = 2,
}

/// <summary>
/// The busy popup. It covers the screens while the game waits for an answer, and the code that opened it must close it.
/// With <see cref="LoadingType.Loading"/> it closes itself after a timeout and shows a message.
/// </summary>
public sealed class Popup_LoadingUI : UIBase
{
    const float TurnSpeed = 150;

    public Image LoadingImage = null!;
    public Text info = null!;

    /// <summary>Shown behind a text.</summary>
    public SceneObject textBG = null!;

    /// <summary>What the popup waits for. An opening without an argument keeps the last value.</summary>
    [NotStored] public LoadingType type = LoadingType.Loading;

    /// <summary>The timeout in seconds. Once changed, it also applies to later openings.</summary>
    [NotStored] public float delaytime = 10;

    /// <summary>Whether the timeout is running.</summary>
    [NotStored] public bool timewait;

    /// <summary>The game time of the last opening.</summary>
    public double OpeningTime { get; private set; }

    Routine? waiting;
    Routine? turning;

    /// <param name="args">Nothing, or a <see cref="LoadingType"/>.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen([]);
        OpeningTime = Clock.Now;
        StopRoutines();
        info.Owner.SetActive(true);
        info.Value = "";
        textBG.SetActive(false);
        if (args.Length > 0)
            type = (LoadingType)args[0];

        LoadingImage.Transform.LocalPosition = new Vector3(0, type == LoadingType.Login ? -300 : -150, 0);
        if (type == LoadingType.Loading)
        {
            // Changing the server or channel takes longer.
            if (UIManager.instance.IsOpen(eUItype.ServerSelectUI) || UIManager.instance.IsOpen(eUItype.ChannelSelectUI))
                delaytime = 30;

            waiting = StartRoutine(GiveUpAfter(delaytime));
        }

        ResetTextLanguage(Owner);
        LoadingStart();
        // An open message must stay visible, because it may say that there will be no answer.
        if (UIManager.instance.IsOpen(eUItype.TextUI))
            OnClose();
    }

    public override void OnClose()
    {
        base.OnClose();
        info.Value = "";
        StopRoutines();
    }

    public void SetText(int idx)
    {
        textBG.SetActive(true);
        info.Value = GetLanguageText(idx);
    }

    /// <summary>Does nothing, because a text without a number isn't translated.</summary>
    public void SetText(string text)
    {
    }

    public void LoadingStart()
    {
        turning?.Stop();
        turning = StartRoutine(Turn());
    }

    /// <summary>Called at the timeout. The request itself continues.</summary>
    public void TimeClose()
    {
        timewait = false;
        if (waiting is not null)
        {
            waiting.Stop();
            waiting = null;
            Log.Warning($"no answer within {delaytime} s");
            foreach (var screen in UIManager.instance.uiList.ToArray())
                screen.OnUnanswered();

            UIManager.instance.OpenTextUI(Texts.Notice, Texts.NoAnswerYet);
        }

        OnClose();
    }

    void StopRoutines()
    {
        timewait = false;
        waiting?.Stop();
        turning?.Stop();
        waiting = turning = null;
    }

    IEnumerator GiveUpAfter(float seconds)
    {
        timewait = true;
        yield return Wait.Seconds(seconds);
        if (timewait)
            TimeClose();
    }

    IEnumerator Turn()
    {
        var angle = 0f;
        while (true)
        {
            // The image is seen from behind, so that it turns clockwise.
            LoadingImage.Transform.LocalEuler = new Vector3(0, 180, angle);
            yield return null;
            angle += Clock.Delta * TurnSpeed;
            if (angle > 360)
                angle = 0;
        }
    }
}
