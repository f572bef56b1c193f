namespace Ironveil.Engine;

/// <summary>
/// Joins the pieces below its object into one body that is drawn at once, and holds the colours it wears. From afar the
/// cloth takes on the accent's colour, so that teams can be told apart.
/// </summary>
public sealed class Figure : Component
{
    public Color Cloth = new(0.4f, 0.42f, 0.31f);
    public Color Accent = new(0.79f, 0.93f, 0.31f);

    /// <summary>Whether the accent spreads over the cloth with distance.</summary>
    public bool SpreadsAccent;
}
