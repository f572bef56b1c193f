using System.Numerics;

namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>Half the design size; -1 until <see cref="SetResolution"/>. Nothing else reads these numbers.</summary>
    [NotStored] public int Screen_Width = -1;
    [NotStored] public int Screen_Height = -1;
    [NotStored] public int Screen_rate;

    /// <summary>How often start-up has run in this process.</summary>
    [NotStored] public int OpenCount;

    /// <summary>
    /// Only sets the numbers above. The window keeps its size, and everything is drawn at its full resolution.
    /// </summary>
    public void SetResolution()
    {
        Screen_rate = 2;
        if (Screen_Width < 0)
            Screen_Width = (int)DesignView.Width / Screen_rate;

        if (Screen_Height < 0)
            Screen_Height = (int)DesignView.Height / Screen_rate;
    }

    /// <summary>Gives both canvases the design size. The engine fits them into the window.</summary>
    public void SetCanvas()
    {
        foreach (var canvas in new[] { MainCanvas, DynamicCanvas })
            ((UiRect)canvas.Transform).Size = new Vector2(DesignView.Width, DesignView.Height);
    }
}
