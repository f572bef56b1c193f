using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws the 3D picture of the active scene.</summary>
static class SceneRenderer
{
    /// <summary>Everything that moves and is shown now.</summary>
    public static readonly List<DrawnModel> Models = [];

    public static void Draw(int width, int height) => Raylib.ClearBackground(new Raylib_cs.Color(10, 15, 17, 255));
}
