namespace Ironveil.Client;

/// <summary>Counts down to the own player's return.</summary>
[Later]
public class ResponUI : UIBase
{
    /// <summary>The ring.</summary>
    public Image Image = null!;

    public void StartTimer()
    {
    }
}
