using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>Hit points of the local player.</summary>
public class HPUI : Component
{
    /// <summary>Below this value the bar has a warning colour.</summary>
    const int Low = 50;
    const float Full = 100;

    /// <summary>The share of the bar that drains in a second after the first hit.</summary>
    const float DrainSpeed = 0.6f;

    static readonly Color cGreen = new(0.5f, 0.78431374f, 0.25f);
    static readonly Color cLow = new(1, 0.5f, 0.5f);

    public Text Hp = null!;

    /// <summary>The bar, whose length shows the hit points.</summary>
    public Image hpBar = null!;

    /// <summary>The image whose colour warns of low hit points. In the template, it is the bar itself.</summary>
    public Image hpColor = null!;

    /// <summary>Whether the bar is draining.</summary>
    bool DoHpDown;

    /// <summary>How many times faster the bar drains than after one hit. Each further hit adds one.</summary>
    float AddDown = 1;

    public int CurrentHp { get; private set; }

    /// <param name="attackCheck">Whether this is a hit, so that the number blinks and the bar drains.</param>
    public void Attack(int hp, bool attackCheck)
    {
        if (!attackCheck)
        {
            UpHPBar(hp);
            return;
        }

        Show(hp);
        StartRoutine(Blink());
        AddDown = DoHpDown ? AddDown + 1 : 1;
        DoHpDown = true;
    }

    /// <summary>Sets the bar at once.</summary>
    public void UpHPBar(int _CurrentHp)
    {
        Show(_CurrentHp);
        hpBar.FillAmount = _CurrentHp / Full;
    }

    void Show(int hp)
    {
        CurrentHp = hp;
        Hp.Value = hp.ToString(CultureInfo.InvariantCulture);
        hpColor.Color = hp < Low ? cLow : cGreen;
    }

    IEnumerator Blink()
    {
        const int count = 5;
        const double halfPeriod = 0.1;
        for (var i = 0; i < count; i++)
        {
            Hp.Color = Theme.Color("red");
            yield return Wait.Seconds(halfPeriod);
            Hp.Color = Theme.Color("text1");
            yield return Wait.Seconds(halfPeriod);
        }
    }

    protected override void EveryFrame()
    {
        if (!DoHpDown)
            return;

        var goal = CurrentHp / Full;
        hpBar.FillAmount = MathF.Max(goal, hpBar.FillAmount - AddDown * DrainSpeed * Clock.Delta);
        DoHpDown = hpBar.FillAmount > goal;
    }
}
