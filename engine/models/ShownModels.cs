using System.Numerics;

namespace Ironveil.Engine;

/// <summary>All visible figures and single models. It updates what is drawn before each frame.</summary>
static class ShownModels
{
    static readonly List<Figure> Figures = [];
    static readonly List<ModelRenderer> Renderers = [];

    public static void Add(Figure figure) => Figures.Add(figure);

    public static void Remove(Figure figure) => Figures.Remove(figure);

    public static void Add(ModelRenderer renderer) => Renderers.Add(renderer);

    public static void Remove(ModelRenderer renderer) => Renderers.Remove(renderer);

    static IEnumerable<ModelDrawing> Drawings =>
        Figures.SelectMany(f => f.Drawings).Concat(Renderers.SelectMany(r => r.Drawings));

    /// <summary>Whether all models have been built and joined on other threads.</summary>
    public static bool AreReady =>
        Figures.Count + Renderers.Count > 0 && Drawings.Any() && Drawings.All(d => d.IsReady);

    /// <summary>Corners of boxes that together contain everything visible.</summary>
    public static IEnumerable<Vector3> Outline() => Drawings.SelectMany(d => d.Outline());

    /// <summary>Runs after all hooks of the frame, and only on hosts that draw.</summary>
    public static void Update()
    {
        for (var i = 0; i < Figures.Count; i++)
            Figures[i].UpdateDrawing();

        for (var i = 0; i < Renderers.Count; i++)
        {
            if (Renderers[i].Model is not null)
                Renderers[i].UpdateDrawing();
        }
    }
}
