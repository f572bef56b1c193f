using System.Numerics;

namespace Ironveil.Client;

// Collisions and damage of vehicles. The driver's client calculates the damage from the vehicle's speed.
public partial class SurvivorCar
{
    const string HeadBox = "Bip01 Head";

    /// <summary>
    /// Contacts within this time count as one collision, in seconds. A character has a dozen colliders, and a wall is
    /// touched at several points.
    /// </summary>
    const float ImpactPause = 0.5f;

    /// <summary>Objects with these words in their names do no damage. The current maps have none.</summary>
    static readonly string[] Harmless = ["hb_fence", "island (2)", "island (1)", "island_collider"];

    /// <summary>Players are pushed away from the ground below this object.</summary>
    public Transform LandChecker = null!;

    /// <summary>Shown below 70 percent of the hit points.</summary>
    public SceneObject OnSmoke = null!;

    /// <summary>Shown below 30 percent of the hit points.</summary>
    public SceneObject OnFire = null!;

    /// <summary>The explosion.</summary>
    public SceneObject OnDestory = null!;

    /// <summary>The game time from which the vehicle can hit a player again, by player id.</summary>
    readonly Dictionary<ushort, double> nextCrashWith = [];

    /// <summary>The reports about players who were run over, by player id.</summary>
    readonly Dictionary<ushort, RepeatedRequest> crashReports = [];

    /// <summary>The game time from which the vehicle can collide again.</summary>
    double nextImpact;

    /// <summary>
    /// The <see cref="DialSpeed"/> of the last frame, from the dashboard. In a collision, it is the speed before it.
    /// </summary>
    static float LastDialSpeed => Survivor_DriveUI.Current?.showSpeed ?? 0;

    /// <summary>Called when the vehicle runs over something. Damages a player and pushes them away.</summary>
    public void KickPlayer(Collider other)
    {
        const float minSpeed = 5, maxGroundDistance = 20;
        // Slow now or in the last frame. The first scale ends at 120, the second at the vehicle's maximum speed.
        var isSlow = getShowSpeed() <= minSpeed || LastDialSpeed <= minSpeed;
        if (!IsOwn || isSlow)
            return;

        if (Character.Of(other) is not { Status.IsAlive: true, isRideCar: false, Move: { } move } victim)
            return;

        if (Clock.Now < nextCrashWith.GetValueOrDefault(victim.Id))
            return;

        if (!Physics.Ray(LandChecker.Position, -Vector3.UnitY, out var ground, maxGroundDistance, ObjectLayer))
            return;

        nextCrashWith[victim.Id] = Clock.Now + ImpactPause;
        var damage = (int)(Tonnes * DamagePerTonne(DialSpeed));
        var target = PushAway(victim.Transform.Position, ground.Point);
        move.MovePushCar(target);
        Report(victim, damage, target);
        victim.NormalDamage(hp: victim.Status.Current.HP - damage, force: default, shooter: MyCharacter);
    }

    /// <summary>
    /// Reports that a player was run over. A second report could do the damage twice, so it isn't repeated. If there is
    /// no answer, the player gets back the hit points that only this client has subtracted.
    /// </summary>
    void Report(Character victim, int damage, Vector3 target)
    {
        var id = victim.Id;
        var hp = victim.Status.Current.HP;
        var report = crashReports[id] = new RepeatedRequest();
        report.Send(this, attempts: 1,
            () => InGameSend.Ingame_Survival_Crash_Car(MyInfo.pos, id, damage, target.X, target.Y, target.Z),
            giveUp: () =>
            {
                if (InGameReceive.Find(id) is { } player && player.Status.Current.HP == hp - damage)
                    player.CorrectHitPoints(hp);
            });
    }

    /// <summary>Called when the server has answered the report about a player.</summary>
    public void EndCrashReport(ushort victim) => crashReports.GetValueOrDefault(victim)?.End();

    float Tonnes => m_rigidbody.Mass / 1000;

    /// <summary>The position to which the vehicle pushes a player.</summary>
    /// <param name="ground">The point below the vehicle from which the player is pushed away.</param>
    Vector3 PushAway(Vector3 player, Vector3 ground)
    {
        // In metres for each tonne that the vehicle weighs. Players beside it are pushed further than those in front.
        const float fullSpeed = 120, pushAtFullSpeed = 3, pushAtRightAngle = 1.5f;
        var direction = player == ground ? Transform.Forward : Vector3.Normalize(player - ground);
        var pushBySpeed = DialSpeed / fullSpeed * pushAtFullSpeed;
        var pushByAngle = AngleTo(direction) / 90 * pushAtRightAngle;
        return player + direction * (Tonnes * (pushBySpeed + pushByAngle));
    }

    /// <summary>The damage for each tonne that the vehicle weighs.</summary>
    int DamagePerTonne(float speed)
    {
        var maxSpeed = MyInfo.maxSpeed;
        if (speed >= maxSpeed * 5 / 6f)
            return 100;

        if (speed >= maxSpeed * 2 / 3f)
            return 50;

        return speed >= maxSpeed / 3f ? 30 : 0;
    }

    /// <summary>
    /// Reports the damage of a collision to both vehicles and their drivers. Only the local player's vehicle does this,
    /// because only its speed is known here.
    /// </summary>
    protected override void WhenTouched(Contact contact)
    {
        var other = contact.Other.Owner;
        if (!IsOwn || Clock.Now < nextImpact)
            return;

        var isHarmless = other.Layer == Layers.NumberOf(LayerName.Ground) || Harmless.Any(other.Name.Contains);
        if (isHarmless || other.GetAbove<Character>() != null)
            return;

        var (carDamage, driverDamage) = LastDialSpeed switch
        {
            >= 100 => (400, 30),
            >= 80 => (250, 15),
            >= 55 => (100, 7),
            >= 40 => (30, 0),
            _ => (0, 0),
        };
        if (carDamage == 0)
            return;

        nextImpact = Clock.Now + ImpactPause;
        DamageCar(this);
        if ((other.Get<SurvivorCar>() ?? other.Get<CarCollider>()?.MyCar) is { } otherCar)
            DamageCar(otherCar);

        void DamageCar(SurvivorCar car)
        {
            ReportHit((ushort)car.MyInfo.pos, carDamage, name, car.Owner.Layer);
            if (driverDamage > 0 && car.MyCharacter.OrNull() is { } driver)
                ReportHit(driver.Id, driverDamage, HeadBox, layer: 0);
        }
    }

    /// <summary>Reports damage as if it were a shot, with the vehicle as the weapon.</summary>
    /// <param name="target">The id of a player, or of a vehicle (<see cref="SurvivorCarInfo.pos"/>).</param>
    void ReportHit(ushort target, int damage, string hitBox, int layer) =>
        InGameSend.Fire(num: 1, fireDir: [default], point: [default], normal: [default], hitboxName: [hitBox],
            attackedId: [target], damage: [damage], layer: [layer], shotWeapon: name);

    /// <summary>Shows smoke, and later fire, on a damaged vehicle.</summary>
    /// <param name="percent">The remaining hit points in percent.</param>
    public void Show_Damage(float percent)
    {
        const int smokeLimit = 70, fireLimit = 30;
        if (percent < smokeLimit)
            OnSmoke.SetActive(true);

        if (percent < fireLimit)
            OnFire.SetActive(true);
    }

    /// <summary>
    /// Called when the vehicle explodes while the local player drives it. They die, or get out if they are immune.
    /// </summary>
    public void BlowUpDriver(Character driver)
    {
        const int deadlyDamage = 100000;
        if (!driver.BuffManager.isBuffTime(SurvivorItemType.Immune))
        {
            ReportHit(driver.Id, deadlyDamage, HeadBox, layer: 0);
        }
        else if (Survivor_DriveUI.Current is { } panel && !panel.RideOffCar())
        {
            // The vehicle is too fast, or there is no space beside it.
            panel.RideOffAt(AboveRoof, this);
        }
    }

    /// <summary>Turns the vehicle into a wreck for the rest of the match.</summary>
    public void DeadCar()
    {
        MyInfo.isLive = false;
        OnDestory.SetActive(true);
        MainMesh.SetActive(false);
        FireMeh.SetActive(true);
        foreach (var collider in Collider)
            collider.Enabled = false;

        SetTriggers(isDriven: false);
        foreach (var axle in axleInfos)
        {
            axle.leftWheel.Owner.SetActive(false);
            axle.rightWheel.Owner.SetActive(false);
            axle.Left_Mesh?.SetActive(false);
            axle.Right_Mesh?.SetActive(false);
        }

        OpenRideButton(false);
    }
}
