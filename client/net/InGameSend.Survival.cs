/*
 * Declares the survival messages to the server as static methods that take plain values, so a
 * caller needs no Packet. The bodies are empty: a call sends nothing and checks no argument.
 */
namespace Ironveil.Client;

public static partial class InGameSend
{
    [Later]
    public static void Ingame_SurvivorMode_Get_Item(int pos)
    {
    }

    [Later]
    public static void Ingame_SurvivorMode_Get_Item(SurvivorItem.SurvivorItemType survivorItem, int pos, int cid, byte grade)
    {
    }

    [Later]
    public static void Ingame_SurvivorMode_Use(int cid)
    {
    }

    [Later]
    public static void Ingame_SurvivorMode_Skill_Use(int sloatNum)
    {
    }

    [Later]
    public static void Ingmae_Survival_Ride_On_Car(ushort player_id, int tran_pos)
    {
    }

    [Later]
    public static void Ingame_Survival_Cat_Ride_off_Send(ushort player_id, int tran_pos)
    {
    }

    /// <summary>
    /// Seven floats follow each other, so the compiler accepts swapped ones: keep the order x, y,
    /// z, rx, ry, rz, speed.
    /// </summary>
    [Later]
    public static void Ingmae_Survival_Car_Move_Send(int tran_pos, float x, float y, float z, float rx, float ry, float rz, float tran_moveSpeed, bool bOilDecrease)
    {
    }

    [Later]
    public static void Ingame_Survival_Crash_Car(int tran_pos, ushort victim_id, int damage, float x, float y, float z)
    {
    }
}
