namespace Ironveil.Client;

/// <summary>The card of a server or channel, with its number of players and whether there is space.</summary>
public abstract class ServerOrChannelCard : Component
{
    /// <summary>From free to crowded.</summary>
    static readonly (int Text, Color Color)[] Loads =
    [
        (1929, new Color(0, 185 / 255f, 0)),
        (1896, new Color(182 / 255f, 185 / 255f, 0)),
        (1897, new Color(185 / 255f, 63 / 255f, 0)),
    ];

    public Button button = null!;
    public Text user_count = null!;
    public Image gauge = null!;

    /// <summary>Shown when it is full.</summary>
    public SceneObject OffObj = null!;

    /// <summary>Marks the server or channel that the player is on.</summary>
    public SceneObject ownMark = null!;

    [NotStored] public int current_User_Count;
    [NotStored] public int max_User_Count;

    /// <param name="state">Shows how busy it is.</param>
    /// <param name="busyFrom">
    /// With this many players or more it counts as busy, and with twice as many as crowded.
    /// </param>
    protected void Show(Text state, int users, int maxUsers, int busyFrom, bool isCurrent)
    {
        current_User_Count = users;
        max_User_Count = maxUsers;
        var load = Loads[Math.Min(users / busyFrom, Loads.Length - 1)];
        state.Value = TLanguageManager.GetText(load.Text);
        state.Color = load.Color;
        user_count.Value = $"{users} / {maxUsers}";
        gauge.FillAmount = maxUsers > 0 ? (float)users / maxUsers : 1;
        ownMark.SetActive(isCurrent);
        OffObj.SetActive(MaxUserCheck());
        button.Interactable = !MaxUserCheck();
    }

    public bool MaxUserCheck() => current_User_Count >= max_User_Count;

    /// <summary>The number of players who can still enter.</summary>
    public int PersonnelCheck() => max_User_Count - current_User_Count;
}
