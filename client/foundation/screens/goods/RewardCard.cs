namespace Ironveil.Client;

/// <summary>The value of a reward, shown by its background colour.</summary>
public enum Rarity
{
    Normal = 0,
    Rare = 1,

    /// <summary>A top prize, or a permanent one.</summary>
    Top = 2,

    /// <summary>A normal reward that can be claimed now.</summary>
    Ready = 3,
}

/// <summary>
/// A reward's picture on the background of its rarity, above a bar of the same colour. It works in any size.
/// </summary>
public sealed class RewardCard : Component
{
    public Panel ground = null!;
    public Image picture = null!;
    public Image bar = null!;

    /// <summary>Space around the picture, in design units.</summary>
    public float margin = 14;

    /// <summary>The colour of a reward's name.</summary>
    public static Color ColorOf(Rarity rarity) => Theme.Color(rarity switch
    {
        Rarity.Rare => "rareName",
        Rarity.Top => "topName",
        _ => "white",
    });

    protected override void WhenCreated() => picture.Rect.Fill(margin, margin, margin, margin + bar.Rect.Height);

    public void Show(Sprite? sprite, Rarity rarity)
    {
        var (look, color) = rarity switch
        {
            Rarity.Rare => ("rareGround", "rare"),
            Rarity.Top => ("topGround", "top"),
            Rarity.Ready => ("readyGround", "signal"),
            _ => ("normalGround", "text3"),
        };
        ground.Look = look;
        bar.Color = Theme.Color(color);
        picture.Sprite = sprite;
    }
}
