namespace Ironveil.Client;

/// <summary>Buttons for the other gun and the next grenade.</summary>
[Later]
public class WeaponChangeUI : Component
{
    public Image[] ButtonImage = [];

    /// <summary>A button for each slot, and a second one for the main weapon that stays hidden.</summary>
    public SceneObject[] Buttons = [];

    /// <summary>Frames over the guns' button, the second place and the grenades' button.</summary>
    public SceneObject[] Select = [];

    [NotStored] public bool[] UseButton = new bool[7];
    [NotStored] public bool[] SelectCanON = new bool[6];

    public void SetWeaponeChange(Weapon?[] weapons)
    {
    }

    public void Touch_WeaponeSelectButton(int a, Weapon? W)
    {
    }

    public void OnUseSelect(int a)
    {
    }

    public void OffSelect(int a)
    {
    }

    public void TurnOnSelect(int a)
    {
    }

    public void TurnOffSelect(int a)
    {
    }
}
