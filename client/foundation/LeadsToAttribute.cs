namespace Ironveil.Client;

/// <summary>
/// Says which screen a button's method opens. As long as that one is marked <see cref="LaterAttribute"/>, the button is
/// disabled.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LeadsToAttribute(Type target) : Attribute
{
    public Type Target => target;
}
