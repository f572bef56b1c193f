namespace Ironveil.Tests;

/// <summary>How much a hit to each part of the body hurts.</summary>
public class DamageZoneTests : MatchFixture
{
    /// <summary>
    /// A hit to the head does 80 % of the damage, to the body 55 %, to an arm 30 % and to a leg 25 %. The armour takes
    /// away a percentage of that, but a hit never heals. The result is rounded down. A hit box without a body part
    /// takes all of the damage.
    /// </summary>
    [Theory]
    [InlineData(HitBox.Part.Head, 100, 72)]
    [InlineData(HitBox.Part.Arm, 100, 24)]
    [InlineData(HitBox.Part.Leg, 100, 12)]
    [InlineData(HitBox.Part.Leg, 15, 1)]
    [InlineData(HitBox.Part.Body, 100, 44)]
    [InlineData(HitBox.Part.Body, 100, 0, 130)]
    [InlineData(HitBox.Part.None, 100, 100)]
    public void Damage_depends_on_zone_and_armour(HitBox.Part zone, int damage, int expected, float chestArmour = 20)
    {
        var target = PoolingManager.Character.Create("Man", search: true)!;
        target.Status.Current.ProtectHead = 10;
        target.Status.Current.ProtectUpper = chestArmour;
        target.Status.Current.ProtectLeg = 50;
        var box = new HitBox { Part_ = zone, Owner = target };
        Assert.Equal(expected, box.CalculateDamage(damage));
    }

    [Fact]
    public void Bone_names_determine_the_damage_zone()
    {
        var man = PoolingManager.Character.Create("Man", search: true)!;
        Assert.Equal(
            [
                "Bip01 Pelvis: Body", "Bip01 Spine2: Body", "Bip01 Head: Head",
                "Bip01 R UpperArm: Arm", "Bip01 R Forearm: Arm", "Bip01 L UpperArm: Arm", "Bip01 L Forearm: Arm",
                // The second calf of each leg is its foot.
                "Bip01 R Thigh: Leg", "Bip01 R Calf: Leg", "Bip01 R Calf: Leg",
                "Bip01 L Thigh: Leg", "Bip01 L Calf: Leg", "Bip01 L Calf: Leg",
            ],
            man._HitBox.Select(h => $"{h.Name}: {h.Part_}"));
        Assert.Equal("Bip01 Head", man.Head.Owner.Name);
        Assert.Equal("Bip01 R Hand", man.RightHand!.Owner.Name);
        Assert.Equal("Bip01 L Hand", man.LeftHand!.Owner.Name);
        // HitBox sets the size of each collider. The unit of the bones is 0.15 m, so this is about 10 cm.
        Assert.Equal(0.7f, man.Head.Owner.Get<BallCollider>()!.Radius);
    }
}
