namespace Ironveil.Client;

/// <summary>The own player's hit points.</summary>
[Later]
public class HPUI : Component
{
    public Text Hp = null!;
    public Slider hpBar = null!;
    public Image hpColor = null!;

    /// <param name="attackCheck">A hit: the bar drains and blinks.</param>
    public void Attack(int hp, bool attackCheck)
    {
    }

    public void UpHPBar(int _CurrentHp)
    {
    }
}
