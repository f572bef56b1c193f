/*
 * Presses W in a practice match and expects 5 to 7 units of movement within one second, without
 * errors.
 */
using System.Numerics;

namespace Ironveil.Tests;

public class MoveTests : PracticeFixture
{
    [Fact]
    public void Keys_move_the_player()
    {
        Host.Run(0.5);
        var start = Place;
        Player.Press(Key.W);
        Host.Run(1);
        Assert.InRange(Vector3.Distance(start, Place), 5, 7);
        Assert.Empty(Errors);
    }
}
