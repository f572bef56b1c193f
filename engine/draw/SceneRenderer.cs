using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws the 3D picture of the active scene.</summary>
static class SceneRenderer
{
    public static void Draw(int width, int height) => Raylib.ClearBackground(new Raylib_cs.Color(10, 15, 17, 255));
}
