/*
 * Turns the contents of clan messages into data objects, with one method for each kind of record.
 * The order of the reads is the format: a read that is missing, added or moved shifts the fields
 * after it. The type of each out argument picks the overload of Read, so changing a field's type
 * in ClanData or in an item struct also changes what is taken from the packet. Fields that nobody
 * needs are still read or skipped, to reach the ones behind them.
 */
namespace Ironveil.Client;

/// <summary>
/// Reads the records of clan messages. If stats for all time are followed by those of the season, only the first
/// are kept.
/// </summary>
public static class ClanFields
{
    /// <summary>
    /// Overwrites the fields of an existing clan instead of creating one. The member dictionary and
    /// the counts that belong to the member list are not touched, so members received earlier stay
    /// until other code removes them.
    /// </summary>
    public static void ReadInto(Packet packet, ClanData clan)
    {
        packet.Read(out clan.clan_name);
        packet.Read(out clan.clan_master_name);
        packet.Read(out clan.clan_member_count);
        packet.Read(out clan.clan_regdate);
        packet.Read(out clan.clan_total_count);
        packet.Read(out clan.clan_win_count);
        packet.Read(out clan.clan_lose_count);
        packet.Read(out clan.clan_clanpoint);
        packet.Read(out clan.clan_rank);
        packet.Read(out clan.clan_rankrising);
        packet.Read(out clan.clan_limit_grade);
        packet.Read(out clan.clan_joinkind);
        packet.Read(out clan.clan_topic);
        packet.Read(out clan.clan_mark);
    }

    public static ClanRecuitItem ReadRecruiting(Packet packet)
    {
        var clan = new ClanRecuitItem();
        packet.Read(out clan.clanName);
        packet.Read(out clan.clanMaster);
        packet.Read(out clan.clanMemberCnt);
        packet.Read(out clan.limitGrade);
        packet.Read(out clan.joinKind);
        return clan;
    }

    /// <summary>
    /// The rank comes before the points here but after them in ReadInto, so the two can't share
    /// their reads.
    /// </summary>
    public static ClanRankingItem ReadRanked(Packet packet)
    {
        var clan = new ClanRankingItem();
        packet.Read(out clan.clanName);
        packet.Read(out clan.clanMaster);
        packet.Read(out clan.clanMemberCnt);
        packet.Read(out clan.clanRank);
        packet.Read(out clan.clanRankRising);
        packet.Read(out clan.clanPoint);
        packet.Read(out clan.clanWin);
        packet.Read(out clan.clanLose);
        return clan;
    }

    /// <summary>
    /// The record doesn't say which page it came from, so index stays 0 until the caller sets it.
    /// </summary>
    public static ClanMemberItem ReadMember(Packet packet)
    {
        var member = new ClanMemberItem();
        packet.Read(out member.nickName);
        packet.Read(out member.serverID);
        packet.Read(out member.channelID);
        packet.Read(out member.roomID);
        packet.Read(out member.rank);
        packet.Read(out member.gradeInClan);
        packet.SkipNumbers(2); // unused
        packet.Read(out member.country);
        return member;
    }

    /// <summary>
    /// Holds only the counts. ClanMemberKDAItem.Rate derives the ratio and treats 0 deaths as 1, so
    /// 6 kills, 3 assists and 0 deaths give 9.
    /// </summary>
    public static ClanMemberKDAItem ReadKills(Packet packet)
    {
        var record = new ClanMemberKDAItem();
        packet.Read(out record.nickName);
        packet.Read(out record.kill);
        packet.Read(out record.death);
        packet.Read(out record.assist);
        return record;
    }

    public static ClanApplyItem ReadApplicant(Packet packet)
    {
        var applicant = new ClanApplyItem();
        packet.Read(out applicant.nickname);
        packet.Read(out applicant.rank);
        packet.Read(out applicant.date);
        packet.Read(out applicant.country);
        return applicant;
    }

    /// <summary>
    /// The record has neither the clan's name nor its master, which is why ClanInfo_Text.Show takes
    /// both separately.
    /// </summary>
    public static ClanIntroduction ReadIntroduction(Packet packet)
    {
        var clan = new ClanIntroduction();
        packet.Read(out clan.clan_reg_date);
        packet.Read(out clan.clan_introduce);
        // Skip the mark, the percentage of online members, and the number of matches.
        packet.Read(out string _);
        packet.SkipNumbers(2);
        packet.Read(out clan.all_win);
        packet.Read(out clan.all_lose);
        packet.Read(out clan.all_point);
        packet.Read(out clan.all_rank);
        packet.SkipNumbers(5); // stats of the season
        packet.Read(out clan.clan_member_count);
        packet.Read(out clan.clan_limit_grade);
        packet.Read(out clan.clan_join_kind);
        return clan;
    }

    /// <summary>Reads the introduction as sent with an invitation, after the inviter and the clan's name.</summary>
    public static ClanIntroduction ReadInviting(Packet packet)
    {
        // This record has no introduction, and the field of a new struct would be null, so it
        // starts as an empty text. The minimum rank and the join kind aren't read either and stay
        // 0, which ClanTexts shows as its first limit and as "Y".
        var clan = new ClanIntroduction { clan_introduce = "" };
        packet.Read(out clan.clan_member_count);
        packet.Read(out string _); // mark
        packet.SkipNumbers(1); // average visitors
        packet.Read(out clan.clan_reg_date);
        packet.SkipNumbers(4); // unused
        // Here the rank comes first and the points last; in ReadIntroduction the rank follows the
        // points.
        packet.Read(out clan.all_rank);
        packet.Read(out clan.all_win);
        packet.Read(out clan.all_lose);
        packet.Read(out clan.all_point);
        return clan;
    }

    public static ClanFightRecord ReadFightRecord(Packet packet)
    {
        var record = new ClanFightRecord();
        packet.Read(out record.total_rank);
        packet.SkipNumbers(1); // change of the rank
        packet.Read(out record.total_all_count);
        packet.Read(out record.total_win_count);
        packet.Read(out record.total_lose_count);
        packet.Read(out record.total_fkd);
        packet.Read(out record.total_far);
        return record;
    }

    /// <summary>Reads the first part of a member's card, which doesn't contain the name.</summary>
    public static (ProfileStats Stats, ushort Character) ReadCardStats(Packet packet)
    {
        var stats = new ProfileStats();
        packet.Read(out stats.byteClass);
        packet.Read(out stats.strUserProfile);
        // Kept apart from the stats and returned beside them.
        packet.Read(out ushort character);
        packet.Read(out stats.nMain_Emblem);
        packet.Read(out stats.nMain_Title);
        packet.Read(out stats.nTotalWin);
        packet.Read(out stats.nTotalLose);
        // Skip four numbers: kills, deaths, all hits, and those to the head or chest.
        packet.SkipNumbers(4);
        packet.Read(out stats.byteWinRate);
        packet.Read(out stats.byteCorrectShotRate);
        packet.Read(out stats.byteAliveRate);
        packet.Read(out stats.KillPerDeath);
        // Read into a float first, so that what is taken from the packet doesn't depend on the
        // type of fAssistPerRound.
        packet.Read(out float far);
        stats.fAssistPerRound = far;
        packet.SkipNumbers(1); // escapes
        packet.Read(out stats.dwTotalHeadShot_Kill);
        packet.Read(out stats.dwTotalFriend_Kill);
        packet.Read(out stats.wTotalSuccess_Mission);
        return (stats, character);
    }

    public static ClanCard ReadCardRecord(Packet packet)
    {
        // The first seven fields are unused.
        packet.SkipNumbers(3);
        // The seven are three numbers, these two sbytes and two more numbers.
        packet.Read(out sbyte _);
        packet.Read(out sbyte _);
        packet.SkipNumbers(2);
        packet.Read(out uint wins);
        packet.Read(out uint losses);
        packet.Read(out uint headshots);
        packet.Read(out sbyte winRate);
        packet.Read(out sbyte correctRate);
        packet.Read(out float fkd);
        packet.Read(out float far);
        // The arguments go by position. The first three are all uint and the two rates both sbyte,
        // so swapping two of a kind would still compile.
        return new ClanCard(wins, losses, headshots, winRate, correctRate, fkd, far);
    }
}
