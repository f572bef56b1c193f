using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// An animation in which an enemy moves into the crosshair while a gauge fills. Then the crosshair turns red.
/// </summary>
public sealed class Tuto_IngameInfo3 : Component
{
    const double RedSeconds = 3;

    public Slider slider = null!;
    public Transform img_enemy = null!;
    public Image aim = null!;

    /// <summary>How long the enemy takes to reach the centre, in 1/60 seconds.</summary>
    public float Speed;

    /// <summary>The x position at which the enemy stops.</summary>
    public float value;

    protected override void WhenStarted() => StartRoutine(Play(img_enemy.LocalPosition));

    IEnumerator Play(Vector3 start)
    {
        while (true)
        {
            img_enemy.LocalPosition = start;
            slider.Value = 0;
            aim.Color = new Color(0, 1, 0);
            while (slider.Value < slider.Max && img_enemy.LocalPosition.X < value)
            {
                var share = Tuto_Pace.ShareOf(Speed);
                slider.Value += slider.Max * share;
                // The enemy starts left of the centre, so its x is negative.
                img_enemy.LocalPosition =
                    start with { X = MathF.Min(img_enemy.LocalPosition.X - start.X * share, value) };
                yield return null;
            }

            aim.Color = new Color(1, 0, 0);
            yield return Wait.Seconds(RedSeconds);
        }
    }
}
