namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>Half the size that screens are designed for; -1 until <see cref="SetResolution"/>.</summary>
    [NotStored] public int Screen_Width = -1;
    [NotStored] public int Screen_Height = -1;
    [NotStored] public int Screen_rate;

    /// <summary>How many times the start-up has run in this process.</summary>
    [NotStored] public int OpenCount;

    public void SetResolution()
    {
    }

    public void SetCanvas()
    {
    }
}
