namespace Ironveil.Client;

// The checkbox that turns off the daily reminder of a booster.
public sealed partial class Popup_Info
{
    public SceneObject Booster_Chaeck_Box = null!;

    /// <summary>When checked, the reminder is not shown again today.</summary>
    public Toggle Booster_check = null!;

    /// <summary>The index of the booster; -1 for none.</summary>
    [NotStored] public int booster_num = -1;

    /// <summary>The preference that is 1 while the player wants to be reminded.</summary>
    string ReminderKey => Lobby_Survivor_Booster.BoosterKey + Lobby_Survivor_Booster.BossterNames[booster_num];

    public void Open_Booster_CheckBox(bool opened, int num)
    {
        Booster_Chaeck_Box.SetActive(opened);
        if (!opened || num == -1)
            return;

        booster_num = num;
        // A booster without a reminder keeps the box as it was.
        if (Preferences.GetInt(ReminderKey) == 1)
            Booster_check.IsOn = false;
    }

    public void Change_Booster_Status()
    {
        if (booster_num != -1)
            Preferences.Set(ReminderKey, Booster_check.IsOn ? 0 : 1);
    }
}
