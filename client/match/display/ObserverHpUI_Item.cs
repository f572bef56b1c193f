using System.Globalization;

namespace Ironveil.Client;

/// <summary>The number, name and hit points of a player.</summary>
public class ObserverHpUI_Item : Component
{
    public Text UserName = null!;
    public Text userNum = null!;
    public Image hpBar = null!;

    /// <summary>Covers the row of a dead player.</summary>
    public SceneObject DeadBack = null!;

    [NotStored] public Character? Mycharacter;

    /// <summary>The displayed number: the position in the room or in the team.</summary>
    [NotStored] public int SeePos;

    /// <param name="team">0 none, 1 blue, 2 red.</param>
    public void InitItem(Character _character, int team)
    {
        Mycharacter = _character;
        SeePos = (team == 0 ? _character.pos : _character.pos / 2) + 1;
        userNum.Value = SeePos.ToString(CultureInfo.InvariantCulture);
        UserName.Value = _character.Nickname;
        var color = team switch
        {
            1 => "matchBlue",
            2 => "matchRed",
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
