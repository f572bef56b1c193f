using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Shows the elapsed time while the server searches for a match.</summary>
public class Popup_QuickStartUI : UIBase
{
    /// <summary>Seconds, tens of seconds, minutes, tens of minutes, and a last picture that is not a digit.</summary>
    public Image[] timerImage = [];
    public UiRect loadingRect = null!;

    /// <summary>A text from the server. This window covers the place where such texts are usually shown.</summary>
    public Text notice = null!;

    /// <summary>In degrees per second.</summary>
    public float imageRotSpeed = 150;
    [NotStored] public float rotationZ;
    [NotStored] public Lobby_MainUI? lobby_main;

    /// <summary>Whether the spinner is turning.</summary>
    [NotStored] public bool startCheck;

    /// <summary>Whether the clock is running.</summary>
    [NotStored] public bool onCheck = true;
    [NotStored] public Routine? routine;

    /// <summary>The digits after the first one, as they were last displayed.</summary>
    [NotStored] public int[] numValue = new int[3];

    /// <summary>Which of these digits have changed and must be displayed.</summary>
    [NotStored] public bool[] changeCheck = new bool[3];

    public void Init()
    {
        lobby_main = UIManager.instance.GetUI<Lobby_MainUI>(true);
        Turn(0);
        notice.Value = "";
        startCheck = true;
        Array.Clear(numValue);
        Array.Clear(changeCheck);
        for (var i = 0; i < DigitCount; i++)
            Show(i, 0);

        routine?.Stop();
        routine = StartRoutine(Count());
    }

    /// <summary>The last picture is not a digit.</summary>
    int DigitCount => timerImage.Length - 1;

    IEnumerator Count()
    {
        onCheck = true;
        for (var seconds = 1; onCheck; seconds++)
        {
            yield return Wait.Seconds(1);
            for (var i = 0; i < DigitCount; i++)
            {
                // This also stores whether the digit has changed. The first one changes every second.
                var digit = DivideNumber(i, seconds);
                if (i == 0 || TakeChange(i - 1))
                    Show(i, digit);
            }
        }
    }

    /// <summary>Whether a digit after the first one has changed since the last call.</summary>
    bool TakeChange(int position)
    {
        var hasChanged = changeCheck[position];
        changeCheck[position] = false;
        return hasChanged;
    }

    void Show(int position, int digit) => timerImage[position].Sprite = GetImage(digit, "NumberImage", size: 0);

    protected override void EveryFrame()
    {
        if (!startCheck)
            return;

        var angle = rotationZ + Clock.Delta * imageRotSpeed;
        Turn(angle > 360 ? 0 : angle);
    }

    /// <summary>The image is seen from behind, so that it turns clockwise.</summary>
    void Turn(float angle)
    {
        rotationZ = angle;
        loadingRect.LocalEuler = new Vector3(0, 180, angle);
    }

    public void OnClick_Cancel() => OnClose();

    /// <summary>Cancels the search, and leaves the room if the server has already found one.</summary>
    public override void OnClose()
    {
        onCheck = false;
        routine?.Stop();
        lobby_main.OrNull()?.QuickJoinCancel();
        Turn(0);
        startCheck = false;
        UserInfo.instance.myStats.gameRoomData.isquick_match = false;
        GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList.KX_LEAVEROOM_REQ);
        base.OnClose();
    }

    /// <summary>A digit of the elapsed time. For all but the first, also stores whether it has changed.</summary>
    /// <param name="pos">The index in <see cref="timerImage"/>. The last two cases are unused.</param>
    /// <param name="number">The elapsed time in seconds.</param>
    public int DivideNumber(int pos, int number) => pos switch
    {
        0 => number % 10,
        1 => StoreDigit(0, number / 10 % 6),
        2 => StoreDigit(1, number / 60 % 10),
        3 => StoreDigit(2, number / 600 % 10),
        4 => number / 10000 % 10,
        5 => number % 6,
        _ => 0,
    };

    int StoreDigit(int position, int digit)
    {
        if (numValue[position] != digit)
        {
            numValue[position] = digit;
            changeCheck[position] = true;
        }

        return digit;
    }
}
