namespace Ironveil.Client;

/// <summary>Counts the time while the server looks for a match.</summary>
[Later]
public class Popup_QuickStartUI : UIBase
{
    /// <summary>Seconds, tens of seconds, minutes, tens of minutes, and a last one that is no digit.</summary>
    public Image[] timerImage = [];
    public UiRect loadingRect = null!;

    /// <summary>Degrees a second.</summary>
    public float imageRotSpeed = 150;
    [NotStored] public float rotationZ;
    [NotStored] public Lobby_MainUI? lobby_main;

    /// <summary>The spinner turns.</summary>
    [NotStored] public bool startCheck;

    /// <summary>The counter runs.</summary>
    [NotStored] public bool onCheck = true;
    [NotStored] public Routine? routine;
    [NotStored] public int[] numValue = new int[3];
    [NotStored] public bool[] changeCheck = new bool[3];

    public void Init()
    {
    }

    public void OnClick_Cancel() => OnClose();

    /// <summary>A digit of a number of seconds.</summary>
    public int DivideNumber(int pos, int number) => 0;
}
