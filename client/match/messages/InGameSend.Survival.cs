using System.Numerics;
using static Ironveil.Client.IngameProtocol;

namespace Ironveil.Client;

// Messages to the match server about boxes, items, skills and vehicles in survival. The parameter pos is the number of
// a pick-up's spawn point, and tran_pos the id of a vehicle.
public static partial class InGameSend
{
    /// <summary>Asks what a pick-up contains, which may also be a single item.</summary>
    public static void Ingame_SurvivorMode_Get_Item(int pos)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(pos);
        Send(NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ);
    }

    /// <summary>
    /// The code with which a prize is requested. <see cref="SurvivorCodes.NoItem"/> for ammunition, which is never
    /// requested, and for a code that is missing in the table. No pick-up contains ammunition at the moment.
    /// </summary>
    /// <param name="cid">Used for weapons and grenades. Other kinds have their own code.</param>
    public static int PrizeCode(SurvivorItemType kind, int cid) => kind switch
    {
        _ when cid == int.MinValue => SurvivorCodes.NoItem,
        SurvivorItemType.MainWeapone or SurvivorItemType.SubWeapone or SurvivorItemType.Bomb => cid,
        SurvivorItemType.Bullet => SurvivorCodes.NoItem,
        _ => SurvivorCodes.CodeOf(kind),
    };

    /// <summary>Takes a pick-up, or a prize from a box.</summary>
    public static void Ingame_SurvivorMode_Get_Item(SurvivorItemType survivorItem, int pos, int cid, byte grade)
    {
        var code = PrizeCode(survivorItem, cid);
        if (code == SurvivorCodes.NoItem || !BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(pos);
        packet.Write(code);
        packet.Write(grade);
        Send(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ);
    }

    /// <summary>Uses a potion.</summary>
    public static void Ingame_SurvivorMode_Use(int cid)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(cid);
        Send(NG_GAME_PROTOCOL_USE_ITEM_REQ);
    }

    /// <summary>Uses the item on one of the item buttons.</summary>
    public static void Ingame_SurvivorMode_Skill_Use(int sloatNum)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(sloatNum);
        // A position that no skill uses.
        packet.Write(Vector3.Zero);
        Send(NG_GAME_PROTOCOL_USE_SKILL_REQ);
    }

    public static void Ingmae_Survival_Ride_On_Car(ushort player_id, int tran_pos) =>
        Ride(NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, player_id, tran_pos);

    public static void Ingame_Survival_Cat_Ride_off_Send(ushort player_id, int tran_pos) =>
        Ride(NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, player_id, tran_pos);

    static void Ride(IngameProtocol message, ushort player, int vehicle)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(player);
        packet.Write(vehicle);
        Send(message);
    }

    public static void Ingmae_Survival_Car_Move_Send(int tran_pos, float x, float y, float z, float rx, float ry,
        float rz, float tran_moveSpeed, bool bOilDecrease)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(tran_pos);
        packet.Write(new Vector3(x, y, z));
        packet.Write(new Vector3(rx, ry, rz));
        packet.Write(tran_moveSpeed);
        packet.Write(bOilDecrease);
        Send(NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ);
    }

    /// <summary>Reports that the player's vehicle has hit somebody, and to where it has pushed them.</summary>
    public static void Ingame_Survival_Crash_Car(int tran_pos, ushort victim_id, int damage, float x, float y, float z)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(tran_pos);
        packet.Write(victim_id);
        packet.Write(damage);
        packet.Write(new Vector3(x, y, z));
        Send(NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ);
    }
}
