using System.Numerics;
using AnimationType = Ironveil.Client.PlayerAnimator.AnimationType;

namespace Ironveil.Tests;

/// <summary>
/// Compares the hit boxes of characters with what is drawn, by parallel rays from all sides, 2 cm apart.
/// </summary>
public class HitBoxTests : MatchFixture
{
    const string Man = "DELTA", Woman = "SDU", Rifle = "KESTREL 7", Pistol = "WREN 9", Knife = "";

    /// <summary>
    /// The highest good percentage of shots that go through a body part, or hit beside the character. The worst is 5.2
    /// on average, and changes by 0.2 with the exact places of the rays. These depend on the processor's rounding.
    /// </summary>
    const float Limit = 6.5f;

    /// <summary>Boxes have simple shapes, so they may stick out of the picture this far, in metres.</summary>
    const float Margin = 0.025f;

    const float Spacing = 0.02f;

    /// <summary>
    /// The radius of a head with a helmet. What sticks out further, such as a brim or a ponytail, doesn't count.
    /// </summary>
    const float HeadRadius = 0.14f;

    public HitBoxTests() => CSVManager.instance.ReadAllCsv();

    Equip3 Pose(string name, string weapon, float height, float speed, AnimationType animation)
    {
        var body = EquipManager.Create(name)!;
        var animator = body.GetBelow<Animator>()!;
        var hold = PlayerAnimator.ThirdType.Knife;
        if (weapon.Length > 0)
        {
            var template = Assets.Load<SceneObject>("Weapon/" + weapon)!;
            hold = SceneObject.Copy(template, body.Get<Character>()!.RightHand).Get<Weapon>()!.WeaponType;
        }

        animator.SetInt("WeaponType", (int)hold);
        animator.SetFloat("Height", height);
        animator.SetFloat("MoveSpeed", speed);
        animator.SetFloat("MultiMove", 1);
        animator.SetBool("OnTheSpot", true);
        animator.SetInt("AnimationType", (int)animation);
        animator.SetTrigger("Trigger");
        Host.Run(0.8);
        return body.Get<Equip3>()!;
    }

    static string PartOf(string bone) => bone.Split(' ')[^1] switch
    {
        "Head" or "Neck" => "head",
        "Thigh" or "Calf" or "Foot" => "leg",
        "UpperArm" or "Forearm" or "Hand" => "arm",
        _ => "torso",
    };

    /// <summary>Checks that shots hit what is drawn, and nothing else.</summary>
    /// <param name="subject">The character and its outfit, for the message of a failure.</param>
    static void Compare(Equip3 body, string subject)
    {
        var head = ModelRenderer.FindBelow(body.Transform, "Bip01 Head")!;
        var headMiddle = head.Position + Vector3.Normalize(-head.Right) * 0.11f;
        var drawn = new Dictionary<string, int>();
        var missed = new Dictionary<string, int>();
        var hits = 0;
        var beside = 0;
        using var figure = DrawnFigure.Of(body);
        for (var yaw = 0; yaw < 360; yaw += 45)
        {
            var turn = Angles.ToRotation(new Vector3(yaw % 90 / 3, yaw, 0));
            var right = Vector3.Transform(Vector3.UnitX, turn) * Spacing;
            var up = Vector3.Transform(Vector3.UnitY, turn) * Spacing;
            var direction = Vector3.Transform(Vector3.UnitZ, turn);
            for (var x = -60; x <= 60; x++)
            {
                for (var y = -60; y <= 60; y++)
                    Shoot(body.Transform.Position + Vector3.UnitY + right * x + up * y - direction * 3, direction);
            }
        }

        foreach (var (part, count) in drawn)
        {
            var share = 100f * missed.GetValueOrDefault(part) / count;
            Assert.True(share <= Limit, $"{subject}: {share:f1} % of the shots at the {part} go through");
        }

        Assert.Equal(4, drawn.Count);
        var besideShare = 100f * beside / hits;
        Assert.True(besideShare <= Limit, $"{subject}: {besideShare:f1} % of the boxes are beside the character");

        void Shoot(Vector3 from, Vector3 direction)
        {
            var isHit = Physics.Ray(from, direction, out _, mask: PersonModel.AttackLayer);
            if (isHit)
                hits++;

            if (!figure.Ray(from, direction, out var point, out var bone))
            {
                if (isHit && !IsNear(from, direction))
                    beside++;

                return;
            }

            if (bone == head.Owner.Name && Vector3.Distance(point, headMiddle) > HeadRadius)
                return;

            var part = PartOf(bone);
            drawn[part] = drawn.GetValueOrDefault(part) + 1;
            if (!isHit)
                missed[part] = missed.GetValueOrDefault(part) + 1;
        }

        // Whether a ray passes the figure within the margin.
        bool IsNear(Vector3 from, Vector3 direction)
        {
            var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, direction)) * Margin;
            var up = Vector3.Cross(direction, right);
            return Enumerable.Range(0, 8).Any(i =>
            {
                var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
                return figure.IsHit(from + right * cos + up * sin, direction);
            });
        }
    }

    /// <param name="height">1 for standing and 0 for crouched.</param>
    /// <param name="speed">0.5 for walking, 1 for running, and negative for moving backwards.</param>
    [Theory]
    [InlineData(Rifle, 1, 0)]
    [InlineData(Rifle, 0, 0)]
    [InlineData(Rifle, 0, 0.5f)]
    [InlineData(Rifle, 1, 0.5f)]
    [InlineData(Rifle, 1, 1)]
    [InlineData(Rifle, 1, -0.5f)]
    [InlineData(Rifle, 1, 0, AnimationType.Reload)]
    [InlineData(Pistol, 1, 0)]
    [InlineData(Knife, 1, 1)]
    public void Shots_hit_what_is_drawn_in_each_posture(string weapon, float height, float speed,
        AnimationType animation = AnimationType.Idle)
    {
        foreach (var name in new[] { Man, Woman })
        {
            var body = Pose(name, weapon, height, speed, animation);
            Compare(body, name);
            body.Owner.SetActive(false);
        }
    }

    [Fact]
    public void Shots_hit_the_head_under_each_headgear()
    {
        var headgear = CSVManager.instance.GetCSV(CSVManager.CSVList.Equipitems)!
            .Where(r => r["PROTECT_HEAD_2"] is not (null or "0"))
            .Select(r => r["ITEMCODE"]!)
            .ToArray();
        Assert.NotEmpty(headgear);
        foreach (var name in new[] { Man, Woman })
        {
            var body = Pose(name, Rifle, height: 1, speed: 0, AnimationType.Idle);
            foreach (var code in headgear)
            {
                EquipManager.SetCloth(body, [code]);
                Compare(body, $"{name} with {code}");
            }

            body.Owner.SetActive(false);
        }
    }
}
