using System.Numerics;
using static Ironveil.Client.IngameProtocol;

namespace Ironveil.Client;

// Server messages about vehicles: their drivers, positions and damage, and the players they hit.
public partial class Network_Ingame
{
    static MessageHandlers CarMessages() => new()
    {
        { NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_ACK, GameServer_platfoem_ride_on_transport },
        { NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE, GameServer_plaform_ride_on_transport_notice },
        { NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_ACK, GameServer_plaform_ride_off_transport_ack },
        { NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE, GameServer_plaform_ride_off_transport_notice },
        { NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE, GameServer_plaform_move_transport_notice },
        { NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE, GameServer_platform_Ecplosion_Transpoer__Notice },
        { NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE, GameServer_plaform_carsh_transport_notice },
    };

    /// <summary>The end of the first message of a survival match.</summary>
    static void ReadCars(Packet packet)
    {
        const int minRecordLength = 28;
        packet.Read(out ushort count);
        if (!packet.CanHold(count, minRecordLength))
            return;

        for (; count > 0; count--)
        {
            var record = SurvivorCarInfo.Read(packet);
            Ingame.Instance.OrNull()?.CreateSurvivorCar(record);
        }
    }

    /// <summary>The fields with which most vehicle messages start.</summary>
    static (SurvivorCar? Car, Character? Driver, SurvivorCarInfo Record, Vector3 Position, Vector3 Angles)
        ReadCarState(Packet packet)
    {
        var record = SurvivorCarInfo.Read(packet);
        packet.Read(out ushort driver);
        packet.Read(out Vector3 position);
        packet.Read(out Vector3 angles);
        return (SurvivorCar.Find(record.pos), InGameReceive.Find(driver), record, position, angles);
    }

    /// <summary>The answer to the player. If it is positive, a message to everybody follows.</summary>
    static void GameServer_platfoem_ride_on_transport(Packet packet)
    {
        packet.Read(out int result);
        packet.Read(out int _);
        if (result != 0)
            InGameUI.instance?.EndRideRequest();
    }

    /// <summary>Changes nothing, because a message to everybody follows.</summary>
    static void GameServer_plaform_ride_off_transport_ack(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out int _);
    }

    /// <summary>The local player only gets into the vehicle that they asked for.</summary>
    static void GameServer_plaform_ride_on_transport_notice(Packet packet)
    {
        var (car, driver, record, _, _) = ReadCarState(packet);
        if (car is null || driver is null)
            return;

        car.MyInfo.ChangeHP(record.hp);
        car.MyInfo.ChangeOil(record.oil);
        car.MyInfo.ChangeDefence(record.defence, record.pdefence);
        if (driver.IsMine)
        {
            if (SurvivalDisplay is not { } display || display.requestedCar != car)
                return;

            display.car_to_board = car;
            display.requestedCar = null;
        }

        // CarOffChecker checks the way out again in the next physics step.
        car.isCanRideOff = true;
        driver.Ride_Car(car);
    }

    static void GameServer_plaform_ride_off_transport_notice(Packet packet)
    {
        var (car, driver, record, _, _) = ReadCarState(packet);
        if (car is null || driver is null || car.MyCharacter != driver)
            return;

        car.MyInfo.ChangeOil(record.oil);
        car.MyInfo.ChangeHP(record.hp);
        // The server can also remove a driver who hasn't asked to get out.
        var chosenPosition = driver.IsMine ? Survivor_DriveUI.Current?.RideOffPosition : null;
        car.Ride_off_Car(chosenPosition ?? car.ExitPosition);
    }

    static void GameServer_plaform_move_transport_notice(Packet packet)
    {
        var (car, _, record, position, angles) = ReadCarState(packet);
        packet.Read(out float speed);
        if (car is not { IsOwn: false } || !float.IsFinite(position.LengthSquared() + angles.LengthSquared() + speed))
            return;

        car.MyInfo.ChangeOil(record.oil);
        car.otherMove(position, angles, speed);
    }

    static void GameServer_platform_Ecplosion_Transpoer__Notice(Packet packet)
    {
        var (car, driver, record, _, _) = ReadCarState(packet);
        if (car is null)
            return;

        car.stopCar();
        if (driver is { IsMine: true })
            car.BlowUpDriver(driver);

        car.MyInfo.ChangeHP(record.hp);
        car.DeadCar();
    }

    static void GameServer_plaform_carsh_transport_notice(Packet packet)
    {
        packet.Read(out int pos);
        packet.Read(out ushort driverId);
        packet.Read(out ushort victimId);
        packet.Read(out int hp);
        packet.Read(out Vector3 target);
        var car = SurvivorCar.Find(pos);
        if (car == null || driverId == victimId)
            return;

        car.EndCrashReport(victimId);

        if (InGameReceive.Find(driverId) is not { } driver || InGameReceive.Find(victimId) is not { } victim)
            return;

        // The message says how many hit points the victim has left, and NormalDamage expects the same. The driver's
        // client has already subtracted the damage, so the victim may have none left there, and NormalDamage ignores
        // such players. If the server says that the victim has survived, for example because of a buff, give them the
        // server's hit points first.
        if (hp > 0 && victim.Status.IsDeath && !victim.HasDied)
            victim.Status.Current.HP = hp;

        victim.NormalDamage(hp, default, driver);
        victim.Move.OrNull()?.MovePushCar(target);
    }
}
