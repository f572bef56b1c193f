namespace Ironveil.Client;

/// <summary>The options during a match.</summary>
[Later]
public class OptionUI : Component
{
    /// <summary>Keeps the own view from turning.</summary>
    public void SetBlockRotate(bool isOpen)
    {
    }
}
