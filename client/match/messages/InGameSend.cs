using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using static Ironveil.Client.IngameProtocol;

namespace Ironveil.Client;

/// <summary>Messages to the servers during a match.</summary>
public static partial class InGameSend
{
    /// <summary>Whether the match is running, so that movement, shots and similar messages are sent.</summary>
    public static bool ReadyToSend;

    /// <summary>For each loadout, whether the player has used it in this match.</summary>
    public static bool[] useType = new bool[4];

    /// <summary>The match that has a connection to its server.</summary>
    static Ingame? connected;

    static InGameSend() => Host.Resetting += () =>
    {
        ReadyToSend = false;
        useType = new bool[4];
        connected = null;
    };

    static ushort LocalPlayerId => UserInfo.instance.GameID;

    /// <summary>Creates an empty message to the match server. Returns false if there is no connection.</summary>
    static bool Begin([NotNullWhen(true)] out Packet? packet)
    {
        packet = GameNet.UDP?.GetPacketForSend();
        return packet is not null;
    }

    /// <summary>Creates an empty message that is only sent while the match is running.</summary>
    static bool BeginLive([NotNullWhen(true)] out Packet? packet)
    {
        packet = null;
        return ReadyToSend && Begin(out packet);
    }

    /// <summary>Creates a message that the match server passes on to all players.</summary>
    static bool Begin(ALLAROUND_PACKET_ID kind, [NotNullWhen(true)] out Packet? packet)
    {
        if (!Begin(out packet))
            return false;

        packet.Write((byte)kind);
        return true;
    }

    static void Send(IngameProtocol message) => GameNet.UDP!.SendPacket(message);

    /// <summary>Enters the match on its server, unless the player was already accepted.</summary>
    /// <param name="reconnectFlag">Always 0. The local server ignores it.</param>
    public static void ConnectDedicateServer(ushort myId, int reconnectFlag)
    {
        if (GameNet.TCP is { } lobby && !lobby.IsConnected())
        {
            Core.instance.BackToTitle(isOK: true);
            return;
        }

        if (Ingame.Instance is { IsConnectedDedicate: true } || GameNet.UDP is not { } link)
            return;

        // Repeated requests use the same connection, because the answer may take longer than the time between them.
        if (Ingame.Instance is not { } match || match != connected)
        {
            link.CreateSession();
            var isOpen = link.Connect(GameNet.Instance.dedicate_server_ip, GameNet.Instance.dedicate_port,
                NetContent.eServerType.GameServer);
            connected = isOpen ? Ingame.Instance : null;
        }

        var player = UserInfo.instance.myStats;
        var member = player.gameRoomData.room_userdata.GetValueOrDefault(LocalPlayerId, new KX_GAMEROOM_USERINFO());
        var packet = link.GetPacketForSend();
        packet.Write(myId);
        packet.Write(player.lobbyuserData.my_channel * ChannelRules.RoomNumbers + player.gameRoomData.room_id);
        packet.Write(reconnectFlag);
        packet.Write(player.characterStats.usn);
        packet.Write((byte)(Character.MyPlayer.OrNull()?.GetTeamFlag() ?? eTEAMFLAG.INDIVIDUAL));
        packet.Write(player.clanData.clan_name);
        packet.Write(member.pos);
        packet.Write(member.nickname);
        Send(NG_ENTER_REQ);
    }

    public static void SendLatencyCheck()
    {
        if (!Begin(out var packet))
            return;

        packet.Write(LocalPlayerId);
        GameNet.UDP!.SendPing((ushort)NG_PLAY_LATENCY_REQ);
    }

    /// <summary>Answers the match server's check whether the player is still connected.</summary>
    public static void SendAliveCheck(Packet received)
    {
        if (!Begin(out var packet))
            return;

        packet.Write(Character.MyPlayer.OrNull() is { Status.IsDeath: true });
        Send(NG_ALIVE_CHECK_REQ);
    }

    /// <param name="num">The number of used entries in the arrays, one per ray.</param>
    /// <param name="attackedId">0 for nobody.</param>
    /// <param name="damage">-1 for no damage.</param>
    public static void Fire(int num, Vector3[] fireDir, Vector3[] point, Vector3[] normal, string[] hitboxName,
        ushort[] attackedId, int[] damage, int[] layer, string shotWeapon)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(shotWeapon);
        packet.Write(num);
        for (var i = 0; i < num; i++)
        {
            packet.Write(attackedId[i]);
            packet.Write(damage[i]);
            packet.Write(hitboxName[i]?.Contains("Head") == true);
            packet.Write(fireDir[i]);
            packet.Write(point[i]);
            packet.Write(normal[i]);
            packet.Write(hitboxName[i]);
            packet.Write(layer[i]);
        }

        Send(NG_GAME_PROTOCOL_FIRE_REQ);
    }

    public static void CharacterMove(Vector3 pos, Vector3 rot, Vector3 dir, float aimAngle)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(pos);
        packet.Write(rot.Y);
        packet.Write(dir.X);
        packet.Write(dir.Z);
        packet.Write(aimAngle);
        Send(NG_GAME_PROTOCOL_MOVE_REQ);
    }

    /// <summary>
    /// Only sends the keys that others must see: reloading, jumping and changing the weapon. The protocol also allows
    /// <see cref="KeyEvent.TypeChange"/>, which this client never sends.
    /// </summary>
    /// <param name="exceptMine">Whether the local player ignores the message when the server returns it.</param>
    public static void InputKey(KeyEvent key, bool down, bool exceptMine)
    {
        var isVisibleToOthers = key
            is KeyEvent.Reload or KeyEvent.Jump or >= KeyEvent.Weapon1 and <= KeyEvent.Weapon6 or KeyEvent.TypeChange;
        var isSpectator = Character.MyPlayer.OrNull() is { isObserver: true };
        if (!down || !isVisibleToOthers || isSpectator || !BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write((int)key);
        packet.Write(down);
        packet.Write(exceptMine);
        Send(NG_GAME_PROTOCOL_INPUT_REQ);
    }

    public static void Animation(PlayerAnimator.AnimationType type, PlayerAnimator.ThirdType weapon)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write((int)type);
        packet.Write((int)weapon);
        Send(NG_GAME_PROTOCOL_ANIMATION_REQ);
    }

    /// <param name="damage">One value per object, and then per vehicle.</param>
    public static void Bomb(Vector3 bomb, int[] damage, string effect, InGameObject[] arr,
        Grenade.Type type, ushort[]? CarId)
    {
        if (!BeginLive(out var packet))
            return;

        var vehicles = CarId ?? [];
        packet.Write(LocalPlayerId);
        packet.Write((int)type);
        packet.Write(arr.Length + vehicles.Length);
        foreach (var hit in arr)
            packet.Write(hit.Id);

        foreach (var vehicle in vehicles)
            packet.Write(vehicle);

        foreach (var value in damage)
            packet.Write(value);

        packet.Write(Character.MyPlayer.OrNull()?.Inven?.Weapons[MatchSlot.Grenade].OrNull()?.name);
        packet.Write(effect);
        packet.Write(bomb);
        Send(NG_GAME_PROTOCOL_BOMB_REQ);
    }

    public static void SendKillInfo(ushort killUserID, ushort deadUserID, string weapon, bool headshot)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(killUserID);
        packet.Write(deadUserID);
        packet.Write(weapon);
        packet.Write(headshot);
        Send(NG_GAME_PROTOCOL_KILL_INFO_REQ);
    }

    public static void ExitPlayerDuringGameREQ()
    {
        if (!Begin(out var packet))
            return;

        packet.Write(Network_Ingame.MyCharacter is { } player ? player.Id : LocalPlayerId);
        Send(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ);
    }

    /// <param name="num">The area where the bomb was planted: 1 or 2.</param>
    public static void MissionObject_Install_REQ(ushort InstallUserId, int num)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(InstallUserId);
        packet.Write(num);
        Send(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ);
    }

    public static void MissionObject_Dismantling_REQ(ushort DismantlingUserId)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(DismantlingUserId);
        Send(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ);
    }

    public static void MissionObject_Explosion_REQ()
    {
        if (BeginLive(out _))
            Send(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ);
    }

    public static void ThrowGrenade(Vector3 pos, Vector3 velocity, string name, int damage, Grenade.Type type)
    {
        if (!BeginLive(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write((byte)type);
        packet.Write(pos);
        packet.Write(velocity);
        packet.Write(name);
        packet.Write(damage);
        Send(NG_GAME_PROTOCOL_THROW_GRENADE_REQ);
    }

    /// <summary>
    /// Requests to start or stop crouching or walking. If there is no space to stand up, nothing is sent.
    /// </summary>
    public static void SitWalk(bool sit, bool walk)
    {
        if (Character.MyPlayer.OrNull()?._PlayerSit is not { } stance || !stance.IsStand() || !Begin(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(sit);
        packet.Write(walk);
        Send(NG_GAME_PROTOCOL_SIT_WALK_REQ);
    }

    /// <param name="who">The dead player whose weapon is taken.</param>
    public static void PickUp(ushort who, string weaponName)
    {
        if (!ReadyToSend || !Begin(ALLAROUND_PACKET_ID.PickUp, out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(who);
        packet.Write(weaponName);
        Send(NG_GAME_PROTOCOL_ALL_AROUND_REQ);
    }

    /// <summary>Sends the state of the match to a late joiner.</summary>
    public static void AllAround_GameInfoForNewUser(ushort intrusion_userid)
    {
        if (!Begin(ALLAROUND_PACKET_ID.USER_DATA_FOR_NEWUSER, out var packet))
            return;

        var characters = PoolingManager.Character.GetList();
        packet.Write(intrusion_userid);
        packet.Write(UIManager.instance.GetUI<InGameUI>(false)?.miniScoreUI?.RemainTime ?? 0);
        packet.Write(characters.Count);
        foreach (var character in characters)
        {
            packet.Write(character.Id);
            packet.Write(character.Status.Current.HP);
            packet.Write(character.Transform.Position);
            packet.Write(character.PlayData.KillCount);
            packet.Write(character.PlayData.DeadCount);
            packet.Write(SlotInHand(character));
        }

        Send(NG_GAME_PROTOCOL_ALL_AROUND_REQ);
    }

    static int SlotInHand(Character character)
    {
        var slot = character.Inven is { CurrentWeapon: { } weapon } inventory
            ? Array.IndexOf(inventory.Weapons, weapon)
            : 0;
        return Math.Max(slot, 0);
    }

    public static void AllAround_TeamWInInfoFoNewUser(ushort intrusion_userid, int BlueWinCount, int RedWinCount)
    {
        if (!Begin(ALLAROUND_PACKET_ID.TEAMWIN_DATA_FOR_NEWUSER, out var packet))
            return;

        packet.Write(intrusion_userid);
        packet.Write(BlueWinCount);
        packet.Write(RedWinCount);
        Send(NG_GAME_PROTOCOL_ALL_AROUND_REQ);
    }

    public static void AllAround_EscapeResult(bool result) =>
        SendResult(ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT, result);

    public static void AllAround_PlunderResult(bool result) =>
        SendResult(ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT, result);

    static void SendResult(ALLAROUND_PACKET_ID kind, bool result)
    {
        if (!Begin(kind, out var packet))
            return;

        packet.Write(result);
        Send(NG_GAME_PROTOCOL_ALL_AROUND_REQ);
    }

    /// <summary>Reports who has taken the loot, or where it lies because its carrier has died.</summary>
    /// <param name="run">Whether somebody carries it now.</param>
    /// <param name="id">The player who has taken it; 0 for nobody.</param>
    public static void AllAround_PlunderRun(bool run, ushort id, Vector3 position)
    {
        if (!Begin(ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN, out var packet))
            return;

        packet.Write(run);
        packet.Write(id);
        packet.Write(position);
        Send(NG_GAME_PROTOCOL_ALL_AROUND_REQ);
    }

    public static void Ladder(bool isOnLadder)
    {
        if (!Begin(ALLAROUND_PACKET_ID.Ladder, out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(isOnLadder);
        Send(NG_GAME_PROTOCOL_ALL_AROUND_REQ);
    }

    /// <summary>Reports the loadout that the local player uses now.</summary>
    public static void WeaponType(int value)
    {
        if (!Begin(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(value);
        Send(NG_WEAPONTYPE_REQ);
    }

    public static void Damage(ushort attacked, int damage, string weaponName)
    {
        if (!Begin(out var packet))
            return;

        packet.Write(LocalPlayerId);
        packet.Write(attacked);
        packet.Write(damage);
        packet.Write(weaponName);
        Send(NG_GAME_PROTOCOL_DAMAGE_REQ);
    }

    /// <summary>The latency to the match server in milliseconds.</summary>
    public static int GetLatency() => GameNet.UDP?.Latency() ?? 0;
}
