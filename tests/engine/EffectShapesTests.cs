/*
 * Fills the shapes of one frame with bullet holes and then with smoke at the same spot, and checks
 * by the number of corners that no puff is left out or simplified.
 */
using System.Numerics;

namespace Ironveil.Tests;

public class EffectShapesTests
{
    /// <summary>Otherwise players could see enemies through the smoke.</summary>
    [Fact]
    public void Smoke_stays_complete_in_front_of_many_bullet_holes_and_other_smoke()
    {
        const int holes = 400, puffsOfTenGrenades = 400;
        var position = new Vector3(0, 0, 5);
        var shapes = new EffectShapes();
        shapes.Begin(new Eye(default, Quaternion.Identity, fieldOfView: 60, aspect: 1, near: 0.1f, far: 100));
        for (var i = 0; i < holes; i++)
            shapes.Mark(position, -Vector3.UnitZ, radius: 0.04f, Color.White, seed: i, isCut: false);

        // Counted after the holes, so the test doesn't depend on how many of them are kept.
        var cornersBefore = shapes.Corners.Length;
        shapes.Puff(position, radius: 1, Color.White, seed: 0);
        var cornersOfPuff = shapes.Corners.Length - cornersBefore;
        for (var i = 0; i < puffsOfTenGrenades; i++)
            shapes.Puff(position, radius: 1, Color.White, seed: 0);

        // Without this, puffs that draw nothing would pass the next check, as 401 times 0 is 0.
        Assert.True(cornersOfPuff > 0);
        Assert.Equal(cornersBefore + (1 + puffsOfTenGrenades) * cornersOfPuff, shapes.Corners.Length);
    }
}
