/*
 * Holds the match-wide state of the client's sending side, ReadyToSend and useType. Both are
 * static, so all callers share them, and both go back to their starting values when
 * Host.Forgetting is raised. The methods named after match events have empty bodies, so calling
 * one changes nothing here. GetLatency reads its value from GameNet.UDP and returns 0 when that is
 * null, so a result of 0 doesn't prove a fast connection.
 */
using System.Numerics;

namespace Ironveil.Client;

/// <summary>What the client tells the servers during a match.</summary>
[Later]
public static partial class InGameSend
{
    /// <summary>The match runs: moves, shots and the like go out.</summary>
    public static bool ReadyToSend;

    /// <summary>Which weapon sets were used in this match.</summary>
    public static bool[] useType = new bool[4];

    /// <summary>
    /// The runtime runs this once, just before the first use of the class and after the field
    /// initializers. Until then nobody has changed the fields, so a Forgetting raised earlier has
    /// nothing to reset here.
    /// </summary>
    static InGameSend() => Host.Forgetting += () =>
    {
        // Static fields outlive a match, so a true left here would carry over into the next one.
        ReadyToSend = false;
        // This is a new array, not a cleared one. Code that kept the old reference would still see
        // the old flags, so read the field each time. Valid indexes are 0 to 3.
        useType = new bool[4];
    };

    public static void ConnectDedicateServer(ushort myId, int reconnectFlag)
    {
    }

    public static void SendLatencyCheck()
    {
    }

    public static void SendAliveCheck(Packet packet)
    {
    }

    /// <param name="num">Entries of the arrays that count, one a ray.</param>
    /// <param name="attackedId">0 for nobody.</param>
    /// <param name="damage">-1 for no harm.</param>
    public static void Fire(int num, Vector3[] fireDir, Vector3[] point, Vector3[] normal, string[] hitboxName, ushort[] attackedId, int[] damage, int[] layer, string shotWeapon)
    {
    }

    public static void CharacterMove(Vector3 pos, Vector3 rot, Vector3 dir, float aimAngle)
    {
    }

    public static void InputKey(KeyEvent key, bool down, bool exceptMine)
    {
    }

    public static void Animation(PlayerAnimator.AnimationType type, PlayerAnimator.ThirdType weapon)
    {
    }

    public static void Bomb(Vector3 bomb, int[] damage, string effect, InGameObject[] arr, Grenade.Type type, ushort[]? CarId)
    {
    }

    public static void SendKillInfo(ushort killUserID, ushort deadUserID, string weapon, bool headshot)
    {
    }

    public static void ExitPlayerDuringGameREQ()
    {
    }

    public static void MissionObject_Install_REQ(ushort InstallUserId, int num)
    {
    }

    public static void MissionObject_Dismantling_REQ(ushort DismantlingUserId)
    {
    }

    public static void MissionObject_Explosion_REQ()
    {
    }

    public static void ThrowGrenade(Vector3 pos, Vector3 velocity, string name, int damage, Grenade.Type type)
    {
    }

    public static void SitWalk(bool sit, bool walk)
    {
    }

    public static void PickUp(ushort who, string weaponName)
    {
    }

    public static void AllAround_GameInfoForNewUser(ushort intrusion_userid)
    {
    }

    public static void AllAround_TeamWInInfoFoNewUser(ushort intrusion_userid, int BlueWinCount, int RedWinCount)
    {
    }

    public static void AllAround_EscapeResult(bool result)
    {
    }

    public static void AllAround_PlunderResult(bool result)
    {
    }

    public static void AllAround_PlunderRun(bool run, ushort id, Vector3 position)
    {
    }

    public static void Ladder(bool value)
    {
    }

    public static void WeaponType(int value)
    {
    }

    public static void Damage(ushort attacked, int damage, string weaponName)
    {
    }

    /// <summary>Milliseconds to the match server.</summary>
    public static int GetLatency() => GameNet.UDP?.Latency() ?? 0;
}
