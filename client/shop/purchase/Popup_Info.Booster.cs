namespace Ironveil.Client;

// The checkbox below the reminder of a booster.
public sealed partial class Popup_Info
{
    public SceneObject Booster_Chaeck_Box = null!;

    /// <summary>
    /// "Don't show again today". This has no effect, because each reminder is only shown once per day anyway.
    /// </summary>
    public Toggle Booster_check = null!;

    /// <summary>The index of the booster; -1 for none.</summary>
    [NotStored] public int booster_num = -1;

    /// <summary>The preference that stores the checkbox: 1 while it is unchecked. Nothing else reads it.</summary>
    string ReminderKey => Lobby_Survivor_Booster.BoosterKey + Lobby_Survivor_Booster.BossterNames[booster_num];

    public void Open_Booster_CheckBox(bool opened, int num)
    {
        Booster_Chaeck_Box.SetActive(opened);
        if (!opened || num == -1)
            return;

        // The reminder opens by itself, and one click is enough to buy.
        ShowQuestion();
        booster_num = num;
        // Always true here: Lobby_Survivor_Booster.Init has set it to 1 for each booster with a reminder.
        if (Preferences.GetInt(ReminderKey) == 1)
            Booster_check.IsOn = false;
    }

    public void Change_Booster_Status()
    {
        if (booster_num != -1)
            Preferences.Set(ReminderKey, Booster_check.IsOn ? 0 : 1);
    }
}
