using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Compares the sounds of reloads with what the hands do.</summary>
public class ReloadSoundTests : EngineFixture
{
    /// <summary>
    /// The last sound of each reload must start when the last part of the gun stops moving. If it fails, correct the
    /// "at" times of the sound by the keys of the clip.
    /// </summary>
    [Fact]
    public void The_last_sound_of_a_reload_comes_with_the_last_movement()
    {
        const double tolerance = 0.1;
        var guns = Table.Read("Weapon").Where(row => row["RELOAD_SOUND_NAME"].Length > 0).ToArray();
        var wrong = new List<string>();
        var compared = 0;
        foreach (var gun in guns)
        {
            if (Assets.Load<SceneObject>($"Weapon/{gun["NAME"]}_1")?.Get<Animator>()?.Controller is not { } controller
                || LastMovement(controller) is not { } movement)
                continue;

            var sound = Assets.Load<Sound>("Sound/" + gun["RELOAD_SOUND_NAME"])!;
            var lastSound = sound.Recipe.Layers.Max(layer => layer.Start);
            compared++;
            if (Math.Abs(lastSound - movement) > tolerance)
                wrong.Add($"{sound.Name}: the last sound comes at {lastSound:F2} s, the movement ends at {movement:F2} s");
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong.Distinct()));
        Assert.InRange(compared, 10, guns.Length);
    }

    /// <summary>
    /// The time in seconds at which the last part of the gun stops moving during a reload. If no part moves, the left
    /// hand counts. Null if that doesn't move along the gun either.
    /// </summary>
    static double? LastMovement(AnimatorController controller)
    {
        const int steps = 500;
        const float noticeable = 1e-4f;
        var clip = controller.Layers[0].States.Find(s => s.Name == "Reload")!.Clips[0][0];
        foreach (var parts in (string[][])[["Magazine.shift", "Bolt.shift"], ["off"]])
        {
            var channels = parts.Select(p => controller.Channels.IndexOf(p)).Where(c => c >= 0).ToArray();
            var last = 0;
            var previous = new Vector3[controller.Channels.Count];
            for (var step = 0; step <= steps; step++)
            {
                var pose = new Vector3[previous.Length];
                clip.AddTo(pose, step / (float)steps, weight: 1);
                if (step > 0 && channels.Any(c => Vector3.Distance(pose[c], previous[c]) > noticeable))
                    last = step;

                previous = pose;
            }

            if (last > 0)
                return last * clip.Length / steps;
        }

        return null;
    }
}
