using System.Globalization;

namespace Ironveil.Client;

/// <summary>The number, name and hit points of a player.</summary>
public class ObserverHpUI_Item : Component
{
    /// <summary>The values for the team of a row.</summary>
    public const int NoTeam = 0, BlueTeam = 1, RedTeam = 2;

    public Text UserName = null!;
    public Text userNum = null!;
    public Image hpBar = null!;

    /// <summary>Covers the row of a dead player.</summary>
    public SceneObject DeadBack = null!;

    [NotStored] public Character? Mycharacter;

    /// <summary>The displayed number: the position in the room or in the team.</summary>
    [NotStored] public int SeePos;

    /// <param name="team"><see cref="NoTeam"/>, <see cref="BlueTeam"/> or <see cref="RedTeam"/>.</param>
    public void InitItem(Character _character, int team)
    {
        Mycharacter = _character;
        // The slots of a room alternate between the teams.
        SeePos = (team == NoTeam ? _character.pos : _character.pos / 2) + 1;
        userNum.Value = SeePos.ToString(CultureInfo.InvariantCulture);
        UserName.Value = _character.Nickname;
        var color = team switch
        {
            BlueTeam => "matchBlue",
            RedTeam => "matchRed",
            _ => "text1",
        };
        UserName.Color = Theme.Color(color);
        ShowHealth();
    }

    protected override void EveryFrame() => ShowHealth();

    void ShowHealth()
    {
        if (Mycharacter.OrNull() is not { Status: var status })
            return;

        hpBar.FillAmount = status.Current.HP / (float)status.Default.HP;
        DeadBack.SetActive(status.IsDeath);
    }
}
