using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The vehicles of a survival match.</summary>
public sealed class Cars
{
    /// <summary>uint16 count, and their records.</summary>
    public void Write(Packet packet) => packet.Write((ushort)0);

    /// <summary>A datagram that may be about a vehicle, unread.</summary>
    public void Take(Fighter sender, Packet packet)
    {
    }

    /// <summary>Somebody has died or left.</summary>
    public void Lost(Fighter fighter)
    {
    }

    /// <summary>Gives what the vehicle has left; null when there is none with that id.</summary>
    public int? Hit(Fighter attacker, ushort target, int damage) => null;
}
