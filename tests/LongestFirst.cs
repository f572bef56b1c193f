using Xunit.Abstractions;

[assembly: TestCollectionOrderer("Ironveil.Tests.LongestFirst", "Ironveil.Tests")]

namespace Ironveil.Tests;

/// <summary>
/// Starts the classes that take longest first. Otherwise, a process of <see cref="SplitRun"/> could begin one of them
/// when the others have nearly finished. All other classes run in random order.
/// </summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    /// <summary>The longest one comes first.</summary>
    static readonly string[] LongClasses =
    [
        nameof(TeamDatagramTests), nameof(SurvivalDatagramTests), nameof(WholeMatchTests), nameof(WearTests),
        nameof(ArenaTests), nameof(BridgeTests), nameof(WildRequestTests), nameof(FortyDaysTests),
        nameof(MatchBotTests), nameof(WildMatchTests),
    ];

    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections) =>
        collections.OrderBy(PlaceOf).ThenBy(collection => collection.UniqueID);

    /// <summary>Each test class is its own collection, whose name ends with that of the class.</summary>
    static int PlaceOf(ITestCollection collection)
    {
        var place = Array.FindIndex(LongClasses,
            name => collection.DisplayName.EndsWith("." + name, StringComparison.Ordinal));
        return place < 0 ? LongClasses.Length : place;
    }
}
