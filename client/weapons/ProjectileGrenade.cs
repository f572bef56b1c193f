using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A grenade in the air. Every client simulates its own copy, and the thrower's client reports who was hit.
/// </summary>
public partial class ProjectileGrenade : Pooling
{
    const float RollingDrag = 10;

    /// <summary>The effect of the explosion.</summary>
    public string EffectName = "";
    public Grenade.Type _Type;

    /// <summary>Arrives with the throw, but the damage depends on the distance.</summary>
    [NotStored, Unused] public int Damage;

    /// <summary>
    /// The player who threw it. It hides the Owner of all components, the scene object, which is Transform.Owner here.
    /// </summary>
    [NotStored] public new Character? Owner;

    Body m_rig = null!;
    Routine? m_fireRoutine;

    /// <summary>The velocity before the last physics step.</summary>
    Vector3 lastVelocity;

    /// <summary>Whether it fell into water. Then it doesn't explode, but <see cref="Gas"/> still hurts.</summary>
    bool m_block;

    /// <summary>Whether it has exploded, or has touched something that makes it explode.</summary>
    bool hasExploded;

    bool IsOwn => Owner.OrNull() is { IsMine: true };

    bool IsEvent(string kind) => name == kind && Util.IsEventMode();

    /// <summary>Called when the server reports that somebody has thrown a grenade.</summary>
    public static void Create(Vector3 pos, Vector3 velocity, string _name, int damage, Character owner)
    {
        if (!float.IsFinite((pos + velocity).LengthSquared()))
            return;

        // The name comes from another player, and the folder doesn't only contain grenades.
        if (PoolingManager.Pooling.LoadResource(_name) is not ProjectileGrenade
            || PoolingManager.Pooling.Create(_name, search: true) is not ProjectileGrenade grenade)
            return;

        grenade.Transform.Position = pos;
        grenade.Damage = damage;
        grenade.Owner = owner;
        grenade.m_block = false;
        grenade.Fire(velocity);
        if (owner.m_controller != null)
            Physics.Ignore(grenade.Get<Collider>()!, owner.m_controller);

        PoolingManager.SetShader(grenade);
        if (TurnOff_UI.SoundOn && owner.Inven?.CurrentWeapon.OrNull() is Grenade held)
            Effect.Create("Sound3D", held._Data.SoundAttack, grenade.Transform);
    }

    /// <summary>Prepares a template: all kinds have the same size and fly in the same way.</summary>
    void Reset()
    {
        Transform.LocalScale = new Vector3(0.2f);
        Add<BallCollider>().Radius = 0.18f;
        var body = Add<Body>();
        body.Mass = 0.4f;
        body.Bounce = 0.35f;
        body.SpinDrag = RollingDrag;
        body.IsFast = true;
    }

    protected override void WhenTemplateRead() => Reset();

    public override void OnAwake() => m_rig = Get<Body>()!;

    public override void OnRemove()
    {
        foreach (var effect in Transform.Owner.GetAllBelow<Effect>())
            effect.Owner.SetActive(false);
    }

    public void Fire(Vector3 velocity)
    {
        static float RandomSpin() => Random.Shared.NextSingle() * 360 - 180;

        m_rig.Velocity = velocity;
        m_rig.Spin = new Vector3(RandomSpin(), RandomSpin(), RandomSpin());
        m_rig.Drag = m_rig.SpinDrag = 0;
        hasExploded = false;
        StartFuse(StatusSystem.GrenadeDelay);
    }

    void StartFuse(float seconds)
    {
        m_fireRoutine?.Stop();
        m_fireRoutine = StartRoutine(ExplodeAfter(seconds));
    }

    protected override void EveryStep() => lastVelocity = m_rig.Velocity;

    protected override void WhenTouched(Contact contact)
    {
        const float flatNormal = 0.999f, minImpact = 1;
        // The simulation slows down a fast body just before it hits, which would leave nothing for the bounce.
        var impact = -Vector3.Dot(lastVelocity, contact.Normal);
        if (impact > minImpact)
        {
            var currentSpeed = Vector3.Dot(m_rig.Velocity, contact.Normal);
            m_rig.Velocity += contact.Normal * (impact * m_rig.Bounce - currentSpeed);
        }

        if (contact.Normal.Y > flatNormal)
        {
            m_rig.Velocity *= new Vector3(GrenadeRules.LandingSpeed, 1, GrenadeRules.LandingSpeed);
            m_rig.SpinDrag = RollingDrag;
        }

        if (!hasExploded && (IsEvent(GrenadeRules.Monkey) || IsEvent(GrenadeRules.Sheep)))
        {
            hasExploded = true;
            StartFuse(seconds: 0);
        }
    }

    protected override void WhenTriggerEntered(Collider other) =>
        m_block |= other.Owner.Layer == Layers.NumberOf(PersonModel.LayerName.Sea);

    IEnumerator ExplodeAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        hasExploded = true;
        if (IsOwn && !m_block)
            Report();

        // The grenade disappears one frame after the explosion, or when its gas is gone.
        yield return null;
        if (IsOwn && IsEvent(GrenadeRules.Sheep))
            yield return StartRoutine(Gas());

        Remove();
    }

    /// <summary>Tells the server what the explosion has hit.</summary>
    void Report()
    {
        var position = Transform.Position;
        if (_Type is Grenade.Type.Flash or Grenade.Type.Smoke)
            InGameSend.Bomb(position, damage: [], EffectName, arr: [], _Type, CarId: null);

        if (_Type != Grenade.Type.Bomb)
            return;

        var radius = IsEvent(GrenadeRules.Monkey) ? GrenadeRules.MonkeyRadius : GrenadeRules.Radius;
        var characters = new List<InGameObject>();
        var damages = new List<int>();
        foreach (var character in PoolingManager.Character.GetList())
        {
            var depth = radius - Vector3.Distance(character.Transform.Position + Vector3.UnitY, position);
            if (depth <= 0 || character.isObserver)
                continue;

            // Another character in the way doesn't protect this one, unless that character can't be hurt.
            var first = FirstBetween(position, character.Head.Position, 2 * radius);
            if (first?.Get<HitBox>()?.Owner is not Character hit || !CanHurt(hit))
                continue;

            characters.Add(character);
            damages.Add((int)(depth * GrenadeRules.DamagePerMetre));
        }

        var vehicles = Util.IsSurvivorMode() ? HitVehicles(position, radius, damages) : null;
        InGameSend.Bomb(position, [.. damages], EffectName, [.. characters], _Type, vehicles);
    }

    static Collider? FirstBetween(Vector3 from, Vector3 to, float length) =>
        Physics.Ray(from, to - from, out var hit, length, PersonModel.AllLayer) ? hit.Collider : null;

    /// <summary>
    /// Players who are dead or have just respawned can't be hurt. The thrower's team mates are also safe in the event
    /// mode, or if they have an item that protects them. The thrower doesn't count as a team mate.
    /// </summary>
    bool CanHurt(Character target)
    {
        var status = target.Status.Current;
        if (status.Invincibility)
            return false;

        var team = Owner!.GetTeamFlag();
        var isTeamMate = !target.IsMine && team != eTEAMFLAG.INDIVIDUAL && team == target.GetTeamFlag();
        var areTeamMatesSafe = status.IsTeamKillPrevention || Util.IsEventMode();
        return !isTeamMate || !areTeamMatesSafe;
    }

    /// <summary>
    /// Finds the vehicles in the explosion. Returns their ids, and adds the damage of each to the list.
    /// </summary>
    static ushort[] HitVehicles(Vector3 position, float radius, List<int> damages)
    {
        var ids = new List<ushort>();
        foreach (var vehicle in PoolingManager.SurvivorCar.GetList())
        {
            var depth = radius - Vector3.Distance(vehicle.Transform.Position, position);
            if (depth <= 0)
                continue;

            var first = FirstBetween(position, vehicle.Transform.Position, 2 * radius);
            if (first?.Get<CarCollider>() is not { } part)
                continue;

            // If another vehicle is in the way, that one takes the damage.
            ids.Add((ushort)part.MyCar.MyInfo.pos);
            damages.Add((int)(depth * GrenadeRules.DamagePerMetre));
        }

        return [.. ids];
    }

    /// <summary>Hurts everybody in the gas, including team mates and the thrower.</summary>
    IEnumerator Gas()
    {
        var characters = PoolingManager.Character.GetList().ToArray();
        var centre = Transform.Position + Vector3.UnitY;
        for (var i = 0; i < GrenadeRules.GasTicks; i++)
        {
            yield return Wait.Seconds(GrenadeRules.GasInterval);
            foreach (var character in characters)
            {
                var isInGas = Vector3.Distance(character.Transform.Position, centre) < GrenadeRules.Radius;
                if (isInGas && character is { IsActive: true, isObserver: false })
                    InGameSend.Damage(character.Id, GrenadeRules.GasDamage, GrenadeRules.Sheep);
            }
        }
    }
}
