using System.Diagnostics.CodeAnalysis;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

// Messages to the lobby server about a match.
public static partial class InGameSend
{
    /// <summary>The durability that every weapon of a used loadout loses in a match.</summary>
    const ushort Wear = 1000;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    /// <summary>Starts a message. Returns false without a connection.</summary>
    static bool BeginLobby([NotNullWhen(true)] out Packet? packet)
    {
        packet = GameNet.TCP?.GetPacketForSend();
        return packet is not null;
    }

    /// <summary>Asks the lobby server whether the match continues.</summary>
    public static void Ingame_Possible_TCP_check()
    {
        if (Ingame.Instance == null)
            return;

        Network_Ingame.CanDedicateToDo = InGameReceive.Ingame_Possible_check;
        GameNet.TCP?.SendEmpty(GameServer_Client_PlatformLogin.KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ);
    }

    public static void EndLoadingDataReqToGameServer() => GameNet.TCP?.SendEmpty(KX_ENDDATALOADING_REQ);

    /// <summary>Leaves the match for the lobby.</summary>
    public static void ExitGame()
    {
        const int unusedFields = 10;
        if (!BeginLobby(out var packet))
            return;

        packet.Write(false); // unused
        for (var i = 0; i < unusedFields; i++)
            packet.Write(0u);

        GameNet.TCP!.SendPacket(KX_EXITGAME_REQ);
    }

    public static void SAVEGameResultToGameServer(Character? myCharacter, Dictionary<eTEAMFLAG, int>? teamPlayInfo)
    {
        if (myCharacter == null || !BeginLobby(out var packet))
            return;

        var play = myCharacter.PlayData;
        var profile = myCharacter.Status.Profile;
        var secret = CSVManager.ToInt(Settings.Get("ResultConstant"));
        var isTeam = teamPlayInfo is not null && play.TeamFlag != eTEAMFLAG.INDIVIDUAL;
        var rounds = isTeam ? teamPlayInfo!.Values.Sum() : 0;
        AddExperience(play.RewardPoint);

        // The points are sent as the difference from a constant, which follows further down.
        // The fields with fixed values belong to the message, but this game doesn't use them.
        packet.Write(true); // unused
        packet.Write(User.fg_usn);
        packet.Write(100); // unused
        packet.Write(secret - play.RewardPoint);
        packet.Write(play.RoundWin);
        packet.Write(play.RoundLose);
        packet.Write((short)play.KillCount);
        packet.Write((short)play.DeadCount);
        packet.Write(0); // unused
        packet.Write(0); // unused
        packet.Write(play.RewardSP);
        packet.Write((ushort)0); // unused
        packet.Write((byte)profile.Assist);
        packet.Write(secret);
        packet.Write((ushort)profile.HitAll);
        packet.Write((byte)rounds);
        packet.Write((byte)0); // unused
        packet.Write((ushort)profile.HitHeadBody);
        packet.Write((byte)play.HeadShotKill);
        packet.Write((byte)0); // unused
        packet.Write((byte)(isTeam ? rounds - play.DeadCount : 0)); // rounds survived
        packet.Write((byte)(isTeam ? play.MissionCount : 0));
        packet.Write(false); // unused
        packet.Write((byte)0); // unused

        if (Util.IsSurvivorMode())
        {
            var survival = Survivor_Status.instance;
            packet.Write(survival.GetDeadUser_rank(myCharacter.Id));
            // First the items that the player has found, then those that they have used.
            packet.Write(survival.GetJson(isGet: true));
            packet.Write(survival.GetJson(isGet: false));
        }

        GameNet.TCP!.SendPacket(KX_SAVEGAMEPOINTINDB_REQ);
        UserInfo.instance.myStats.gameRoomData.success_played_game = true;
    }

    /// <summary>Adds the points to the selected character, or to the first one if none is selected.</summary>
    static void AddExperience(int points)
    {
        var characters = User.kx_character;
        if (characters.Count == 0)
            return;

        var index = Math.Max(characters.FindIndex(c => c.ig_usn == User.fg_usn), 0);
        characters[index] = characters[index] with { exp = characters[index].exp + points };
    }

    /// <summary>Reports the wear of the weapons in the used loadouts.</summary>
    public static void SAVEEquipResultToGameServer(Character? myCharacter)
    {
        if (!BeginLobby(out var packet))
            return;

        var weapons = new List<(int Serial, bool WasUsed)>();
        for (var set = 0; set < User.kx_ware.Count; set++)
        {
            var wasUsed = set < useType.Length && useType[set];
            foreach (var serial in User.kx_ware[set].iware)
            {
                if (User.kx_item.TryGetValue(serial, out var item) && WearsOut(item))
                    weapons.Add((serial, wasUsed));
            }
        }

        packet.Write((byte)weapons.Count);
        foreach (var (serial, wasUsed) in weapons)
        {
            var item = User.kx_item[serial];
            packet.Write(item.iasn);
            packet.Write(wasUsed ? Wear : (ushort)0);
            if (wasUsed)
                User.kx_item[serial] = item with { duration = Math.Max(0, item.duration - Wear) };
        }

        GameNet.TCP!.SendPacket(KX_SAVEEQUIPDURATIONINDB_REQ);
    }

    static bool WearsOut(KX_ITEM item)
    {
        int Column(string name) =>
            CSVManager.instance.GetIntItem(CSVManager.CSVList.Weapon, "ITEMCODE", item.itemcode, name);

        var type = Sort_LobbyUIItem.instance.GetWeaponType(Column("GROUP"), Column("SLOT"));
        return type is >= weaponType.AssaultRifle and <= weaponType.SecondaryWeapon;
    }

    /// <summary>Requests the keys for supply boxes that the player's kills have earned.</summary>
    public static void SUPPLYBOX_KEYREQ(Character myCharater)
    {
        if (!BeginLobby(out var packet))
            return;

        packet.Write(GameNet.Instance.eventserial);
        packet.Write(myCharater.GetKillCount());
        GameNet.TCP!.SendPacket(GameServer_Client_ProtocolList_Expansion.KX_SUPPLYBOX_KEY_REQ);
    }

    public static void SAVEClanUserSaveGamePointToGameServer(Character? myCharacter,
        Dictionary<eTEAMFLAG, int>? teamPlayInfo)
    {
        if (myCharacter == null || myCharacter.isObserver || !BeginLobby(out var packet))
            return;

        var play = myCharacter.PlayData;
        // During a match, both are the same character.
        var profile = (Character.MyPlayer.OrNull() ?? myCharacter).Status.Profile;
        packet.Write(play.RoundWin);
        packet.Write(play.RoundLose);
        packet.Write((short)play.KillCount);
        packet.Write((short)play.DeadCount);
        packet.Write((byte)profile.Assist);
        packet.Write((ushort)profile.HitAll);
        packet.Write((ushort)profile.HitHeadBody);
        packet.Write((byte)play.HeadShotKill);
        GameNet.TCP!.SendPacket(GameServer_Client_PlatformLogin.KX_PLATFORM_SAVE_CLAN_POINT_REQ);
    }
}
