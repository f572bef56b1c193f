namespace Ironveil.Client;

public static partial class InGameSend
{
    /// <summary>Asks the lobby server whether the match may go on.</summary>
    public static void Ingame_Possible_TCP_check()
    {
    }

    public static void EndLoadingDataReqToGameServer()
    {
    }

    public static void SAVEGameResultToGameServer(Character? myCharacter, Dictionary<eTEAMFLAG, int>? teamPlayInfo)
    {
    }

    /// <summary>Reports how worn the weapons of the used sets are.</summary>
    public static void SAVEEquipResultToGameServer(Character? myCharacter)
    {
    }

    public static void SUPPLYBOX_KEYREQ(Character myCharater)
    {
    }

    public static void SAVEClanUserSaveGamePointToGameServer(Character? myCharacter, Dictionary<eTEAMFLAG, int>? teamPlayInfo)
    {
    }
}
