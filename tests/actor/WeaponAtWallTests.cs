using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A remote player who faces a wall. The wall is above the map.</summary>
public class WeaponAtWallTests : PracticeFixture
{
    /// <summary>How close a player can get to a wall: the radius of the body.</summary>
    const float Front = 0.3f;

    static readonly Vector3 Feet = new(0, 100, 0);

    readonly Character target;
    readonly Transform wall;

    public WeaponAtWallTests() : base(dummies: 1)
    {
        target = InGameReceive.Find(Training.FirstId)!;
        target.Transform.Position = Feet;
        target.Transform.Euler = default;
        var stone = SceneObject.Create("Wall");
        stone.Layer = Layers.NumberOf("Stone");
        stone.Add<BoxCollider>().Size = new Vector3(6, 6, 0.2f);
        wall = stone.Transform;
    }

    /// <param name="aim">The pitch of the view in degrees; positive looks down.</param>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0)]
    [InlineData(false, 50)]
    [InlineData(false, -50)]
    public void Rifle_and_arms_stay_on_their_side_of_a_wall(bool crouches, float aim)
    {
        // They may touch the wall, but not come through a thin one.
        const float maxDepth = 0.15f;
        target._PlayerSit!.IsSit = crouches;
        target.Move!.AimAngle = aim;
        wall.Position = Feet + new Vector3(0, 0, Front + 0.1f);
        Host.Run(1);

        var (rifle, arms) = Reach();
        Assert.InRange(rifle, 0, Front + maxDepth);
        Assert.InRange(arms, 0, Front + maxDepth);

        // Away from the wall, the rifle points at the target again.
        wall.Position = Feet + new Vector3(0, 0, 5);
        Host.Run(1);
        var pitch = Angles.Difference(0, target.Inven!.CurrentWeapon!.Transform.Euler.X);
        Assert.InRange(pitch, aim - 20, aim + 20);
        Assert.True(Reach().Rifle > 0.6f);
    }

    /// <summary>The target sees the weapon of somebody who can hit them.</summary>
    [Theory]
    [InlineData(false, 1.3f, 0)]
    [InlineData(false, 1.4f, 0)]
    [InlineData(false, 1.3f, 10)]
    [InlineData(true, 0.95f, 0)]
    public void A_rifle_is_aimed_over_a_low_wall(bool crouches, float height, float aim)
    {
        target._PlayerSit!.IsSit = crouches;
        target.Move!.AimAngle = aim;
        wall.Position = Feet + new Vector3(0, height - 3, Front + 0.1f);
        Host.Run(1);

        var gun = target.Inven!.CurrentWeapon!.Transform;
        var muzzle = ModelRenderer.FindBelow(gun, "flame")!.Position;
        Assert.InRange(muzzle.Y - Feet.Y, height, height + 0.35f);
        Assert.InRange(muzzle.Z, Front + 0.1f, 2);
        Assert.InRange(Angles.Difference(0, gun.Euler.X), aim - 20, aim + 20);
    }

    /// <summary>How far rifle and arms are drawn in front of the middle of the body, in metres.</summary>
    (float Rifle, float Arms) Reach()
    {
        using var body = DrawnFigure.Of(target.Get<Equip3>()!);
        using var rifle = DrawnFigure.Of(target.Inven!.CurrentWeapon!.Transform.Owner.GetBelow<ModelRenderer>()!);
        var arms = body.MaxZ(bone => bone.Contains("arm", StringComparison.OrdinalIgnoreCase) || bone.Contains("Hand"));
        return (rifle.MaxZ(_ => true), arms);
    }
}
