namespace Ironveil.Client;

[Later]
public class ObserverHpUI_Item : Component
{
    public Text UserName = null!;
    public Text userNum = null!;
    public Image hpBar = null!;
    public Image myBack = null!;
    public Image DeadBack = null!;

    [NotStored] public Character? Mycharacter;
    [NotStored] public int SeePos;

    /// <param name="team">0 none, 1 blue, 2 red.</param>
    public void InitItem(Character _character, int team)
    {
    }
}
