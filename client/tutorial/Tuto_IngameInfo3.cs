using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>An enemy slides into the crosshair while a gauge fills; then the crosshair turns red.</summary>
public sealed class Tuto_IngameInfo3 : Component
{
    const double RedSeconds = 3;

    public Slider slider = null!;
    public Transform img_enemy = null!;
    public Image aim = null!;

    /// <summary>Sixtieths of a second for the enemy's way to the middle.</summary>
    public float Speed;

    /// <summary>The x at which he stops.</summary>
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
                img_enemy.LocalPosition = start with { X = MathF.Min(img_enemy.LocalPosition.X - start.X * share, value) };
                yield return null;
            }

            aim.Color = new Color(1, 0, 0);
            yield return Wait.Seconds(RedSeconds);
        }
    }
}
