/*
 * Measures where hands, weapons and magazines appear in the first-person view, to find animations
 * that leave the screen, cover the crosshair or bend a wrist too far. Most tests take weapons one
 * by one from AllWeapons, freeze them at chosen times of an animation with Pose, and examine the
 * resulting DrawnFigure, which the caller disposes. ShownHeight projects corners onto the screen,
 * while ShownMagazine casts a grid of rays. One test uses the player's real weapons and camera
 * instead, and follows whole weapon changes frame by frame.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>What players see of their own hands and weapons.</summary>
public class HandsTests : PracticeFixture
{
    /// <summary>The shape of the narrowest common screen.</summary>
    const float Aspect = 4 / 3f;

    /// <summary>The tangent of half the vertical field of view, which is 50 degrees.</summary>
    static readonly float Spread = MathF.Tan(Angles.Radians(25));

    /// <summary>Creates each weapon of the first-person view, without the variants in other colours.</summary>
    static IEnumerable<Animator> AllWeapons()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(Assets.BuiltIn.Folder, "Weapon"), "*_1.xml"))
        {
            if (File.ReadAllText(file).StartsWith("<Include", StringComparison.Ordinal))
                continue;

            var template = Assets.Load<SceneObject>("Weapon/" + Path.GetFileNameWithoutExtension(file))!;
            var animator = SceneObject.Copy(template).Get<Animator>()!;
            // Stops the animation, so that a pose stays at the time given to Play.
            animator.Speed = 0;
            yield return animator;
            // Runs when the loop asks for the next weapon, so one copy is active at a time.
            // Collecting them in a list first would leave all of them inactive.
            animator.Owner.SetActive(false);
        }
    }

    DrawnFigure Pose(Animator animator, string state, float time)
    {
        // The time is a fraction of the animation, from 0 to 1. The step applies the pose before
        // the figure is read.
        animator.Play(state, layer: 0, time);
        Host.Step();
        return DrawnFigure.Of(animator.Get<Figure>()!);
    }

    /// <summary>How far up in the view something is drawn, as a fraction of its height.</summary>
    static float ShownHeight(DrawnFigure hands, Transform eye)
    {
        // Keeps corners in front of the eye and between the left and right edges, and maps their
        // height to 0 at the bottom and 1 at the top. At a distance of 1, the view reaches 0.466
        // up and down, so a corner at -0.233 gives 0.25. Without any such corner the result is 0,
        // and if they are all below the view it is negative.
        return hands.Corners
            .Select(eye.ToLocal)
            .Where(c => c.Z > 0.02f && MathF.Abs(c.X) < c.Z * Spread * Aspect)
            .Select(c => c.Y / (c.Z * Spread) / 2 + 0.5f)
            .DefaultIfEmpty()
            .Max();
    }

    /// <summary>The percentage of the view in which the magazine is visible.</summary>
    static float ShownMagazine(DrawnFigure hands)
    {
        const int rows = 30;
        const int columns = 40;
        var count = 0;
        // Starts at 0.5 so that the rays go through the middle of the cells. The 40 by 30 cells
        // have the shape of the 4:3 screen.
        for (var x = 0.5f; x < columns; x++)
        {
            for (var y = 0.5f; y < rows; y++)
            {
                // The list of weapons is displayed there.
                var isCovered = x / columns > 0.7f && y / rows < 0.2f;
                // Skips 12 columns by 6 rows at the lower right. These 72 cells still count in the
                // total of 1200, so the percentage refers to the whole view.
                if (isCovered)
                    continue;

                var direction = new Vector3((x / columns * 2 - 1) * Spread * Aspect, (y / rows * 2 - 1) * Spread, 1);
                if (hands.Ray(default, direction, out _, out var bone) && bone == "Magazine")
                    count++;
            }
        }

        return 100f * count / rows / columns;
    }

    [Fact]
    public void Weapons_are_put_away_drawn_and_thrown_within_the_view()
    {
        var eye = SceneObject.Create("eye").Transform;
        foreach (var animator in AllWeapons())
        {
            foreach (var state in new[] { "Unequip", "Equip", "Fire2" })
            {
                // Ten poses, from 0 to 0.99.
                for (var time = 0f; time < 1; time += 0.11f)
                {
                    using var hands = Pose(animator, state, time);
                    var height = ShownHeight(hands, eye);
                    Assert.True(height > 0.04f, $"{animator.Name}: only {height:P0} are visible at {time:P0} of {state}");
                }
            }
        }
    }

    [Fact]
    public void Nobody_breaks_a_wrist_while_standing_still()
    {
        // In degrees. Wrists can't bend any further.
        const float limit = 90;
        foreach (var animator in AllWeapons())
        {
            var hand = ModelRenderer.FindBelow(animator.Transform, "KX_B_coupling_hand_right_14")!;
            var forearm = ModelRenderer.FindBelow(animator.Transform, "RightArm")!;
            for (var time = 0f; time < 1; time += 0.05f)
            {
                animator.Play("Idle2", layer: 0, time);
                Host.Step();
                // The angle between the two forward directions: 0 for a straight wrist, and 90,
                // which already fails, when they are at right angles.
                var bend = Angles.Degrees(MathF.Acos(Vector3.Dot(hand.Forward, forearm.Forward)));
                Assert.True(bend < limit, $"{animator.Name}: the wrist bends by {bend:f0} degrees at {time:P0}");
            }
        }
    }

    [Fact]
    public void Hands_stay_in_view_while_the_player_changes_weapons()
    {
        var eye = View.Owner.GetAllBelow<Camera>().First(c => c.IsOverlay).Transform;
        // Weapon1 comes last because the player holds it at the start, and choosing it first would
        // change nothing.
        foreach (var key in new[] { KeyEvent.Weapon2, KeyEvent.Weapon3, KeyEvent.Weapon4, KeyEvent.Weapon1 })
        {
            Own.Inven!.CheckNextWeapon(key);
            for (var frame = 0; frame < 90; frame++)
            {
                Host.Step();
                // The weapon is looked up in each frame, because it is replaced during the change.
                // So both the old and the new one are checked.
                using var hands = DrawnFigure.Of(Own.Inven.CurrentWeapon!.Get<Figure>()!);
                var height = ShownHeight(hands, eye);
                Assert.True(height > 0.04f, $"only {height:P0} are visible in frame {frame} of the change to {key}");
            }

            // The distance from Weapon1 is the index of the slot: Weapon3 gives 2.
            Assert.Equal(Own.Inven.Weapons[key - KeyEvent.Weapon1], Own.Inven.CurrentWeapon);
        }
    }

    [Fact]
    public void A_reload_shows_the_magazines_and_leaves_the_crosshair_free()
    {
        // In percent of the view. One ray is 1/12 %, so at least five have to hit the magazine.
        const float visible = 0.4f;
        var count = 0;
        foreach (var animator in AllWeapons().Where(a => a.Get<Gun>() is not null))
        {
            var magazine = ModelRenderer.FindBelow(animator.Transform, "Magazine");
            var removed = 0f;
            var inserted = 0f;
            var hasLeft = false;
            for (var time = 0.1f; time < 0.9f; time += 0.05f)
            {
                using var hands = Pose(animator, "Reload", time);
                Assert.False(hands.IsHit(default, Vector3.UnitZ), $"{animator.Name} covers the crosshair at {time:P0}");
                // How far the magazine is from its usual place in the gun. A gun without this bone
                // gets 0 and isn't counted below.
                var distance = magazine?.LocalPosition.Length() ?? 0;
                // Stays true once the magazine has been far away. Poses before that show the old
                // magazine, and later ones the new one.
                hasLeft |= distance > 0.25f;
                // The magazine sits in the gun, so it is part of neither movement.
                if (distance < 0.03f)
                    continue;

                if (hasLeft)
                    inserted = MathF.Max(inserted, ShownMagazine(hands));
                else
                    removed = MathF.Max(removed, ShownMagazine(hands));
            }

            if (!hasLeft)
                continue;

            count++;
            Assert.True(removed > visible, $"{animator.Name}: the old magazine covers {removed:f1} % of the view");
            Assert.True(inserted > visible, $"{animator.Name}: the new magazine covers {inserted:f1} % of the view");
        }

        // Guns whose magazine never leaves are skipped, so this makes sure that the test has not
        // skipped nearly everything.
        Assert.True(count > 5);
    }
}
