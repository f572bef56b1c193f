namespace Ironveil.Engine;

/// <summary>An eye in the scene; draws into the window or into a texture.</summary>
public sealed class Camera : Component
{
    /// <summary>Vertical angle in degrees.</summary>
    public float FieldOfView = 60;
    public float Near = 0.08f;
    public float Far = 400;
    public int Mask = -1;

    /// <summary>Where it draws to; none for the window.</summary>
    [Optional] public ViewTexture? Target;

    /// <summary>Cameras with a lower depth draw first.</summary>
    public int Depth;

    /// <summary>The shown camera that draws the scene into the window.</summary>
    public static Camera? Main => SceneObject.FindByTag("MainCamera")?.Get<Camera>();
}

/// <summary>A picture that a camera draws and an <see cref="Image"/> shows.</summary>
public sealed class ViewTexture(int width, int height)
{
    public int Width { get; } = width;

    public int Height { get; } = height;
}
