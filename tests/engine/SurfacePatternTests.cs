/*
 * Checks that each surface pattern except Plain can be repeated without a visible seam: the step
 * from its last line back to the first may not exceed the largest step between neighbours inside.
 */
namespace Ironveil.Tests;

public class SurfacePatternTests
{
    public static TheoryData<Grain> Grains => [.. Enum.GetValues<Grain>().Where(grain => grain != Grain.Plain)];

    [Theory]
    [MemberData(nameof(Grains))]
    public void A_pattern_continues_across_its_edges(Grain grain)
    {
        // The grain's number is the index into All, so both must keep the same order.
        var (coarse, fine) = SurfacePatterns.All[(int)grain]();
        foreach (var values in (float[][])[coarse.Values, fine.Values])
        {
            var side = (int)Math.Sqrt(values.Length);
            // The remainder wraps the last column around: with a side of 4, column 3 is compared
            // with column 0.
            var columnSteps = Enumerable.Range(0, side).Select(x => Step(x, side, (x + 1) % side, side)).ToList();
            var rowSteps = Enumerable.Range(0, side).Select(y => Step(y * side, 1, (y + 1) % side * side, 1)).ToList();

            Assert.InRange(columnSteps[^1], 0, columnSteps.SkipLast(1).Max());
            Assert.InRange(rowSteps[^1], 0, rowSteps.SkipLast(1).Max());

            // The sum of the differences between two neighbouring lines.
            double Step(int first, int stride, int second, int secondStride) => Enumerable.Range(0, side)
                .Sum(i => (double)MathF.Abs(values[first + i * stride] - values[second + i * secondStride]));
        }
    }
}
