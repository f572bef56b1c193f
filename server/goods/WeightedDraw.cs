namespace Ironveil.Server;

static class WeightedDraw
{
    /// <summary>
    /// Returns a random item. One with twice the weight is drawn twice as often. At least one weight must be above 0.
    /// </summary>
    public static T Draw<T>(this Random random, IReadOnlyCollection<T> items, Func<T, int> weightOf)
    {
        var roll = random.Next(items.Sum(weightOf));
        foreach (var item in items)
        {
            roll -= weightOf(item);
            if (roll < 0)
                return item;
        }

        throw new ArgumentException("No item has a weight.");
    }
}
