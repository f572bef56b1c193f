namespace Ironveil.Tests;

/// <summary>A test of connections that die silently. Some systems only let root do that.</summary>
sealed class PacketFilterFactAttribute : FactAttribute
{
    public const string Reason = "only root may drop packets on this system";

    public PacketFilterFactAttribute() => Skip = PacketFilter.IsAllowed ? null : Reason;
}
