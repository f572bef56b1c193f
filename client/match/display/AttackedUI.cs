using System.Collections;

namespace Ironveil.Client;

/// <summary>Tints the edges of the screen after a hit.</summary>
public class AttackedUI : UIBase
{
    /// <summary>Shares of the opacity that go each second.</summary>
    const float Pace = 2;

    static readonly Color HitColor = new(0.91f, 0.25f, 0.18f);
    static readonly Color ZoneColor = new(0.627451f, 0.8f, 0.20784314f);

    /// <summary>The left and right edges, and the upper and lower ones.</summary>
    public UiRect bg1 = null!;
    public UiRect bg2 = null!;

    /// <summary>Colour of the next hit's tint.</summary>
    [NotStored] public Color DamageColor = HitColor;

    public override void OnOpen(object[] args)
    {
        if (Util.IsSurvivorMode()
            && InGameUI.instance?.miniScoreUI.SurvivorUI.OrNull()?.Arrow.OrNull()?.MagDamage is { Shown: true })
            DamageColor = ZoneColor;

        base.OnOpen(args);
        Tint(DamageColor);
    }

    public override void OnClose()
    {
        base.OnClose();
        DamageColor = HitColor;
    }

    /// <summary>Clears the screen again, and closes this.</summary>
    /// <param name="isPosition">Gas hurts: the tint is that of a hit, also outside the zone.</param>
    public void Fade(bool isPosition)
    {
        if (isPosition)
            Tint(HitColor);

        StartRoutine(FadeOut());
    }

    /// <summary>The whole screen fades at once, which draws nothing anew.</summary>
    IEnumerator FadeOut()
    {
        for (Rect.Opacity = 1; Rect.Opacity > 0; Rect.Opacity -= Pace * Clock.Delta)
            yield return null;

        OnClose();
    }

    void Tint(Color color)
    {
        foreach (var edge in Owner.GetAllBelow<Image>())
            edge.Color = color;
    }
}
