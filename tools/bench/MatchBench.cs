using System.Diagnostics;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Measures how long the client takes for the frames of a busy match.</summary>
static class MatchBench
{
    public static void Run() => Run("match", eSceneType.ffa_RepairCenter, frameLimit: 1);

    /// <summary>
    /// Measures one minute of a match without a window. Sixteen characters run, fire and throw grenades with auto fire
    /// on, and the map's cars drive. The minute is repeated, and only the fastest run of each frame counts, because
    /// other programs disturb the others.
    /// </summary>
    /// <param name="frameLimit">The highest good median, in milliseconds.</param>
    public static void Run(string name, eSceneType scene, double frameLimit)
    {
        const int framesPerMove = 6, framesPerShot = 7, framesPerThrow = 45, frames = 3600, rounds = 5;
        var host = PracticeRoom.Begin(dummies: 15, scene);
        PopulatedMap.PlacePickUps(MapFile.OfScene(scene.ToString())!);
        var cars = PopulatedMap.PlaceCars(MapFile.OfScene(scene.ToString())!);
        var player = Character.MyPlayer!;
        var others = PoolingManager.Character.GetList().Where(c => !c.IsMine).ToArray();
        var startPositions = Array.ConvertAll(others, c => c.Transform.Position);
        // Every second shooter hits the player, but without damage, so the player survives.
        var shots = Array.ConvertAll(others, shooter => ShotMessage.Of(shooter, player, damage: shooter.Id % 2 - 1));
        string[] grenades = ["M67_Grenade", "M18_Smoke", "Flashbang"];
        player._AutoFire.Set(true);
        Character.isAimAssist = true;

        void Frame(int frame)
        {
            for (var i = 0; i < others.Length; i++)
            {
                if ((frame + i) % framesPerMove == 0)
                {
                    var angle = frame / 60f + i;
                    var (sin, cos) = MathF.SinCos(angle);
                    var position = startPositions[i] + new Vector3(sin, 0, cos) * 3;
                    var euler = new Vector3(0, Angles.Degrees(angle) + 90, 0);
                    others[i].Move!.OtherTick(position, euler, Vector3.UnitZ);
                }

                if ((frame + i) % framesPerShot == 0)
                    ShotMessage.Receive(shots[i]);
            }

            if (frame % framesPerThrow == 0)
            {
                // The local player throws high and far, to survive.
                var turn = frame / framesPerThrow;
                var thrower = turn % 4 == 0 ? player : others[turn % others.Length];
                var velocity = new Vector3(4, thrower == player ? 22 : 5, 14);
                ProjectileGrenade.Create(thrower.Transform.Position + Vector3.UnitY * 2, velocity,
                    grenades[turn % grenades.Length], damage: 0, thrower);
            }

            // Back and forth in curves, so that no car gets stuck at a wall.
            for (var i = 0; i < cars.Length; i++)
            {
                var direction = frame / 180 % 2 == 0 ? -1 : 1;
                var steering = (frame / 100 + i) % 3 - 1;
                cars[i].CarMove(cars[i].maxMotorTorque * direction, cars[i].maxSteeringAngle * steering);
            }

            // The player runs back and forth, turns and fires all the time. The fire key is pressed in the first frame
            // and stays held. The magazine is filled in every frame.
            InputManager.Get[(int)KeyEvent.Forward] = frame / 120 % 2 == 0;
            InputManager.Get[(int)KeyEvent.Back] = frame / 120 % 2 == 1;
            InputManager.GetDown[(int)KeyEvent.Fire] = !InputManager.Get[(int)KeyEvent.Fire];
            InputManager.Get[(int)KeyEvent.Fire] = true;
            player._PlayerCamera!.RotateValue(0, frame / 2 % 360);
            player.Inven!.CurrentWeapon.OrNull()?.InitBullet();
            host.Step();
        }

        // Not measured: bullet holes last half a minute, and until then the pools grow.
        for (var i = 0; i < frames; i++)
            Frame(i);

        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var times = new double[frames];
        Array.Fill(times, double.MaxValue);
        var pauses = double.MaxValue;
        for (var round = 0; round < rounds; round++)
        {
            var pausesBefore = GC.GetTotalPauseDuration();
            for (var i = 0; i < frames; i++)
            {
                var start = Stopwatch.GetTimestamp();
                Frame(i);
                times[i] = Math.Min(times[i], Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }

            pauses = Math.Min(pauses, (GC.GetTotalPauseDuration() - pausesBefore).TotalMilliseconds);
        }

        var garbage = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(times);
        Print(name + ".frame", times[frames / 2], "ms", frameLimit);
        Print(name + ".frame.p99/median", times[frames * 99 / 100] / times[frames / 2], "x", limit: 3);
        Print(name + ".garbage", garbage / 1024.0 / frames / rounds, "KB/frame", limit: 8);
        Print(name + ".pauses/frames", pauses / times.Sum() * 100, "% for garbage collection", limit: 1);
        Host.Reset();
    }
}
