using System.Buffers.Binary;
using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Handles the datagrams of the players.
public sealed partial class Match
{
    /// <summary>
    /// The size of a hit without its text: target, damage, head, three vectors, the end of the text, layer.
    /// </summary>
    const int MinHitLength = 2 + 4 + 1 + 36 + 1 + 4;

    /// <summary>No map extends farther from its centre than this, in metres.</summary>
    const float MaxCoordinate = 2000;

    public void Handle(Fighter sender, Packet packet)
    {
        // The minimum lengths of relayed messages, without the sender's id.
        const int moveLength = 28, inputLength = 6, crouchLength = 2, animationLength = 8;
        switch ((IngameProtocol)packet.CommandID)
        {
            case NG_PLAY_LATENCY_REQ when TryReadSender(sender, packet):
                server.Send([sender], NG_PLAY_LATENCY_ACK, p => p.Write(SecondsLeft));
                break;
            case NG_GAME_PROTOCOL_FIRE_REQ when TryReadSender(sender, packet):
                HandleOnce(sender, packet, () => Fire(sender, packet), ShotRepetitionTime);
                break;
            case NG_GAME_PROTOCOL_MOVE_REQ when TryReadSender(sender, packet, moveLength):
                Move(sender, packet);
                break;
            case NG_GAME_PROTOCOL_INPUT_REQ when TryReadSender(sender, packet, inputLength):
                packet.Read(out int key);
                var isWeapon = (KeyEvent)key is >= KeyEvent.Weapon1 and <= KeyEvent.Weapon6;
                if (isWeapon && IsOldWeaponRequest(sender, packet, key - (int)KeyEvent.Weapon1))
                    break;

                Relay(packet);
                if (isWeapon)
                {
                    sender.Life.WeaponSlot = key - (int)KeyEvent.Weapon1;
                    RepeatToOthers(sender, Look.Weapon, others => SendWeapon(sender, others));
                }

                break;
            case NG_GAME_PROTOCOL_ANIMATION_REQ when TryReadSender(sender, packet, animationLength):
                Relay(packet);
                break;
            case NG_GAME_PROTOCOL_SIT_WALK_REQ when TryReadSender(sender, packet, crouchLength):
                packet.Read(out bool isCrouched);
                packet.Read(out bool isWalking);
                sender.Life.IsCrouched = isCrouched;
                sender.Life.IsWalking = isWalking;
                Relay(packet);
                RepeatToOthers(sender, Look.Posture, packet);
                break;
            case NG_GAME_PROTOCOL_THROW_GRENADE_REQ when TryReadSender(sender, packet):
                HandleOnce(sender, packet, () => Throw(sender, packet));
                break;
            case NG_GAME_PROTOCOL_ALL_AROUND_REQ when IsRelayed(packet):
                if (!MayRelay(sender, packet))
                    break;

                Relay(packet);
                switch ((ALLAROUND_PACKET_ID)packet.BufferRead!.Data[0])
                {
                    case ALLAROUND_PACKET_ID.Ladder:
                        RepeatToOthers(sender, Look.Ladder, packet);
                        break;
                    case ALLAROUND_PACKET_ID.PickUp:
                        packet.Read(out ushort _); // the dead player
                        packet.Read(out string weapon);
                        sender.Life.WeaponSlot = MatchSlot.Primary;
                        sender.Life.TakenWeapon = Mode == EGameModeType.MODETYPE_SURVIVOR ? null : weapon;
                        Rules.TookWeapon(sender, weapon);
                        RepeatToOthers(sender, Look.Weapon, packet);
                        break;
                }

                break;
            case NG_GAME_PROTOCOL_BOMB_REQ when TryReadSender(sender, packet):
                HandleOnce(sender, packet, () => Explode(sender, packet));
                break;
            case NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ when TryReadSender(sender, packet):
                Remove(sender.Seat);
                break;
            case NG_WEAPONTYPE_REQ when TryReadSender(sender, packet, minLength: 4):
                packet.Read(out int loadout);
                if (loadout >= 0 && loadout < sender.Player.Account.Loadouts.Count)
                    sender.Loadout = loadout;

                break;
            case NG_GAME_PROTOCOL_DAMAGE_REQ when TryReadSender(sender, packet):
                Hurt(sender, packet);
                break;
            default:
                Rules.Handle(sender, packet);
                break;
        }
    }

    /// <summary>
    /// Reads the sender's id, with which most messages start. If it is wrong or too few bytes follow, this returns
    /// false and reads nothing, so that the message can still be read from its start. No player may act for another
    /// one.
    /// </summary>
    /// <param name="minLength">The minimum number of bytes that must follow.</param>
    public static bool TryReadSender(Fighter sender, Packet packet, int minLength = 0)
    {
        if (packet.BytesLeft < sizeof(ushort) + minLength)
            return false;

        var unread = packet.BufferRead!.Data[^packet.BytesLeft..];
        if (BinaryPrimitives.ReadUInt16LittleEndian(unread) != sender.Id)
            return false;

        packet.Read(out ushort _);
        return true;
    }

    /// <summary>Whether a message isn't about a mission. The rules of the mode handle those that are.</summary>
    static bool IsRelayed(Packet packet) =>
        packet.BufferRead!.Data is [not ((byte)ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT
            or (byte)ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT or (byte)ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN), ..];

    /// <summary>uint8 kind, followed by its fields; see <see cref="ALLAROUND_PACKET_ID"/>.</summary>
    bool MayRelay(Fighter sender, Packet packet)
    {
        packet.Read(out byte kind);
        switch ((ALLAROUND_PACKET_ID)kind)
        {
            case ALLAROUND_PACKET_ID.PickUp:
                return TryReadSender(sender, packet) && sender.IsAlive && sender.Player.Account.Has(Perk.WeaponPickUp)
                    && packet.BytesLeft >= 2 && !IsOldWeaponRequest(sender, packet, MatchSlot.Primary);
            case ALLAROUND_PACKET_ID.Ladder:
                return TryReadSender(sender, packet, minLength: 1);
            default:
                // The host also describes the match to newcomers. The server has done that itself, and knows better.
                return false;
        }
    }

    /// <summary>Sends the same fields to everybody. The sender's own client waits for them as well.</summary>
    void Relay(Packet packet) => Relay(packet, fighters);

    void Relay(Packet packet, IEnumerable<Fighter> to) =>
        server.Send(to, (IngameProtocol)(packet.CommandID + MatchAnswer.Offset), packet.BufferRead!.Data);

    /// <summary>vector position, float yaw, x and z of the movement, pitch of the view.</summary>
    void Move(Fighter sender, Packet packet)
    {
        if (ReadPosition(packet) is not { } position)
            return;

        for (var i = 0; i < 4; i++)
        {
            packet.Read(out float value);
            if (!float.IsFinite(value))
                return;
        }

        // A driver who dies at the edge of the map may fall out of the vehicle beyond it, and must not respawn there.
        if (sender.IsAlive)
            sender.Position = position;

        Rules.Walked(sender);
        Relay(packet);
        RepeatMovement(sender, others => Relay(packet, others));
    }

    /// <summary>Returns null for a position that can't be on a map.</summary>
    public static Vector3? ReadPosition(Packet packet)
    {
        if (packet.BytesLeft < 12)
            return null;

        packet.Read(out Vector3 position);
        // NaN fails this comparison too.
        var isOnMap = Vector3.Abs(position) is { X: < MaxCoordinate, Y: < MaxCoordinate, Z: < MaxCoordinate };
        return isOnMap ? position : null;
    }

    /// <summary>
    /// text weapon, int32 count, then for each ray: uint16 target, int32 damage, bool head, vectors, text body part,
    /// int32 layer. The clients get it with the target's remaining hit points in place of the damage.
    /// </summary>
    bool Fire(Fighter sender, Packet packet)
    {
        packet.Read(out string weapon);
        packet.Read(out int count);
        if (!sender.IsAlive || count < 0 || !packet.CanHold(count, MinHitLength))
            return false;

        Rules.Fired(sender);
        sender.LastShot = Loop.Time;
        server.Send(fighters, NG_GAME_PROTOCOL_FIRE_ACK, p =>
        {
            p.Write(sender.Id);
            p.Write(weapon);
            p.Write(count);
            // Each hit is read, applied and written before the next one.
            for (; count > 0; count--)
            {
                packet.Read(out ushort target);
                packet.Read(out int damage);
                packet.Read(out bool isHead);
                p.Write(target);
                p.Write(Hit(sender, target, damage, weapon, isHead));
                p.Write(isHead);
                // The direction of the ray, the point that it hits, and the normal there.
                var direction = RelayVector(packet, p);
                var impact = RelayVector(packet, p);
                RelayVector(packet, p);
                if (target == 0)
                    Rules.Missed(sender, direction, impact);

                packet.Read(out string part);
                packet.Read(out int layer);
                p.Write(part);
                p.Write(layer);
            }
        });
        SendDeaths();
        return true;
    }

    /// <summary>Copies a vector. One with values that aren't numbers becomes zero.</summary>
    static Vector3 RelayVector(Packet from, Packet to)
    {
        from.Read(out Vector3 vector);
        if (!float.IsFinite(vector.LengthSquared()))
            vector = Vector3.Zero;

        to.Write(vector);
        return vector;
    }

    /// <summary>uint8 kind, vector position, vector velocity, text weapon, int32 damage.</summary>
    bool Throw(Fighter sender, Packet packet)
    {
        packet.Read(out byte kind);
        // The limit for positions is generous enough for velocities.
        if (sender.IsSpectator || ReadPosition(packet) is not { } position || ReadPosition(packet) is not { } velocity)
            return false;

        packet.Read(out string name);
        packet.Read(out int damage);
        Grenades.Throw(sender, name, position, velocity, damage, (Grenade.Type)kind);
        return true;
    }

    /// <summary>
    /// int32 kind, int32 count, uint16 targets, int32 damages, text weapon, text effect, vector position.
    /// </summary>
    bool Explode(Fighter sender, Packet packet)
    {
        packet.Read(out int kind);
        packet.Read(out int count);
        const int bytesPerTarget = sizeof(ushort) + sizeof(int);
        if (sender.IsSpectator || count < 0 || !packet.CanHold(count, bytesPerTarget))
            return false;

        var targets = new ushort[count];
        for (var i = 0; i < count; i++)
            packet.Read(out targets[i]);

        var damages = new int[count];
        for (var i = 0; i < count; i++)
            packet.Read(out damages[i]);

        packet.Read(out string weapon);
        packet.Read(out string effect);
        if (ReadPosition(packet) is not { } position)
            return false;

        Grenades.EndFlight(sender, (Grenade.Type)kind);
        Grenades.Blast(sender, (Grenade.Type)kind, [.. targets.Zip(damages)], weapon, effect, position);
        SendDeaths();
        return true;
    }

    /// <summary>uint16 target, int32 damage, text weapon.</summary>
    void Hurt(Fighter sender, Packet packet)
    {
        packet.Read(out ushort target);
        packet.Read(out int damage);
        packet.Read(out string weapon);
        // A longer text is damaged, and the answer might not fit into a datagram.
        const int maxNameLength = 64;
        if (!sender.IsSpectator && weapon.Length <= maxNameLength)
            Hurt(sender, target, damage, weapon);
    }
}
