using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Measures how long a <see cref="SimulatedPlayer"/> needs for a kill with each weapon. Every weapon should be worth
/// its price somewhere, and none should be the best everywhere.
/// </summary>
static class WeaponsBench
{
    /// <summary>The height of the platform on which player and target stand, far above the map.</summary>
    const float Height = 100;

    /// <summary>Per weapon and distance. Fewer kills would exceed the limits by chance now and then.</summary>
    const int Kills = 180;

    const float KnifeDistance = 1.2f;

    /// <summary>In metres.</summary>
    static readonly float[] Distances = [5, 12, 25, 40];

    public static void Run()
    {
        var host = PracticeRoom.Begin(dummies: 1);
        var floor = SceneObject.Create("Platform");
        floor.Layer = Layers.NumberOf("Stone");
        floor.Transform.Position = new Vector3(0, Height - 1, 0);
        floor.Add<BoxCollider>().Size = new Vector3(120, 2, 120);

        // The first weapon of each slot is the one that every player has from the start.
        var weapons = Table.Read("Weapon").Where(row => row["SLOT"] != "3").DistinctBy(row => row["BASE"]);
        foreach (var slot in weapons.GroupBy(row => row["SLOT"]))
        {
            float[] distances = slot.Key == "2" ? [KnifeDistance] : Distances;
            var times = slot.ToDictionary(row => row["NAME"],
                row => Array.ConvertAll(distances, distance => SecondsPerKill(host, row["NAME"], distance)));
            foreach (var (name, seconds) in times)
                Compare(name, seconds, times, distances);
        }

        Host.Reset();
    }

    static void Compare(string name, double[] seconds, Dictionary<string, double[]> all, float[] distances)
    {
        foreach (var (time, distance) in seconds.Zip(distances))
            Print($"weapons.{name}.{distance:0}m", time, "s");

        // These ratios vary by up to a tenth from run to run, so the limits leave room for that.
        const double maxToFirst = 1.2;
        const double minToBest = 1;
        var first = all.Values.First();
        Print($"weapons.{name}/first", seconds.Zip(first, (own, other) => own / other).Min(), "x", maxToFirst);
        var others = all.Where(w => w.Key != name).Select(w => w.Value);
        if (distances.Length > 1)
        {
            PrintMinimum($"weapons.{name}/best",
                seconds.Select((own, i) => own / others.Min(other => other[i])).Max(), "x", minToBest);
        }
    }

    static double SecondsPerKill(HeadlessHost host, string weapon, float distance)
    {
        const int targetLife = 10000, life = Fighter.FullHealth;
        // A try that takes longer than this counts as this many seconds.
        const double maxSeconds = 10;
        const double scopeSeconds = 0.5;
        var own = Character.MyPlayer!;
        var target = InGameReceive.Find(Training.FirstId)!;
        own.Inven!.Set(weapon, MatchSlot.Primary, enchant_grade: 0);
        own.Inven.SetWeapon(MatchSlot.Primary);
        host.Run(2);
        var data = own.Inven.CurrentWeapon!._Data;
        // The simulated player doesn't use scopes. In one, aiming is as much steadier as it magnifies.
        var skill = SkillLevel.Good;
        if (data.Zoom > 0)
            skill = skill with { AimError = skill.AimError / data.Zoom };

        var total = 0.0;
        for (var i = 0; i < Kills; i++)
        {
            own.SetPosition(new Vector3(0, Height, 0), default);
            own._PlayerCamera!.RotateValue(0, 0);
            target.Transform.Position = new Vector3(0, Height, distance);
            target.Status.Current.HP = targetLife;
            own.Inven.CurrentWeapon!.InitBullet();
            var player = new SimulatedPlayer(Press, skill);
            var start = Clock.Now;
            while (target.Status.Current.HP > targetLife - life && Clock.Now - start < maxSeconds)
            {
                player.Act();
                host.Step();
            }

            total += Clock.Now - start + (data.Zoom > 0 ? scopeSeconds : 0);
            player.ReleaseKeys();
            host.Run(1.5);
        }

        return total / Kills;

        // With a knife, the player must stay close.
        void Press(KeyEvent key, bool isDown) => InputManager.Get[(int)key] =
            isDown && (distance > KnifeDistance || key == KeyEvent.Fire);
    }
}
