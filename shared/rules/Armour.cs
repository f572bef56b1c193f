namespace Ironveil.Client;

/// <summary>How much of the damage a player's outfit, emblem and title keep off, in percent.</summary>
/// <param name="Upper">For the body and the arms.</param>
public readonly record struct Armour(float Head, float Upper, float Legs)
{
    /// <summary>The protection of one part of the body.</summary>
    public float this[HitBox.Part part] => part switch
    {
        HitBox.Part.Head => Head,
        HitBox.Part.Arm or HitBox.Part.Body => Upper,
        HitBox.Part.Leg => Legs,
        _ => 0,
    };

    public static Armour operator +(Armour a, Armour b) => new(a.Head + b.Head, a.Upper + b.Upper, a.Legs + b.Legs);
}
