/*
 * Plays bomb, escape and plunder rounds from the view of one client and checks its requests, its
 * mission panel and its mission credit. The fixture's constructor starts the match, and each
 * derived class chooses the map and the team slot. A test places the player, holds the mission
 * key, reads the request with Datagrams and then sends the server's answer itself. Reading
 * requests also removes them, so a later check sees only newer ones. Time passes only while the
 * host runs, which makes the order of waits and messages part of each case.
 */
using System.Numerics;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>A running round with a mission, as one client plays it.</summary>
public abstract class MissionFixture : ServerMatchFixture
{
    /// <summary>A slot of each team.</summary>
    protected const byte Red = 2, Blue = 3;

    /// <summary>The numbers of the messages about missions.</summary>
    protected const int None = 0, Planted = 1622, Defused = 1624, Exploded = 1625, WeHaveCase = 1626,
        CaseDropped = 1628, WeEscaped = 1631;

    /// <summary>How far from a bomb site the player stands.</summary>
    protected const float SiteDistance = 1.3f;

    /// <summary>How long planting and defusing take, with some reserve.</summary>
    protected const double WorkTime = 5.2;

    /// <summary>
    /// Start runs here, so every test begins in a round that is already going, and the time limits
    /// of that round count from then on.
    /// </summary>
    protected MissionFixture(MAP_INDEX map, byte slot) : base(EGameModeType.MODETYPE_TEAM, map, slot) => Start();

    protected static MissionManager Missions => MissionManager.Instance;

    protected static MissionUI Panel => InGameUI.instance!.missionUI;

    /// <summary>The number of the message that the player sees.</summary>
    protected static int Message
    {
        // Turns the shown text back into its number by comparing it with the texts 1621 to 1634.
        // Single throws if none or several of them match, so this can't be used while the panel
        // shows another text, such as the goal at the start of a round.
        get
        {
            if (!Panel.ResultMessage.IsShown)
                return None;

            const int first = 1621, count = 14;
            var shown = Panel.ResultMessage.GetBelow<Text>()!.Value;
            return Enumerable.Range(first, count).Single(text => UIBase.GetLanguageText(text) == shown);
        }
    }

    /// <summary>Places the player south of a marker, looking north and down by this many degrees.</summary>
    protected void StandAt(SceneObject marker, float distance, float pitch = 0)
    {
        // North is +Z, so a player who is moved towards -Z has the marker straight ahead. The
        // short run afterwards lets the client notice the new place before a test looks at the
        // panel or the requests.
        Own.SetPosition(marker.Transform.Position - Vector3.UnitZ * distance, Vector3.Zero);
        Own._PlayerCamera!.RotateValue(pitch, 0);
        Host.Run(0.1);
    }

    /// <summary>Lets time pass quickly. A server that sends nothing for half a minute would count as gone.</summary>
    protected void Wait(double seconds)
    {
        // The message in the middle splits the silence: Wait(47) has two stretches of 23.5
        // seconds. The second one is still open on return, so time that a test runs afterwards
        // adds to it and must keep the sum below 30.
        const double half = 0.5;
        Host.Run(seconds * half, delta: 0.07f);
        SendFromMatch(NG_ALIVE_CHECK_ACK);
        Host.Run(seconds * half, delta: 0.07f);
    }

    /// <summary>Holds the key for missions.</summary>
    protected void HoldKey(double seconds)
    {
        Player.Press(Key.F);
        Host.Run(seconds);
        // The extra step lets the client see the released key before the test goes on. Otherwise a
        // following press could look like one long hold.
        Player.Release(Key.F);
        Host.Step();
    }
}

/// <summary>The red team plants a bomb.</summary>
public class PlantingTests() : MissionFixture(MAP_INDEX.MAP_REPAIRCENTER, Red)
{
    static BlastingMission Bomb => Missions._BlastingMission;

    [Fact]
    public void Five_uninterrupted_seconds_at_a_site_plant_the_bomb()
    {
        Assert.False(Panel.BombInstall.IsShown);
        StandAt(Bomb.BombArea2!, SiteDistance);
        Assert.True(Panel.BombInstall.IsShown);
        // Interrupted by releasing the key and by looking away.
        HoldKey(4);
        // From here the key stays down. Looking up for a moment must restart the count although
        // the key is never released.
        Player.Press(Key.F);
        Host.Run(4);
        StandAt(Bomb.BombArea2!, SiteDistance, pitch: -70);
        StandAt(Bomb.BombArea2!, SiteDistance);
        // With the 0.1 seconds in StandAt, this makes 4.1 since the player looked back. Added up
        // without the interruptions, the holds would be far beyond five seconds, so an empty list
        // proves that progress was lost both times.
        Host.Run(4);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));

        // Now 5.3 uninterrupted seconds have passed, which is enough.
        Host.Run(1.2);
        const int secondSite = 2;
        Assert.Equal([Sent(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, OwnId, secondSite)],
            Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, secondSite);
        // The answer, not the request, plants the bomb: the other site disappears, and the used
        // one stays and gets the material of an installed bomb.
        Assert.Equal((Planted, false, true), (Message, Bomb.BombArea1!.Active, Bomb.BombArea2!.Active));
        Assert.Same(Bomb.BombInstall, Bomb.BombArea2.Get<ModelRenderer>()!.Materials[0]);
    }

    [Fact]
    public void A_lost_report_is_repeated_and_without_an_answer_the_player_can_try_again()
    {
        StandAt(Bomb.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        // The prompt disappears as soon as the report is sent. Reading the report here also takes
        // it out of the list, so the one found half a second later must be the repetition.
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));
        Assert.False(Panel.BombInstall.IsShown);
        Host.Run(0.5);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, OwnId, 1)],
            Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));
        // About 2.5 seconds after the first report there is still no answer, and the prompt is
        // back.
        Host.Run(2);
        Assert.True(Panel.BombInstall.IsShown);
    }

    [Fact]
    public void The_host_reports_the_explosion_and_only_the_planter_gets_the_credit()
    {
        StandAt(Bomb.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 1);
        // The timer counts down from 45 and turns red at 10. The bomb explodes one second after it has reached 0.
        Wait(36.5);
        Assert.Equal(("09", new Color(1, 0, 0)), (Panel.T_sec.Value, Panel.BombTimerBg.Color));
        // That is 45.7 seconds after planting, still before the explosion at 46. The next half
        // second passes it.
        Host.Run(9.2, delta: 0.07f);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ));
        Host.Run(0.5);
        // The credit is already there with the request, before any answer. The final check shows
        // that the answer doesn't count it a second time.
        Assert.Equal((1, 1), (Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ).Count, Own.PlayData.MissionCount));

        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK);
        Assert.Equal(Exploded, Message);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        Assert.False(Panel.BlastingMissionTimer.IsShown);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Assert.True(Bomb.BombArea2!.Active);
        // The second bomb belongs to neither player. It gets more than the 46 seconds it needs,
        // and the count must stay at 1 from the first round.
        const ushort stranger = 99;
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, stranger, 2);
        Wait(47);
        Assert.Equal(1, Own.PlayData.MissionCount);
    }

    [Fact]
    public void The_planter_gets_the_credit_even_if_the_timer_of_the_host_is_a_moment_ahead()
    {
        StandAt(Bomb.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 1);
        // The client's own timer has reached 0 but its bomb would explode only at 46, so the
        // credit can't come from its own explosion.
        Wait(45.5);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        Assert.Equal(1, Own.PlayData.MissionCount);
    }

    /// <summary>Blue may also have lost the round because nobody in it is alive.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void The_planter_gets_the_credit_even_if_the_message_about_the_explosion_is_lost(bool isBlueAlive, int credit)
    {
        StandAt(Bomb.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 1);
        // Half a second before the client's own explosion, the round ends without a message about
        // one. A red victory while a blue player lives can only mean that the bomb went off, so
        // the planter is credited. With Blue dead, the victory has another explanation and the
        // count stays 0.
        Wait(45.5);
        if (!isBlueAlive)
            SendDeath(OwnId, OtherId, killsOfKiller: 1);

        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        Assert.Equal(credit, Own.PlayData.MissionCount);
    }

    [Fact]
    public void A_late_message_about_a_bomb_does_not_hide_that_of_the_next_round()
    {
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.BLUETEAM);
        // Arrives between the end of one round and the start of the next. Whatever it sets off may
        // run on into the new round, where the five seconds give it time to do harm before the
        // real bomb is planted.
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 1);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Host.Run(5);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 2);
        Assert.Equal((Planted, true), (Message, Panel.BlastingMissionTimer.IsShown));
    }

    [Fact]
    public void The_planter_gets_no_credit_for_a_bomb_that_is_defused_in_the_last_moment()
    {
        StandAt(Bomb.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 1);
        // Just past 46 seconds, so the client has already counted its explosion. The defusing
        // message that follows must take this credit back.
        Wait(46.2);
        Assert.Equal(1, Own.PlayData.MissionCount);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK, OtherId);
        Assert.Equal(0, Own.PlayData.MissionCount);
    }

    [Fact]
    public void A_player_gets_no_credit_if_somebody_else_was_faster_at_the_other_site()
    {
        StandAt(Bomb.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        // The client has asked to plant at the first site, but the answer names the other player
        // and the second site. The credit follows the id in the answer, not the request.
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 2);
        Wait(47);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK);
        Assert.Equal(0, Own.PlayData.MissionCount);
    }

    [Fact]
    public void A_planter_who_has_left_the_match_and_returned_gets_no_credit()
    {
        // The answer names this player, but the client has not held the key or sent a request. Its
        // own id alone earns nothing: the client must have done the planting itself.
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 1);
        Wait(47);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK);
        Assert.Equal(0, Own.PlayData.MissionCount);
    }
}

/// <summary>The blue team defuses it.</summary>
public class DefusingTests() : MissionFixture(MAP_INDEX.MAP_REPAIRCENTER, Blue)
{
    [Fact]
    public void The_round_starts_with_the_players_team_and_the_goal()
    {
        // Two texts are joined here and neither number is in the range that Message searches, so
        // the panel is read directly.
        const int blue = 5008, goal = 2361;
        Assert.Equal($"{UIBase.GetLanguageText(blue)}\n{UIBase.GetLanguageText(goal)}",
            Panel.ResultMessage.GetBelow<Text>()!.Value);
    }

    [Fact]
    public void The_blue_team_can_only_act_while_a_bomb_is_planted()
    {
        StandAt(Missions._BlastingMission.BombArea1!, SiteDistance);
        HoldKey(WorkTime);
        // Searches all requests by part of their name, so that neither planting nor defusing can
        // slip through.
        Assert.DoesNotContain(Datagrams(), d => d.Contains("MISSIONOBJ"));

        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 1);
        HoldKey(WorkTime);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, OwnId)],
            Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK, OwnId);
        Assert.Equal((Defused, 1), (Message, Own.PlayData.MissionCount));
        // Longer than the 46 seconds to the explosion, which shows that defusing has stopped the
        // bomb and not just changed the message.
        Wait(47);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ));
    }

    /// <summary>They don't know when the bomb was planted, so its timer shows the time left in the round.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Late_joiners_and_players_after_an_outage_see_the_remaining_time_of_the_bomb(bool isLateJoiner)
    {
        const float secondsLeft = 20.5f;
        // The round's clock must be set before the bomb is announced, because the timer of the
        // bomb is taken from it. After 0.2 seconds 20.3 are left, shown as 20, whereas a freshly
        // planted bomb would start at 45.
        SendFromMatch(NG_TIMER_ACK, secondsLeft);
        if (isLateJoiner)
            JoinLate();

        Host.Run(0.2);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 1);
        Assert.Equal(("20", true), (Panel.T_sec.Value, Panel.BlastingMissionTimer.IsShown));
    }
}

/// <summary>The red team has to reach an exit.</summary>
public class EscapeTests() : MissionFixture(MAP_INDEX.MAP_CLASSICSHANGHAI, Red)
{
    [Fact]
    public void A_marker_above_the_exit_shows_the_way()
    {
        string TextFrom(float distance)
        {
            // From 20.5 m, 18.5 remain and the text is 18M. From 1 m the result would be -1, and
            // the text stops at 0M.
            StandAt(Missions._EscapeMission.SafeZone!, distance);
            return Missions._EscapeMission.SafeZone!.GetBelow<WorldText>()!.Text;
        }

        // The marker subtracts two metres, and shows whole ones.
        Assert.Equal(("18M", "0M"), (TextFrom(20.5f), TextFrom(1)));
    }

    [Fact]
    public void Reaching_the_exit_is_reported_once_per_round()
    {
        // During the first three seconds of a round, nobody can escape.
        Host.Run(3);
        StandAt(Missions._EscapeMission.SafeZone!, 0.1f);
        Host.Run(0.3);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ESCAPE_DATA_RESULT, true)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)ESCAPE_DATA_RESULT, true);
        Assert.Equal((WeEscaped, 1), (Message, Own.PlayData.MissionCount));

        // The player still stands there when the next round starts.
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        // Still within the three seconds, so standing at the exit does nothing yet. With the next
        // 0.8 it is 3.3, and the single request shows that the new round allows a new escape.
        Host.Run(2.5);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        Host.Run(0.8);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
    }

    [Fact]
    public void A_player_who_starts_at_the_exit_escapes_only_once()
    {
        // If the player could escape during the first three seconds, the end of that time would allow a second escape.
        // The client counts an escape when it reports it.
        StandAt(Missions._EscapeMission.SafeZone!, 0.1f);
        // Four seconds at most, enough to get past the first three. Stopping at the first counted
        // escape lets the answer and the end of the round follow at once.
        for (var i = 0; i < 40 && Own.PlayData.MissionCount == 0; i++)
            Host.Run(0.1);

        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)ESCAPE_DATA_RESULT, true);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        // Longer than three seconds, with the player still at the exit between the rounds. One
        // second of the next round is then too short for a proper escape, so a count of 2 could
        // only come from a repeated one.
        Host.Run(5);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Host.Run(1);
        Assert.Equal(1, Own.PlayData.MissionCount);
    }
}

/// <summary>The red team has to steal a case and bring it home.</summary>
public class PlunderTests() : MissionFixture(MAP_INDEX.MAP_NERVEGAS, Red)
{
    static PlunderMission Plunder => Missions._PlunderMission;

    /// <summary>Picks up the case and checks the request.</summary>
    void TakeCase()
    {
        // The case lies on the ground, so the player has to look down at it. A short press is
        // enough, unlike planting. The request carries zeros as its place, and the case is not
        // taken until a test sends the answer.
        StandAt(Plunder.Object!, 1.2f, pitch: 45);
        HoldKey(0.1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PLUNDER_DATA_RUN, true, OwnId, 0f, 0f, 0f)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
    }

    [Fact]
    public void The_case_is_taken_dropped_on_death_and_delivered()
    {
        var home = Plunder.Object!.Transform.Position;
        TakeCase();
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)PLUNDER_DATA_RUN, true, OwnId, 0f, 0f, 0f);
        AssertParts.Equal((WeHaveCase, false, true, true),
            (Message, Plunder.Object.Active, Plunder.StartingPoint!.Active, Panel.PlunderImg.IsShown));

        const ushort nobody = 0;
        // Remembered before the death, since the client must report this place when it drops the
        // case.
        var place = Own.Transform.Position;
        SendDeath(OtherId, OwnId, killsOfKiller: 1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PLUNDER_DATA_RUN, false, nobody, place)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)PLUNDER_DATA_RUN, false, nobody, place);
        // Gives the case time to come to rest, which is why it may end up to half a metre from the
        // reported place.
        Host.Run(2);
        Assert.Equal(CaseDropped, Message);
        Assert.InRange(Vector3.Distance(place, Plunder.Object.Transform.Position), 0, 0.5);

        // A new round brings the case back to where it was first, without anybody carrying it. The
        // player died above and must be revived to take it again.
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        SendRevival(OwnId);
        Host.Run(1);
        Assert.InRange(Vector3.Distance(home, Plunder.Object.Transform.Position), 0, 0.1);
        // Discards what was sent until now, because TakeCase expects its own request to be the
        // only one of that kind.
        Datagrams();
        TakeCase();
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)PLUNDER_DATA_RUN, true, OwnId, 0f, 0f, 0f);
        StandAt(Plunder.StartingPoint, 1.6f);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PLUNDER_DATA_RESULT, true)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
    }

    [Fact]
    public void A_player_who_takes_the_case_too_late_delivers_nothing()
    {
        TakeCase();
        // Both players reached for the case and the answer gives it to the other one. Standing at
        // the delivery point must then send nothing, and the icon for carrying the case stays
        // hidden.
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)PLUNDER_DATA_RUN, true, OtherId, 0f, 0f, 0f);
        StandAt(Plunder.StartingPoint!, 1.6f);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        Assert.False(Panel.PlunderImg.IsShown);
    }
}
