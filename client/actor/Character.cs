namespace Ironveil.Client;

/// <summary>A player in a match.</summary>
[Later]
public class Character : Component
{
    /// <summary>The own one.</summary>
    public static Character? MyPlayer { get; private set; }

    /// <summary>The player's member id in the room.</summary>
    public ushort Id { get; private set; }
}
