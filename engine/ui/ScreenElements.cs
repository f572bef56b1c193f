using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The elements that screen templates are written with.</summary>
static class ScreenElements
{
    public static void Register() => TemplateReader.AddElement("Screen", BuildScreen);

    static SceneObject BuildScreen(TemplateNode node)
    {
        var rect = new UiRect();
        rect.Size = new Vector2(1920, 1080);
        return new SceneObject("Screen", rect);
    }

    /// <summary>at and size, from the parent's top left corner.</summary>
    public static void ReadPlace(TemplateNode node, UiRect rect) =>
        rect.PlaceFromTopLeft(node.Read("at", Vector2.Zero), node.Read("size", rect.Size));
}
