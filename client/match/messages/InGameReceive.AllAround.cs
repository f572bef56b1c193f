using System.Numerics;

namespace Ironveil.Client;

// Messages from one player to all others, by subject.
public static partial class InGameReceive
{
    public static void ProcessAllAround(Packet packet)
    {
        packet.Read(out byte kind);
        switch ((ALLAROUND_PACKET_ID)kind)
        {
            case ALLAROUND_PACKET_ID.USER_DATA_FOR_NEWUSER:
                ReceiveGame(packet);
                break;

            case ALLAROUND_PACKET_ID.TEAMWIN_DATA_FOR_NEWUSER:
                ReceiveRounds(packet);
                break;

            case ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT:
                packet.Read(out bool hasEscaped);
                MissionObjectEscapeEvent?.Invoke(hasEscaped);
                break;

            case ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT:
                packet.Read(out bool wasDelivered);
                MissionObjectPlunderResultEvent?.Invoke(wasDelivered);
                break;

            case ALLAROUND_PACKET_ID.PLUNDER_DATA_RUN:
                packet.Read(out bool isCarried);
                packet.Read(out ushort carrier);
                packet.Read(out Vector3 position);
                // The position only matters for a case that lies on the ground.
                if (isCarried || float.IsFinite(position.LengthSquared()))
                    MissionObjectPlunderRunEvent?.Invoke(isCarried, carrier, position);

                break;

            case ALLAROUND_PACKET_ID.RandomSpawn:
                RandomSpawn(packet);
                break;

            case ALLAROUND_PACKET_ID.Death:
                packet.Read(out ushort dead);
                packet.Read(out bool isHeadshot);
                packet.Read(out ushort shooter);
                Find(dead)?.ReceiveOtherDeath(isHeadshot, shooter);
                break;

            case ALLAROUND_PACKET_ID.PickUp:
                packet.Read(out ushort taker);
                packet.Read(out ushort previousOwner);
                packet.Read(out string weapon);
                Find(taker)?.ReceivePickUp(previousOwner, weapon);
                break;

            case ALLAROUND_PACKET_ID.Ladder:
                packet.Read(out ushort climber);
                packet.Read(out bool isOnLadder);
                if (Find(climber) is { IsMine: false, Move: { } move })
                    move.m_isLadder = isOnLadder;

                break;
        }
    }

    /// <summary>
    /// The state of the match, for somebody who has just joined. It is said again a few times, and may be older than
    /// what this client knows by then.
    /// </summary>
    static void ReceiveGame(Packet packet)
    {
        const int entrySize = 30;
        packet.Read(out ushort newcomer);
        packet.Read(out float secondsLeft);
        packet.Read(out int count);
        if (newcomer != Network_Ingame.MyCharacter?.Id || !packet.CanHold(count, entrySize))
            return;

        for (; count > 0; count--)
        {
            packet.Read(out ushort id);
            packet.Read(out int hp);
            packet.Read(out Vector3 position);
            packet.Read(out int kills);
            packet.Read(out int deaths);
            packet.Read(out int slot);
            // Somebody else who is still loading the match has no character yet.
            if (Find(id) is not { } character)
                continue;

            character.PlayData.KillCount = kills;
            character.PlayData.DeadCount = deaths;
            if (character.IsMine || !float.IsFinite(position.LengthSquared()))
                continue;

            if (hp <= 0)
            {
                character.DieBeforeArrival(position);
                continue;
            }

            if (character.HasDied)
                continue;

            character.Inven?.Receive(KeyEvent.Weapon1 + slot);
            character.CorrectHitPoints(hp);
            character.Move.OrNull()?.CorrectPosition(position);
        }

        RefreshKillInfoEvent?.Invoke();
        TimerStartEvent?.Invoke(secondsLeft);
    }

    /// <summary>The rounds won by each team, for somebody who has just joined.</summary>
    static void ReceiveRounds(Packet packet)
    {
        packet.Read(out ushort newcomer);
        packet.Read(out int blue);
        packet.Read(out int red);
        if (newcomer == Network_Ingame.MyCharacter?.Id)
            RefreshTeamWinInfoEvent?.Invoke(blue, red);
    }

    /// <summary>The listed players respawn.</summary>
    public static void RandomSpawn(Packet packet)
    {
        const int entrySize = 7;
        packet.Read(out byte count);
        if (!packet.CanHold(count, entrySize))
            return;

        for (; count > 0; count--)
        {
            packet.Read(out ushort id);
            packet.Read(out int weaponSet);
            packet.Read(out byte spawnPoint);
            // A late joiner stops watching, and doesn't have to wait for the next round.
            if (id == Network_Ingame.MyCharacter?.Id)
            {
                Network_Ingame.MyCharacter.Status.IsWatch = false;
                Network_Ingame.MyCharacter.Status.CheckForIntrusion = true;
            }

            // Others who have joined late get their character now.
            if (Ingame.Instance.OrNull() is { } match && match.FindIntrusionUserInWaitList(id))
                match.CreateIntrusionPlayer(id);

            if (Find(id) is not { } character)
                continue;

            if (!character.isObserver)
                character.Inven?.ReceiveType((Inventory.TypeValue)weaponSet);

            character.Revive(spawnPoint);
        }
    }
}
