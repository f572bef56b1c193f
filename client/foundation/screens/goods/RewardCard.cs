namespace Ironveil.Client;

/// <summary>How much a reward is worth, as the ground behind it shows.</summary>
public enum Rarity
{
    Normal = 0,
    Rare = 1,

    /// <summary>A top prize, or something to keep.</summary>
    Top = 2,

    /// <summary>A normal one that can be claimed now.</summary>
    Ready = 3,
}

/// <summary>A reward's picture on the ground of its rarity, over a bar of that colour. It takes any size.</summary>
public sealed class RewardCard : Component
{
    public Panel ground = null!;
    public Image picture = null!;
    public Image bar = null!;

    /// <summary>Design units that stay free round the picture.</summary>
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
