namespace Ironveil.Tests;

/// <summary>The message when a comparison of several values fails.</summary>
public class AssertPartsTests
{
    [Fact]
    public void A_failure_names_the_parts_that_differ()
    {
        // The names are cut from the source text of the second tuple. Commas and brackets inside texts and calls must
        // not end a part.
        var (text, number) = ("a, (b", 7);
        AssertParts.Equal((7, "a, (b", 2, true), (number, text, Math.Max(1, 2), text == "a, (b"));

        var failure = Assert.ThrowsAny<Exception>(() =>
            AssertParts.Equal((7, "x", 3, false), (number, text, Math.Max(1, 2), text.Contains("(b,"))));
        Assert.Equal("text: expected x, found a, (b\nMath.Max(1, 2): expected 3, found 2", failure.Message);
    }
}
