using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Runs the bots. They only act while players are in the match.
public sealed partial class Match
{
    static readonly TimeSpan Beat = TimeSpan.FromSeconds(0.1);

    /// <summary>How long bots don't shoot at a player who has just respawned, in seconds.</summary>
    const double Protection = 3;

    readonly List<Bot> bots = [];
    double lastBeat;

    public IReadOnlyList<Bot> Bots => bots;

    bool IsPlayedUnwatched => server.Server.Options.PlaysUnwatched;

    void Live()
    {
        if (isOver)
            return;

        server.Loop.After(Beat, Live);
        // A tick can take longer than planned. After a long pause, limit it so that nobody jumps ahead.
        var seconds = (float)Math.Min(server.Loop.Time - lastBeat, 0.2);
        lastBeat = server.Loop.Time;
        if (!IsRunning || Arena is not { } known || !(IsPlayedUnwatched || People.Any(f => f.IsReady)))
            return;

        foreach (var fighter in fighters)
        {
            if (fighter.Position is null)
                PlaceAt(fighter, fighter.Seat.Slot);

            if (fighter is { Player.IsBot: true, IsSpectator: false } && known.Ground is not null
                && !bots.Exists(s => s.Body == fighter))
                bots.Add(new Bot(this, fighter, known));
        }

        bots.RemoveAll(s => !fighters.Contains(s.Body));
        foreach (var bot in bots)
            bot.Act(seconds);

        Grenades.Pass(seconds);
        TellDeaths();
    }

    public bool IsProtected(Fighter fighter) =>
        server.Loop.Time < fighter.LifeStart + Protection || IsProtectedWhileLoading(fighter);

    public WeaponKind? MainWeapon(Fighter fighter) => server.Server.Store.OnlyRead(() =>
    {
        var account = fighter.Player.Account;
        return server.Server.Catalogue.Find(account.FindItem(account.Loadouts[fighter.Loadout].Slots[LoadoutRules.Primary]));
    });

    public void TellMove(Fighter fighter, Vector2 direction, float pitch) =>
        server.Tell(fighters, NG_GAME_PROTOCOL_MOVE_ACK, p =>
    {
        p.Write(fighter.Id);
        p.Write(fighter.Position!.Value);
        p.Write(fighter.Yaw);
        p.Write(direction.X);
        p.Write(direction.Y);
        p.Write(pitch);
    });

    public void Press(Fighter fighter, KeyEvent key) => server.Tell(fighters, NG_GAME_PROTOCOL_INPUT_ACK, p =>
    {
        p.Write(fighter.Id);
        p.Write((int)key);
        p.Write(true);
        p.Write(false);
    });

    public void Crouch(Fighter fighter, bool isCrouched) => Relay(NG_GAME_PROTOCOL_SIT_WALK_ACK, p =>
    {
        p.Write(fighter.Id);
        p.Write(fighter.IsCrouched = isCrouched);
        p.Write(false);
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
        var from = shooter.Position!.Value + new Vector3(0, shooter.IsCrouched ? 1 : 1.5f, 0);
        var to = target.Position!.Value + new Vector3(0, (isHead ? 1.65f : 1.2f) - (target.IsCrouched ? 0.5f : 0), 0);
        if (damage is null)
            to += new Vector3(Chance.NextSingle() - 0.5f, Chance.NextSingle() * 0.8f,
                Chance.NextSingle() - 0.5f) * 1.5f;

        var direction = Vector3.Normalize(to - from);
        var vehicle = Rules.VehicleOf(target);
        isHead &= vehicle is null;
        server.Tell(fighters, NG_GAME_PROTOCOL_FIRE_ACK, p =>
        {
            p.Write(shooter.Id);
            p.Write(weapon.Name);
            p.Write(1);
            p.Write(damage is null ? (ushort)0 : vehicle ?? target.Id);
            p.Write(damage is { } harm ? Hit(shooter, vehicle ?? target.Id, harm, weapon.Name, isHead) : NoHarm);
            p.Write(isHead);
            p.Write(direction);
            p.Write(to);
            p.Write(-direction);
            p.Write(vehicle is not null ? VehicleRules.Hull : isHead ? "Bip01 Head" : "Bip01 Spine2");
            p.Write(vehicle is null ? 0 : VehicleRules.Layer);
        });
    }
}
