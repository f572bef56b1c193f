namespace Ironveil.Tests;

/// <summary>
/// How the damage of a shot is reduced: by a factor for the part of the body, then by the armour in percent.
/// </summary>
public class DamageZoneTests : MatchFixture
{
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
            "Pelvis Body, Spine2 Body, Head Head, R UpperArm Arm, R Forearm Arm, L UpperArm Arm, L Forearm Arm, R Thigh Leg, R Calf Leg, L Thigh Leg, L Calf Leg",
            string.Join(", ", man._HitBox.Select(h => h.Name["Bip01 ".Length..] + " " + h.Part_)));
        Assert.Equal(("Bip01 Head", "Bip01 R Hand", "Bip01 L Hand"),
            (man.Head.Owner.Name, man.RightHand!.Owner.Name, man.LeftHand!.Owner.Name));
        Assert.Equal(0.7f, man.Head.Owner.Get<BallCollider>()!.Radius);
    }
}
