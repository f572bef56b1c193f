using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A match over a connection with a round trip of 80 ms and 2% packet loss.</summary>
public class SlowLinkTests : ServerMatchFixture
{
    readonly EmulatedNetwork network;

    public SlowLinkTests() : base(EGameModeType.MODETYPE_TEAMSLAYER)
    {
        network = UseNetwork();
        Start();
        network.RoundTrip = 0.08;
        network.LostShare = 0.02;
        Play(1);
    }

    static (bool IsCrouched, bool IsWalking) Posture => (Own._PlayerSit!.IsSit, Own.Move!.IsWalk);

    static Gun Gun => (Gun)Own.Inven!.CurrentWeapon!;

    void SetHeld(Key key, bool isHeld)
    {
        if (isHeld)
            Player.Press(key);
        else
            Player.Release(key);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void The_player_crouches_and_walks_as_the_keys_are_held(int framesPerSecond)
    {
        network.LostShare = 0;
        Player.Press(Key.C);
        Play(0.05, framesPerSecond);
        Player.Press(Key.LeftShift);
        Play(0.5, framesPerSecond);
        Assert.Equal((true, true), Posture);

        network.Disturb(Mishap.Lost, NG_GAME_PROTOCOL_SIT_WALK_REQ);
        Player.Release(Key.C);
        Player.Release(Key.LeftShift);
        // The next request follows after 0.3 s.
        Play(1, framesPerSecond);
        Assert.Equal((false, false), Posture);

        network.LostShare = 0.02;
        // Random changes in quick succession. After every fifth one, the keys stay as they are until all is settled.
        var random = new Random(3);
        var isCrouchHeld = false;
        var isWalkHeld = false;
        for (var change = 1; change <= 100; change++)
        {
            isCrouchHeld ^= random.Next(2) == 0;
            isWalkHeld ^= random.Next(2) == 0;
            SetHeld(Key.C, isCrouchHeld);
            SetHeld(Key.LeftShift, isWalkHeld);
            if (change % 5 != 0)
            {
                Play(random.NextDouble() * 0.2, framesPerSecond);
                continue;
            }

            Play(1.5, framesPerSecond);
            Assert.Equal((change, isCrouchHeld, isWalkHeld), (change, Posture.IsCrouched, Posture.IsWalking));
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void The_server_knows_where_a_player_has_stopped(int framesPerSecond)
    {
        Key[] directions = [Key.W, Key.D, Key.S, Key.A];
        for (var i = 0; i < 60; i++)
        {
            // Otherwise the client would give up after half a minute without any message.
            SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
            Player.Press(directions[i % 4]);
            Play(0.3, framesPerSecond);
            Player.Release(directions[i % 4]);
            var lastReport = Play(0.6, framesPerSecond).FindLast(d => NameOf(d) == "NG_GAME_PROTOCOL_MOVE_REQ")!;
            // The position follows the player's id.
            var fields = FieldsOf(lastReport).AsSpan(2);
            var reported = new Vector3(BitConverter.ToSingle(fields), BitConverter.ToSingle(fields[4..]),
                BitConverter.ToSingle(fields[8..]));
            Assert.True(Vector3.Distance(reported, Own.Transform.Position) < 0.01f,
                $"stop {i}: reported {reported}, stands at {Own.Transform.Position}");
        }
    }

    [Fact]
    public void A_lost_reload_request_is_repeated_and_the_aim_key_works_again()
    {
        // true: the key is pressed. false: the player's own client doesn't ignore the answer.
        int CountReloads(List<string> datagrams) =>
            datagrams.Count(d => d == Sent(NG_GAME_PROTOCOL_INPUT_REQ, OwnId, (int)KeyEvent.Reload, true, false));

        // Firing with an empty magazine reloads.
        network.LostShare = 0;
        Gun.CurrentMagazine = 0;
        Player.Press(Key.MouseLeft);
        Assert.Equal(1, CountReloads(Play(0.5)));
        Player.Release(Key.MouseLeft);
        Play(4);
        Assert.Equal((30, false), (Gun.CurrentMagazine, InputBlock.DoReloading));

        // The first request is lost. The second one follows after 0.5 s, and its answer starts the reload.
        Gun.CurrentMagazine = 10;
        network.Disturb(Mishap.Lost, NG_GAME_PROTOCOL_INPUT_REQ);
        Player.Press(Key.R);
        Play(0.7);
        Assert.True(Gun.m_reloadBlock);
        Play(4);
        Assert.Equal(30, Gun.CurrentMagazine);

        // Both requests are lost. The client gives up after 1 s, so the gun isn't reloaded, but can aim again.
        Player.Release(Key.R);
        Gun.CurrentMagazine = 10;
        network.Disturb(Mishap.Lost, NG_GAME_PROTOCOL_INPUT_REQ);
        network.Disturb(Mishap.Lost, NG_GAME_PROTOCOL_INPUT_REQ);
        Player.Press(Key.R);
        Play(1.1);
        Player.Press(Key.MouseRight);
        Play(0.1);
        Assert.Equal((10, true), (Gun.CurrentMagazine, Gun.isAssist));
    }

    [Fact]
    public void After_long_aiming_the_player_can_still_change_the_weapon()
    {
        network.RoundTrip = network.LostShare = 0;
        Player.Press(Key.MouseRight);
        Play(12);
        Assert.True(Gun.isAssist);
        Player.Press(Key.Digit2);
        Play(3);
        Assert.Equal((Own.Inven!.Weapons[MatchSlot.Secondary], false, false, false),
            (Gun, InputBlock.Fire, InputBlock.Reload, InputBlock.Change));
    }
}
