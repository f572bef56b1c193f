using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The vehicles of a survival match. The clients simulate them: each driver's client the driven vehicle, and one client
/// all empty ones. The server decides who drives, and keeps the hit points and the fuel.
/// </summary>
public sealed class Cars
{
    const int Count = 8;

    /// <summary>
    /// The radius in metres around a vehicle that is kept free of pick-ups and of players who spawn or teleport.
    /// </summary>
    const float FreeRadius = 5;

    /// <summary>The maximum distance in metres from a vehicle to a player who enters it.</summary>
    const float MaxBoardingDistance = 7;

    /// <summary>
    /// How far a vehicle can be from its last reported position, in metres. A player who is run over is at most this
    /// far away from it, and so is its driver.
    /// </summary>
    const float MaxReportDistance = 15;

    /// <summary>How far a player is pushed at most, in metres.</summary>
    const float MaxPush = 12;

    /// <summary>How far to the left of the centre a driver gets out, in metres.</summary>
    const float ExitDistance = 2;

    /// <summary>The height below which a vehicle has fallen out of the world, in metres.</summary>
    const float MinHeight = -60;

    /// <summary>The distance from the centre of a vehicle to its floor, in metres.</summary>
    const float FloorDepth = 1;

    readonly Match match;
    readonly Arena arena;
    readonly List<Car> cars;

    /// <summary>
    /// The player who simulates the empty vehicles from the start. The clients never begin with a player who is named
    /// like a load-test bot, but let one take over later.
    /// </summary>
    readonly Fighter? firstSimulator;

    public Cars(Match match, Arena arena)
    {
        this.match = match;
        this.arena = arena;
        var kinds = Table.Read("Server/Cars");
        // Random spawn points, but first those where the vehicle isn't in the way of a pick-up or a player.
        var points = Enumerable.Range(0, arena.Cars.Count)
            .OrderBy(IsInTheWay)
            .ThenBy(_ => match.Random.Next())
            .Take(Count);
        cars = [.. points.Select((point, i) => new Car(point, kinds[i % kinds.Count], arena.Cars[point]))];
        firstSimulator = match.Fighters
            .Where(f => !f.Player.Account.Nick.Contains(VehicleRules.DummyName))
            .MinBy(f => f.Id);

        bool IsInTheWay(int point) => arena.Items
            .Concat(arena.Survivors)
            .Any(p => Vector3.Distance(p.Position, arena.Cars[point].Position) < FreeRadius);
    }

    public IReadOnlyList<Car> All => cars;

    /// <summary>
    /// The client that simulates empty vehicles, by the same rule as in the clients. The ids from <see
    /// cref="LobbyServer.AddPlayer"/> make sure that this is a player and not a bot, if possible.
    /// </summary>
    public Fighter? Simulator =>
        match.Fighters.Contains(firstSimulator) ? firstSimulator : match.Fighters.MinBy(f => f.Id);

    public Car? DrivenBy(Fighter fighter) => cars.Find(c => c.Driver == fighter);

    /// <summary>uint16 count, followed by the records.</summary>
    public void Write(Packet packet)
    {
        packet.Write((ushort)cars.Count);
        cars.ForEach(car => car.WriteInitialState(packet));
    }

    /// <summary>
    /// Tells a player about the vehicles that aren't as they were at the start. A late joiner's client creates them when
    /// a message on the other connection arrives, which a datagram would overtake. So this is sent a little later, and
    /// then once more.
    /// </summary>
    public void SendState(Fighter player)
    {
        foreach (var seconds in (ReadOnlySpan<int>)[1, 5])
            match.Loop.After(TimeSpan.FromSeconds(seconds), Send);

        void Send()
        {
            if (!match.IsRunning || !match.Fighters.Contains(player))
                return;

            foreach (var car in cars.Where(c => c.LastDriver is not null || !c.IsIntact))
            {
                // Nobody reports a vehicle that doesn't move.
                SendPosition([player], car, speed: 0);
                // Without this, a driver whose exit the player has missed would stay invisible.
                if (car.Driver is null)
                    match.Server.Send([player], NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE,
                        p => car.WriteState(p, car.LastDriver));
                else if (car.IsIntact)
                    match.Server.Send([player], NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, car.WriteState);

                if (!car.IsIntact)
                    match.Server.Send([player], NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE, car.WriteState);
            }
        }
    }

    void SendPosition(IEnumerable<Fighter> to, Car car, float speed) =>
        match.Server.Send(to, NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE, p =>
    {
        car.WriteState(p);
        p.Write(speed);
    });

    /// <summary>Handles an unread datagram that may be about a vehicle.</summary>
    public void Handle(Fighter sender, Packet packet)
    {
        // All these messages contain the id of a vehicle, which ReadCar reads.
        switch ((IngameProtocol)packet.CommandID)
        {
            case NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ when Match.TryReadSender(sender, packet)
                && ReadCar(packet) is { } car:
                Board(sender, car);
                break;
            case NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ when Match.TryReadSender(sender, packet)
                && ReadCar(packet) is { } car:
                GetOut(sender, car);
                break;
            case NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ when ReadCar(packet) is { } car
                && sender == (car.Driver ?? Simulator):
                Move(car, packet);
                break;
            case NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ when ReadCar(packet) is { IsIntact: true } car
                && sender == car.Driver:
                match.HandleOnce(sender, packet, () => RunOver(car, sender, packet));
                break;
        }
    }

    Car? ReadCar(Packet packet)
    {
        packet.Read(out int id);
        return cars.Find(c => c.Id == id);
    }

    /// <summary>int32 0 for yes, int32 vehicle.</summary>
    bool SendAnswer(Fighter player, IngameProtocol message, Car car, bool isGranted)
    {
        match.Server.Send([player], message, p => p.WriteInts(isGranted ? 0 : 1, car.Id));
        return isGranted;
    }

    /// <summary>
    /// A driver who asks again has missed the notice, or the client ignored it. The request is granted then.
    /// </summary>
    void Board(Fighter rider, Car car)
    {
        var isNear = rider is { IsAlive: true, Position: { } position }
            && Vector3.Distance(position, car.Position) <= MaxBoardingDistance;
        var isFree = car.Driver is null || car.Driver == rider;
        if (!SendAnswer(rider, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_ACK, car, isNear && isFree && car.IsIntact))
            return;

        if (DrivenBy(rider) is { } otherCar && otherCar != car)
            Eject(otherCar);

        car.Driver = rider;
        car.BoardingTime = match.Loop.Time;
        rider.Position = car.Position;
        RelayRepeatedly(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, car, car.WriteState);
    }

    /// <summary>Tells everybody about a vehicle, until something else happens to it.</summary>
    void RelayRepeatedly(IngameProtocol notice, Car car, Action<Packet> write)
    {
        match.Relay(notice, write);
        match.SayAgain(car, () => match.Relay(notice, write));
    }

    void GetOut(Fighter rider, Car car)
    {
        if (SendAnswer(rider, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_ACK, car, car.Driver == rider))
        {
            Eject(car);
            return;
        }

        // The player's client has missed the notice about leaving the vehicle. Repeat it.
        match.Server.Send([rider], NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, p => car.WriteState(p, rider));
    }

    void Eject(Car car)
    {
        var driver = car.Driver;
        car.Driver = null;
        RelayRepeatedly(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, car, p => car.WriteState(p, driver));
    }

    /// <summary>
    /// Drivers only report their vehicle. One who still walks has missed the notice about entering, and couldn't be hit
    /// as long as everybody else sees them in the vehicle.
    /// </summary>
    public void RemoveWalkingDriver(Fighter walker)
    {
        // Until the notice arrives, the client reports steps as before.
        const double maxDelay = 1;
        if (DrivenBy(walker) is { } car && match.Loop.Time > car.BoardingTime + maxDelay)
            Eject(car);
    }

    /// <summary>vector position, vector angles, float speed, bool true if a unit of fuel was used.</summary>
    void Move(Car car, Packet packet)
    {
        const int sizeOfSpeedAndFuel = 5;
        if (Match.ReadPosition(packet) is not { } position || Match.ReadPosition(packet) is not { } angles
            || packet.BytesLeft < sizeOfSpeedAndFuel)
            return;

        packet.Read(out float speed);
        packet.Read(out bool usesOil);
        if (!float.IsFinite(speed))
            return;

        // Drivers move with their vehicle (see below). One who is far away still walks, because the client has missed
        // the notice about entering, and reports the vehicle as one of the empty ones that it simulates.
        if (car.Driver is { Position: { } feet } && Vector3.Distance(feet, car.Position) > MaxReportDistance)
            Eject(car);

        car.Position = position;
        car.Angles = angles;
        if (car.Driver is { } driver)
        {
            driver.Position = position;
            car.Oil = Math.Max(0, car.Oil - (usesOil ? 1 : 0));
        }

        SendPosition(match.Fighters, car, speed);
        // Drivers have no collider that the water could detect.
        if (car.IsIntact && (position.Y < MinHeight || arena.IsDeadly(position - Vector3.UnitY * FloorDepth)))
            Hit(car.Driver, car.Id, car.HitPoints);
    }

    /// <summary>
    /// uint16 victim, int32 damage, vector push. The notice: int32 vehicle, uint16 driver, uint16 victim, int32 hit
    /// points, vector. The driver's client has already subtracted the damage, so it is told about a refusal as well.
    /// </summary>
    bool RunOver(Car car, Fighter driver, Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int damage);
        if (Match.ReadPosition(packet) is not { } target
            || match.Players.FirstOrDefault(f => f.Id == id) is not { IsAlive: true, Position: { } position } victim)
            return false;

        var isPlausible = damage >= 0 && Vector3.Distance(position, car.Position) <= MaxReportDistance
            && Vector3.Distance(position, target) <= MaxPush;
        var isHit = isPlausible && DrivenBy(victim) is null;
        if (isHit)
        {
            match.Hit(driver, id, damage, car.Name, isHead: false);
            target = match.Bots.FirstOrDefault(bot => bot.Fighter == victim)?.Push(target) ?? target;
        }

        match.Server.Send(isHit ? match.Fighters : [driver], NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE, p =>
        {
            p.Write((int)car.Id);
            p.Write(driver.Id);
            p.Write(id);
            p.Write(victim.HitPoints);
            p.Write(isHit ? target : position);
        });
        match.SendDeaths();
        return isHit;
    }

    /// <summary>
    /// Called when a player has died or left. The clients remove the player from the vehicle by themselves. A player
    /// who comes back respawns beside the place where it was then.
    /// </summary>
    public void RemoveDriver(Fighter fighter)
    {
        if (DrivenBy(fighter) is not { } car)
            return;

        car.Driver = null;
        if (arena.FloorBelow(car.Position) is not { } floor)
            return;

        var rotation = Angles.ToRotation(new Vector3(0, car.Angles.Y, 0));
        var left = Vector3.Transform(-Vector3.UnitX * ExitDistance, rotation);
        fighter.Position = arena.Ground?.Walk(floor, floor + left)
            ?? arena.Ground?.Walk(floor, floor - left)
            ?? floor;
    }

    /// <summary>
    /// Applies a hit. Returns the vehicle's remaining hit points, or null if no vehicle has that id.
    /// </summary>
    public int? Hit(Fighter? attacker, ushort target, int damage)
    {
        var car = cars.Find(c => c.Id == target);
        if (car is not { IsIntact: true })
            return car?.HitPoints;

        car.HitPoints = Math.Max(0, car.HitPoints - damage);
        // The clients haven't received this hit yet, so send the explosion after it.
        if (!car.IsIntact)
            match.Loop.After(TimeSpan.Zero, () => Explode(car, attacker));

        return car.HitPoints;
    }

    /// <summary>
    /// Kills the driver. The driver's client would report the death as a suicide, but the kill belongs to the player
    /// who destroyed the vehicle.
    /// </summary>
    void Explode(Car car, Fighter? attacker)
    {
        if (!match.IsRunning)
            return;

        RelayRepeatedly(NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE, car, car.WriteState);
        var rules = (SurvivalRules)match.Rules;
        // An immune driver survives, and asks to get out.
        if (car.Driver is not { } driver || rules.SurvivorOf(driver)?.Has(SurvivorItemType.Immune) == true)
            return;

        var killer = match.Fighters.Contains(attacker) ? attacker : driver;
        match.HurtDirectly(driver, driver.HitPoints, car.Name, killer);
    }
}
