/*
 * Runs the bots on a timer and shows their actions through the same answers that players' requests
 * get. RunTick plans its own next run, keeps one Bot for each bot fighter, lets them act, then
 * advances the grenades and sends the deaths. ChangeWeapon and Crouch update Life before sending,
 * because the messages are written from it, and then have the state repeated to the others. FireAt
 * only queues a death through Hit; SendDeaths at the end of the tick reports it.
 */
using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Runs the bots. They only act while players are in the match.
public sealed partial class Match
{
    static readonly TimeSpan TickInterval = TimeSpan.FromSeconds(0.1);

    readonly List<Bot> bots = [];
    double lastTick;

    public IReadOnlyList<Bot> Bots => bots;

    bool IsSimulatedWithoutPeople => server.Server.Options.SimulatesBotMatches;

    void RunTick()
    {
        if (isOver)
            return;

        // Planned before the checks below, so that ticks go on while the match isn't running or
        // nobody is ready. Only isOver ends the chain.
        server.Loop.After(TickInterval, RunTick);
        // A tick can take longer than planned. After a long pause, limit it so that nobody jumps ahead.
        var seconds = (float)Math.Min(server.Loop.Time - lastTick, 0.2);
        lastTick = server.Loop.Time;
        var isWatched = IsSimulatedWithoutPeople || People.Any(f => f.IsReady);
        if (!IsRunning || Arena is not { } map || !isWatched)
            return;

        // SendMovement and FireAt read Position without a null check, so newcomers are placed
        // before any bot acts.
        PlaceNewcomers();
        foreach (var fighter in fighters)
        {
            if (fighter is { Player.IsBot: true, IsSpectator: false } && map.Ground is not null
                && !bots.Exists(b => b.Fighter == fighter))
                bots.Add(new Bot(this, fighter, map));
        }

        // Comes before the loop, so that a bot whose fighter has left no longer acts. Act must not
        // change this list, or the enumeration throws.
        bots.RemoveAll(b => !fighters.Contains(b.Fighter));
        foreach (var bot in bots)
            bot.Act(seconds);

        Grenades.Advance(seconds);
        SendDeaths();
    }

    /// <summary>Whether bots don't shoot at a player, for example after a respawn.</summary>
    public bool IsProtected(Fighter fighter) =>
        server.Loop.Time < fighter.Life.Start + StatusSystem.RespawnProtection || IsProtectedWhileLoading(fighter);

    /// <summary>
    /// Goes from the chosen loadout to the item in its primary slot. A weapon taken from a dead
    /// player isn't considered.
    /// </summary>
    public WeaponKind? MainWeapon(Fighter fighter) => server.Server.Store.OnlyRead(() =>
    {
        var account = fighter.Player.Account;
        var slots = account.Loadouts[fighter.Loadout].Slots;
        return server.Server.Catalogue.Find(account.FindItem(slots[LoadoutRules.Primary]));
    });

    /// <summary>
    /// Set Position and Yaw first: each sending reads them from the fighter, while direction and
    /// pitch stay as passed.
    /// </summary>
    public void SendMovement(Fighter fighter, Vector2 direction, float pitch)
    {
        SendMovement(fighter, direction, pitch, fighters);
        RepeatMovement(fighter, others => SendMovement(fighter, direction, pitch, others));
    }

    /// <summary>
    /// After the id follow 12 + 4 + 4 + 4 + 4 = 28 bytes, the moveLength of a player's report in
    /// Handle.
    /// </summary>
    void SendMovement(Fighter fighter, Vector2 direction, float pitch, IEnumerable<Fighter> to) =>
        server.Send(to, NG_GAME_PROTOCOL_MOVE_ACK, p =>
    {
        p.Write(fighter.Id);
        p.Write(fighter.Position!.Value);
        p.Write(fighter.Yaw);
        p.Write(direction.X);
        p.Write(direction.Y);
        p.Write(pitch);
    });

    public void Press(Fighter fighter, KeyEvent key) => SendKey(fighter, key, fighters);

    void SendKey(Fighter fighter, KeyEvent key, IEnumerable<Fighter> to) =>
        server.Send(to, NG_GAME_PROTOCOL_INPUT_ACK, p =>
    {
        p.Write(fighter.Id);
        p.Write((int)key);
        p.Write(true); // isDown
        p.Write(false); // exceptMine
    });

    /// <summary>Shows that a bot changes to the weapon in a slot.</summary>
    public void ChangeWeapon(Fighter fighter, int slot)
    {
        fighter.Life.WeaponSlot = slot;
        SendWeapon(fighter, fighters);
        RepeatToOthers(fighter, Look.Weapon, others => SendWeapon(fighter, others));
    }

    /// <summary>Tells clients which weapon a player holds. They don't need to know that it was picked up.</summary>
    public void SendWeapon(Fighter fighter, IEnumerable<Fighter> to)
    {
        // A key only selects a slot, so a taken primary weapon has to be sent by name. Slot 2
        // becomes Weapon1 + 2, the reverse of the subtraction in Handle.
        if (fighter.Life is not { WeaponSlot: MatchSlot.Primary, TakenWeapon: { } weapon })
        {
            SendKey(fighter, KeyEvent.Weapon1 + fighter.Life.WeaponSlot, to);
            return;
        }

        const ushort nobody = 0;
        server.Send(to, NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
        {
            p.Write((byte)ALLAROUND_PACKET_ID.PickUp);
            p.Write(fighter.Id);
            p.Write(nobody);
            p.Write(weapon);
        });
    }

    public void Crouch(Fighter fighter, bool isCrouched)
    {
        fighter.Life.IsCrouched = isCrouched;
        SendPosture(fighter, fighters);
        RepeatToOthers(fighter, Look.Posture, others => SendPosture(fighter, others));
    }

    void SendPosture(Fighter fighter, IEnumerable<Fighter> to) => server.Send(to, NG_GAME_PROTOCOL_SIT_WALK_ACK, p =>
    {
        p.Write(fighter.Id);
        p.Write(fighter.Life.IsCrouched);
        p.Write(fighter.Life.IsWalking);
    });

    public void ShowThrow(Fighter fighter, PlayerAnimator.AnimationType step) =>
        Relay(NG_GAME_PROTOCOL_ANIMATION_ACK, p =>
    {
        p.Write(fighter.Id);
        p.WriteInts((int)step, (int)PlayerAnimator.ThirdType.Grenade);
    });

    /// <summary>Fires a shot of a bot.</summary>
    /// <param name="damage">Null for a miss.</param>
    public void FireAt(Fighter shooter, Fighter target, WeaponKind weapon, int? damage, bool isHead)
    {
        shooter.LastShot = Loop.Time;
        // All heights are in metres above the feet.
        var muzzle = shooter.Position!.Value + new Vector3(0, shooter.IsCrouched ? 1 : 1.5f, 0);
        // Crouching lowers both aims by 0.5: the head from 1.65 to 1.15, the body from 1.2 to 0.7.
        var height = (isHead ? 1.65f : 1.2f) - (target.IsCrouched ? 0.5f : 0);
        var impact = target.Position!.Value + new Vector3(0, height, 0);
        if (damage is null)
        {
            // A miss hits a random point around the target.
            var x = Random.NextSingle() - 0.5f;
            // With the factor 1.5, y rises by 0 to 1.2, while x and z shift by up to 0.75 either
            // way.
            var y = Random.NextSingle() * 0.8f;
            var z = Random.NextSingle() - 0.5f;
            impact += new Vector3(x, y, z) * 1.5f;
        }

        var direction = Vector3.Normalize(impact - muzzle);
        var vehicle = Rules.VehicleOf(target);
        // For a target in a vehicle, Hit gets the vehicle's id and passes it to Rules.HitObject if
        // no fighter has it. Head hits don't count then.
        var targetId = vehicle ?? target.Id;
        isHead &= vehicle is null;
        var bodyPart = isHead ? "Bip01 Head" : "Bip01 Spine2";
        // Has to precede the sending, because the message contains the remaining hit points.
        var hitPoints = damage is null ? HitRules.NoDamage : Hit(shooter, targetId, damage.Value, weapon.Name, isHead);
        server.Send(fighters, NG_GAME_PROTOCOL_FIRE_ACK, p =>
        {
            p.Write(shooter.Id);
            p.Write(weapon.Name);
            p.Write(1); // number of rays
            p.Write(damage is null ? (ushort)0 : targetId);
            p.Write(hitPoints);
            p.Write(isHead);
            p.Write(direction);
            p.Write(impact);
            // Stands where a player's shot has the surface normal, as if the surface faced the
            // shooter.
            p.Write(-direction);
            p.Write(vehicle is null ? bodyPart : VehicleRules.Hull);
            p.Write(vehicle is null ? 0 : VehicleRules.Layer);
        });
    }
}
