using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A match over a connection with a round trip of 80 ms and 2% packet loss.</summary>
public class SlowLinkTests : ServerMatchFixture
{
    public SlowLinkTests() : base(EGameModeType.MODETYPE_TEAMSLAYER)
    {
        Start();
        RoundTrip = 0.08;
        LostShare = 0.02;
        Play(1);
    }

    static (bool IsCrouched, bool IsWalking) Posture => (Own._PlayerSit!.IsSit, Own.Move!.IsWalk);

    static Gun Gun => (Gun)Own.Inven!.CurrentWeapon!;

    void Set(Key key, bool isHeld)
    {
        if (isHeld)
            Player.Press(key);
        else
            Player.Release(key);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void The_player_crouches_and_walks_as_the_keys_are_held(int rate)
    {
        Player.Press(Key.C);
        Play(0.05, rate);
        Player.Press(Key.LeftShift);
        Play(0.5, rate);
        Assert.Equal((true, true), Posture);

        LostRequests = 1;
        Player.Release(Key.C);
        Player.Release(Key.LeftShift);
        Play(0.5, rate);
        Assert.Equal((false, false), Posture);

        var random = new Random(3);
        var (crouch, walk) = (false, false);
        for (var i = 0; i < 100; i++)
        {
            crouch ^= random.Next(2) == 0;
            walk ^= random.Next(2) == 0;
            Set(Key.C, crouch);
            Set(Key.LeftShift, walk);
            Play(i % 5 < 4 ? random.NextDouble() * 0.2 : 1.5, rate);
            if (i % 5 == 4)
                Assert.Equal((i, crouch, walk), (i, Posture.IsCrouched, Posture.IsWalking));
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void The_server_knows_where_a_player_has_stopped(int rate)
    {
        Key[] ways = [Key.W, Key.D, Key.S, Key.A];
        for (var i = 0; i < 60; i++)
        {
            Player.Press(ways[i % 4]);
            Play(0.3, rate);
            Player.Release(ways[i % 4]);
            var last = Play(0.6, rate).FindLast(d => d.StartsWith("NG_GAME_PROTOCOL_MOVE_REQ "))!;
            var fields = FieldsOf(last).AsSpan(2);
            var told = new Vector3(BitConverter.ToSingle(fields), BitConverter.ToSingle(fields[4..]),
                BitConverter.ToSingle(fields[8..]));
            Assert.True(Vector3.Distance(told, Own.Transform.Position) < 0.01f,
                $"stop {i}: seen {told}, stands at {Own.Transform.Position}");
        }
    }

    [Fact]
    public void A_lost_reload_request_is_repeated_and_the_aim_key_works_again()
    {
        int Requests(List<string> heard) =>
            heard.Count(d => d == Sent(NG_GAME_PROTOCOL_INPUT_REQ, OwnId, (int)KeyEvent.Reload, true, false));
        LostShare = 0;
        Gun.CurrentMagazine = 0;
        Player.Press(Key.MouseLeft);
        Assert.Equal(1, Requests(Play(0.5)));
        Player.Release(Key.MouseLeft);
        Play(4);
        Assert.Equal((30, false), (Gun.CurrentMagazine, InputBlock.DoReloading));

        Gun.CurrentMagazine = 10;
        LostRequests = 1;
        Player.Press(Key.R);
        Play(0.7);
        Assert.True(Gun.m_reloadBlock);
        Play(4);
        Assert.Equal(30, Gun.CurrentMagazine);

        Player.Release(Key.R);
        Gun.CurrentMagazine = 10;
        LostRequests = 2;
        Player.Press(Key.R);
        Play(1.1);
        Player.Press(Key.MouseRight);
        Play(0.1);
        Assert.Equal((10, true), (Gun.CurrentMagazine, Gun.isAssist));
    }
}
