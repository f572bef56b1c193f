using System.Collections;

namespace Ironveil.Client;

/// <summary>Tints the edges of the screen after a hit.</summary>
public class AttackedUI : UIBase
{
    /// <summary>The opacity that is lost per second.</summary>
    const float FadeSpeed = 2;

    static readonly Color HitColor = new(0.91f, 0.25f, 0.18f);
    static readonly Color ZoneColor = new(0.627451f, 0.8f, 0.20784314f);

    /// <summary>The left and right edges.</summary>
    [Unused] public UiRect bg1 = null!;

    /// <summary>The top and bottom edges.</summary>
    [Unused] public UiRect bg2 = null!;

    /// <summary>The colour for the next hit.</summary>
    [NotStored] public Color DamageColor = HitColor;

    static bool IsHurtByZone =>
        InGameUI.instance?.miniScoreUI.SurvivorUI.OrNull()?.Arrow.OrNull()?.MagDamage is { IsShown: true };

    public override void OnOpen(object[] args)
    {
        if (Util.IsSurvivorMode() && IsHurtByZone)
            DamageColor = ZoneColor;

        base.OnOpen(args);
        Tint(DamageColor);
    }

    public override void OnClose()
    {
        base.OnClose();
        DamageColor = HitColor;
    }

    /// <summary>
    /// Fades the tint and closes the screen. Until then, <see cref="InGameUI.Damage"/> doesn't call this again.
    /// </summary>
    /// <param name="isPosition">
    /// Whether the damage comes from gas. Its tint is that of a hit, even while the player is also hurt by the zone.
    /// </param>
    public void Fade(bool isPosition)
    {
        if (isPosition)
            Tint(HitColor);

        StartRoutine(FadeOut());
    }

    /// <summary>Fades the screen as a whole, so that nothing has to be redrawn.</summary>
    IEnumerator FadeOut()
    {
        for (Rect.Opacity = 1; Rect.Opacity > 0; Rect.Opacity -= FadeSpeed * Clock.Delta)
            yield return null;

        OnClose();
    }

    void Tint(Color color)
    {
        foreach (var edge in Owner.GetAllBelow<Image>())
            edge.Color = color;
    }
}
