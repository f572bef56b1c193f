namespace Ironveil.Engine;

/// <summary>Shows a short text beside a control once the pointer has rested on it.</summary>
public class Tooltip : Component
{
    public string Value = "";
}
