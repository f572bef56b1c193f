/*
 * Stages sounds in a practice room and checks how their loudness compares, how many are cut short
 * in a crowded fight, and how even the radio announcements are. Run sets up the room and one
 * recorder, which the first two measurements advance frame by frame. They share its list of
 * playbacks, so each notes the length first and reads just what was added afterwards. MeasureMix
 * must come before MeasureFight, because it puts the player on the platform.
 */
using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// Measures how loud the sounds of a match are to the player. What decides fights must not be covered by the rest.
/// </summary>
static class SoundsBench
{
    /// <summary>The height of the platform on which everybody stands, far above the map.</summary>
    const float Height = 100;

    /// <summary>The distance of other players in metres.</summary>
    const float Near = 10, Far = 20;

    const string RifleShot = "kestrel_fire", HitSound = "hit", Step = "KX_S_F_J";

    public static void Run()
    {
        var host = PracticeRoom.Begin(dummies: 8);
        var floor = SceneObject.Create("Platform");
        floor.Layer = Layers.NumberOf("Stone");
        // The box is 2 m high with its centre at 99, so its top is at 100, where the characters
        // are placed.
        floor.Transform.Position = new Vector3(0, Height - 1, 0);
        floor.Add<BoxCollider>().Size = new Vector3(200, 2, 200);
        using var recorder = new SoundRecorder(host);
        MeasureMix(recorder);
        MeasureFight(recorder);
        MeasureVoices();
        Host.Reset();
    }

    static void MeasureMix(SoundRecorder recorder)
    {
        var own = Character.MyPlayer!;
        var enemy = Dummy(0);
        var other = Dummy(1);
        own.SetPosition(new Vector3(0, Height, 0), default);
        own._PlayerCamera!.RotateValue(0, 0);
        enemy.SetPosition(new Vector3(0, Height, Near));
        other.SetPosition(new Vector3(0, Height, Far));
        recorder.Run(1);

        own.Inven!.CurrentWeapon!.InitBullet();
        var ownShot = Measure("ownShot", RifleShot, () => ((Gun)own.Inven.CurrentWeapon).Muzzle());
        var shot = Measure("shotAt10m", RifleShot, () => Miss(enemy));
        var ownHit = Measure("hittingAt20m", HitSound, () => Hit(own, other));
        Measure("beingHit", HitSound, () => Hit(enemy, own));
        var othersHit = Measure("othersFightAt20m", HitSound, () => Hit(enemy, other));

        InputManager.Get[(int)KeyEvent.Forward] = true;
        var ownStep = Measure("ownStep", Step, () => { });
        InputManager.Get[(int)KeyEvent.Forward] = false;
        // Steps are found by name, whoever makes them, so the player must have come to rest before
        // the enemy's steps are measured.
        recorder.Run(1);
        // The player has walked on from the starting point, so the circle is centred where it
        // stands now, which keeps the enemy 10 m away.
        var step = Measure("stepAt10m", Step, () => { }, eachFrame: () => RunAround(enemy, own.Transform.Position, 0));
        // Loudness is logarithmic, so subtracting two values gives dB. A shot at -20 and a step at
        // -26 give 6, which meets the minimum of 4.
        Bench.PrintMinimum("sounds.shotAt10m-stepAt10m", shot - step, "dB", 4);
        Bench.PrintMinimum("sounds.stepAt10m-ownStep", step - ownStep, "dB", 3);
        Bench.PrintMinimum("sounds.hitting-othersFight", ownHit - othersHit, "dB", 20);
        Bench.Print("sounds.ownShot-hitting", ownShot - ownHit, "dB", limit: 8);

        // Returns the median over five tries of 60 frames, so that one odd playback doesn't shift
        // the result. Without a matching playback it returns NaN, and so do the differences taken
        // from it.
        double Measure(string name, string sound, Action start, Action? eachFrame = null)
        {
            const int tries = 5;
            var loudness = new List<double>();
            for (var i = 0; i < tries; i++)
            {
                // The routine stops at its yield before it acts, so the count on the next line is
                // taken before the sound starts.
                own.StartRoutine(InFrame(start));
                var first = recorder.Playbacks.Count;
                for (var frame = 0; frame < 60; frame++)
                {
                    eachFrame?.Invoke();
                    recorder.Step();
                }

                loudness.AddRange(recorder.Playbacks[first..].Where(p => p.Name.StartsWith(sound))
                    .Select(p => p.MeasureLoudness()));
            }

            var median = loudness.Count > 0 ? Bench.Median(loudness) : double.NaN;
            Bench.Print("sounds." + name, median, "LUFS");
            return median;
        }
    }

    /// <summary>What starts between two frames would lose the first moment of its sound.</summary>
    static IEnumerator InFrame(Action start)
    {
        yield return null;
        start();
    }

    /// <summary>Eight players run around the player, and three of them and the player fire all the time.</summary>
    static void MeasureFight(SoundRecorder recorder)
    {
        const int seconds = 20, framesPerShot = 7;
        var own = Character.MyPlayer!;
        var first = recorder.Playbacks.Count;
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            for (var i = 0; i < 8; i++)
                RunAround(Dummy(i), new Vector3(0, Height, 0), i);

            for (var i = 0; i < 3; i++)
            {
                // The offset spreads the shots: player 0 fires in frames 0 and 7, player 1 in 5
                // and 12, player 2 in 3 and 10.
                if ((frame + i * 2) % framesPerShot == 0)
                    Miss(Dummy(i));
            }

            if (frame % framesPerShot == 0)
                ((Gun)own.Inven!.CurrentWeapon!).Muzzle();

            recorder.Step();
        }

        var playbacks = recorder.Playbacks[first..];
        PrintDropped("shots", RifleShot);
        PrintDropped("steps", Step);

        void PrintDropped(string name, string sound)
        {
            // The first part of a sound, by which it is recognised.
            const double needed = 0.15;
            // A sound that began less than 0.15 s before the end had no time to reach that length,
            // so it would wrongly count as dropped.
            var heard = playbacks.FindAll(p => p.Name == sound && p.Time < Clock.Now - needed);
            Bench.Print($"sounds.dropped.{name}", 100.0 * heard.Count(p => p.Duration < needed) / heard.Count, "%",
                limit: 2);
        }
    }

    /// <summary>All announcements should be equally loud.</summary>
    static void MeasureVoices()
    {
        var voices = Assets.LoadAll<Sound>("Sound")
            .Where(sound => sound.Recipe.Layers.Exists(layer => layer.Text == "part_radio"))
            .ToArray();
        // Rendering has to come first, because the loudness is taken from the samples.
        Array.ForEach(voices, sound => sound.Render());
        var loudness = Array.ConvertAll(voices, sound => Loudness.Of(sound.Samples!));
        Bench.Print("sounds.voices.loudest-quietest", loudness.Max() - loudness.Min(), "dB", limit: 3);
    }

    /// <summary>
    /// The index must be below the number of dummies that Run asked for, as the result is assumed
    /// not to be null.
    /// </summary>
    static Character Dummy(int index) => InGameReceive.Find((ushort)(Training.FirstId + index))!;

    /// <summary>Moves a player at running speed in a circle of 10 m.</summary>
    static void RunAround(Character player, Vector3 centre, int index)
    {
        const float speed = 4;
        // Speed divided by radius gives 0.4 radians per second. The index sets the players one
        // radian apart, so they don't overlap.
        var angle = (float)Clock.Now * speed / Near + index;
        var (sin, cos) = MathF.SinCos(angle);
        // The position follows from the clock alone, so this has to be called in every frame. At
        // angle 0 the player is at +Z and moves towards +X, hence the extra 90 degrees.
        player.Move!.OtherTick(centre + new Vector3(sin, 0, cos) * Near,
            new Vector3(0, Angles.Degrees(angle) + 90, 0), Vector3.UnitZ);
    }

    /// <summary>
    /// Zero damage lets the same target be hit in every try without losing health.
    /// </summary>
    static void Hit(Character shooter, Character target) =>
        ShotMessage.Receive(ShotMessage.Of(shooter, target, damage: 0));

    static void Miss(Character shooter) =>
        ShotMessage.Receive(ShotMessage.Of(shooter, shooter, HitRules.NoDamage));
}
