using System.Numerics;

namespace Ironveil.Engine;

/// <summary>How a model appears behind walls.</summary>
/// <param name="Pattern">Repeated over its shape.</param>
/// <param name="Ground">Opacity between the lines of the pattern, relative to the lines.</param>
readonly record struct HiddenLook(Vector3 Color, Sprite? Pattern, float Ground);

/// <summary>The drawing settings of a material, without the colours of its surfaces.</summary>
readonly record struct ModelLook(bool IsVisible, float Opacity, HiddenLook? ThroughWalls, Vector3 Glow)
{
    static readonly ModelLook Normal = new(IsVisible: true, Opacity: 1, ThroughWalls: null, Glow: Vector3.Zero);

    public bool HasGloss { get; private init; } = true;

    /// <summary>Whether its surfaces have their own colours. Otherwise they are grey.</summary>
    public bool HasColors { get; private init; } = true;

    public static ModelLook Of(ModelRenderer renderer)
    {
        if (renderer.Materials.Length == 0)
            return Normal;

        var material = renderer.Materials[0];
        return material.Mode switch
        {
            RenderMode.ShadowOnly => Normal with { IsVisible = false },
            RenderMode.SeeThrough => Normal with { Opacity = Math.Clamp(material.GetNumber("_Alpha", 1), 0, 1) },
            RenderMode.ThroughWalls => Normal with
            {
                // In spite of its name, "_Line" is the opacity between the lines.
                ThroughWalls = new(Rgb(material.Color), material.Texture, material.GetNumber("_Line", 1)),
            },
            RenderMode.Plain => Normal with { HasGloss = false },
            RenderMode.Grey => Normal with { HasGloss = false, HasColors = false },
            RenderMode.Glowing => Normal with { Glow = Rgb(material.Color) },
            _ => Normal,
        };
    }

    public void ApplyTo(DrawnModel model)
    {
        model.IsVisible = IsVisible;
        model.Opacity = Opacity;
        model.ThroughWalls = ThroughWalls;
        model.Glow = Glow;
        model.HasGloss = HasGloss;
        model.HasColors = HasColors;
    }

    static Vector3 Rgb(Color color) => new(color.R, color.G, color.B);
}
