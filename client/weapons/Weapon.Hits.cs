using System.Numerics;

namespace Ironveil.Client;

// Hits. The shooter's client finds out what a shot hits, and the server tells everybody the result, including the
// shooter.
public partial class Weapon
{
    /// <summary>The maximum number of rays per shot.</summary>
    protected const int MaxRays = 10;

    /// <summary>The fraction of the damage for a near miss.</summary>
    const float NearMissFactor = 0.3f;

    /// <summary>
    /// How many radii the start of the search around a ray is moved forward, so that it doesn't find the shooter.
    /// <see cref="FollowRay"/> and <see cref="missHit"/> both do this.
    /// </summary>
    const float SearchStart = 1.1f;

    /// <summary>The mask of the layer Default, which contains the body parts of characters.</summary>
    const int CharacterMask = 1;

    // What the rays of a shot have hit, with one entry per ray in each array. They are reused for every shot, because
    // a shot is reported before the next one starts.
    static readonly Vector3[] directions = new Vector3[MaxRays];
    static readonly Vector3[] points = new Vector3[MaxRays];
    static readonly Vector3[] normals = new Vector3[MaxRays];
    static readonly string[] boxNames = new string[MaxRays];
    static readonly ushort[] targets = new ushort[MaxRays];
    static readonly int[] damages = new int[MaxRays];
    static readonly int[] layers = new int[MaxRays];

    /// <summary>A shot this close to a target still hits, in metres.</summary>
    float AimRadius => Owner?._PlayerCamera.OrNull()?.radious ?? 0;

    /// <summary>Finds out what the local player's shot hits, and reports it.</summary>
    protected void FireSend(float range, Ray[] rays)
    {
        if (_Data._Group != Group.Knife)
            StartCooldown();

        StopAppear();
        for (var i = 0; i < rays.Length; i++)
        {
            // The pellets of a shot share the volume of one bullet.
            FollowRay(rays[i], range, i)?.SetVolume(ImpactVolume / rays.Length);
        }

        InGameSend.Fire(rays.Length, directions, points, normals, boxNames, targets, damages, layers, OriginName);
    }

    /// <summary>Stores what a ray hits, and returns the mark that it leaves.</summary>
    Effect? FollowRay(Ray ray, float range, int i)
    {
        directions[i] = ray.Direction;
        points[i] = default;
        normals[i] = default;
        boxNames[i] = "";
        targets[i] = 0;
        damages[i] = HitRules.NoDamage;
        layers[i] = 0;
        var isHit = Physics.Ray(ray, out var hit, range, AttackLayer);
        if (isHit)
        {
            points[i] = hit.Point;
            normals[i] = hit.Normal;
            boxNames[i] = hit.Object.Name;
            layers[i] = hit.Layer;
        }

        var leavesMark = true;
        if (isHit && hit.Object.Get<HitBox>() is { Owner: Character target } box)
        {
            if (IsEnemy(target))
            {
                boxNames[i] = box.Name;
                targets[i] = target.Id;
                damages[i] = (int)(DamageOf(box, target) * BuffOfAttack());
            }
        }
        else
        {
            var start = ray.Origin + ray.Direction * (AimRadius * SearchStart);
            var distance = isHit ? hit.Distance : range;
            leavesMark = missHit(start, ray.Direction, distance, points, targets, boxNames, damages, i);
        }

        Transform? holder = null;
        var mayBeVehicle = isHit && hit.Layer == VehicleRules.Layer && Util.IsSurvivorMode();
        if (mayBeVehicle && hit.Object.Get<CarCollider>() is { MyCar.MyInfo.isLive: true } part)
        {
            damages[i] = _Data.Damage;
            boxNames[i] = part.ColliderType.ToString();
            targets[i] = (ushort)part.MyCar.MyInfo.pos;
            holder = hit.Object.Transform;
        }

        return isHit && IsOwn && leavesMark ? Decal(hit.Point, hit.Normal, hit.Layer, boxNames[i], holder) : null;
    }

    /// <summary>Searches around a ray that hit no character. Returns true if no enemy is close to it.</summary>
    public bool missHit(Vector3 rayOrigin, Vector3 rayDirection, float range, Vector3[] point, ushort[] attackedId,
        string[] boxName, int[] damage, int i)
    {
        const int knifeFactor = 3;
        var radius = AimRadius;
        var start = rayOrigin + rayDirection * (radius * SearchStart);
        if (_Data._Group == Group.Knife)
            radius *= knifeFactor;

        // Most shots don't pass close to anybody, so check that before the rest of the world.
        if (!Physics.Ball(start, radius, rayDirection, out var hit, range, AttackLayer & CharacterMask))
            return true;

        if (hit.Object.Get<HitBox>() is not { Owner: Character target } box || !IsEnemy(target))
            return true;

        var coverMask = AttackLayer & ~CharacterMask;
        if (Physics.Ball(start, radius, rayDirection, out _, hit.Distance, coverMask))
            return true;

        // The ball ignores a wall that it touches from the start, as when the player stands against it.
        var toTarget = hit.Point - rayOrigin;
        if (Physics.Ray(rayOrigin, toTarget, out _, toTarget.Length(), coverMask))
            return true;

        point[i] = hit.Point;
        boxName[i] = box.Name;
        attackedId[i] = target.Id;
        damage[i] = (int)(DamageOf(box, target) * NearMissFactor);
        return false;
    }

    /// <summary>Whether a shot can hurt the character.</summary>
    bool IsEnemy(Character target) =>
        !target.Status.Current.Invincibility
            && (Owner!.GetTeamFlag() == eTEAMFLAG.INDIVIDUAL || Owner.GetTeamFlag() != target.GetTeamFlag());

    /// <summary>Also counts the hit for the player's profile.</summary>
    int DamageOf(HitBox box, Character target)
    {
        var profile = Owner!.Status.Profile;
        profile.HitAll++;
        if (box.Part_ is HitBox.Part.Head or HitBox.Part.Body)
            profile.HitHeadBody++;

        if (target.Status.IsDeath)
            return 0;

        return box.CalculateDamage(_Data.Damage, _Data._Group);
    }

    float BuffOfAttack()
    {
        const float attackUpFactor = 1.5f;
        var mayHaveBuff = Util.IsSurvivorMode() && IsOwn;
        return mayHaveBuff && Owner!.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.AttackUp)
            ? attackUpFactor
            : 1;
    }

    /// <summary>Called for the server's answer to a shot, including the local player's.</summary>
    /// <param name="hp">
    /// The hit points of each target after the shot, or in practice mode the damage. <see cref="HitRules.NoDamage"/>
    /// for none.
    /// </param>
    public void FireReceiveTry(Vector3[] fireDir, Vector3[] point, Vector3[] normal, string[] hitBoxName,
        ushort[] attackedId, int[] hp, int[] layer, string shotWeapon)
    {
        var isPractice = Tutorial.IsTutorial() || Util.IsTraining();
        // Pellets that hit at the same time must not add up to a much louder hit.
        var hitVolume = 1 / MathF.Sqrt(Math.Max(1, hp.Count(h => h != HitRules.NoDamage)));
        for (var i = 0; i < hp.Length; i++)
        {
            if (hp[i] == HitRules.NoDamage)
                continue;

            if (!isPractice && attackedId[i] >= VehicleRules.FirstId)
            {
                HitVehicle(attackedId[i], hp[i], point[i], normal[i], layer[i], hitBoxName[i]);
                continue;
            }

            if (InGameReceive.Find(attackedId[i]) is not { } target)
                continue;

            if (!isPractice)
                target.NormalDamage(hp[i], fireDir[i], Owner);
            else if (target._HitBox.Find(b => b.Name == hitBoxName[i]) is { } box)
                box.Damage(hp[i], fireDir[i], Owner, shotWeapon);

            HitEffect(point[i], fireDir[i], target, hitVolume);
        }

        // Shooting ends stealth. For the local player, this happened when the shot was fired.
        if (!IsOwn && Util.IsSurvivorMode() && Owner is { BuffManager: { } buffs }
            && buffs.isBuffTime(SurvivorItem.SurvivorItemType.Stealth))
            buffs.Off_Stealth();

        FireReceive();
    }

    void HitVehicle(ushort id, int hp, Vector3 point, Vector3 normal, int layer, string part)
    {
        if (SurvivorCar.Find(id) is not { } vehicle)
            return;

        vehicle.MyInfo.ChangeHP(hp);
        // The local player's shot left its mark in FollowRay. For others, the mark is moved by one frame's movement of
        // the vehicle, because the point was measured earlier.
        if (!IsOwn)
            Decal(point + vehicle.GetVelocity() * Clock.Delta, normal, layer, part, vehicle.Transform);
    }
}
