/*
 * Setting Skip makes xUnit report the theory as skipped where PacketFilter isn't allowed.
 */
namespace Ironveil.Tests;

/// <inheritdoc cref="PacketFilterFactAttribute"/>
sealed class PacketFilterTheoryAttribute : TheoryAttribute
{
    public PacketFilterTheoryAttribute() =>
        Skip = PacketFilter.IsAllowed ? null : PacketFilterFactAttribute.Reason;
}
