/*
 * Checks volume, pitch and length of the sounds that a client plays when messages from the servers
 * reach it. The constructor starts a team match and puts the two players 30 m apart, so distance
 * counts in each case. A test opens its recorder first, then sends messages, lets time run and
 * looks at what was played.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>What the player hears of a fight.</summary>
public class MatchSoundTests : ServerMatchFixture
{
    const int Distance = 30;

    public MatchSoundTests() : base(EGameModeType.MODETYPE_TEAMSLAYER)
    {
        Start();
        Own.SetPosition(default);
        Other.SetPosition(new Vector3(0, 0, Distance));
        Host.Run(1);
    }

    [Theory]
    [InlineData(OwnId, OtherId, 1, 1)]
    [InlineData(OtherId, OwnId, 1, 0.65f)]
    // Fights of others can only be heard up to 10 m.
    [InlineData(OtherId, OtherId, 0, 1)]
    public void Hitting_being_hit_and_the_hits_of_others_sound_different(
        ushort shooter, ushort target, float volume, float pitch)
    {
        // The other player died and was hit before, so all effects are used again.
        using var recorder = new SoundRecorder(Host);
        Hit(OtherId, OwnId);
        Hit(OwnId, OtherId);
        // This second belongs to an earlier run, so the sounds of the two hits above are not among
        // those of the 0.3 seconds below.
        recorder.Run(1);

        Hit(shooter, target);
        var hit = Assert.Single(recorder.Run(0.3), p => p.Name.StartsWith("hit"));
        Assert.Equal(volume, hit.Volume);
        Assert.Equal(pitch, hit.Pitch);
    }

    [Theory]
    [InlineData(OwnId, OtherId)]
    [InlineData(OtherId, OwnId)]
    public void The_sound_of_a_reload_ends_when_the_player_dies(ushort victim, ushort killer)
    {
        using var recorder = new SoundRecorder(Host);
        InGameReceive.Find(victim)!.Inven!.CurrentWeapon!.ReloadReceive();
        recorder.Run(0.5);
        SendDeath(killer, victim, killsOfKiller: 1);
        recorder.Run(1);
        var reload = Assert.Single(recorder.Playbacks, p => p.Name.EndsWith("_reload"));
        // Recording continues for a second after the death, so a reload that outlived the player
        // would exceed the 0.6 seconds that the tolerance allows.
        Assert.Equal(0.5, reload.Duration, 0.1);
    }

    static void Hit(ushort shooter, ushort target)
    {
        const int rays = 1, hitPoints = 900, layer = 0;
        const bool isHead = false;
        // The impact is where the target stands, 30 m from the listener if Other is hit.
        var place = InGameReceive.Find(target)!.Transform.Position;
        SendFromMatch(NG_GAME_PROTOCOL_FIRE_ACK, shooter, InGameReceive.Find(shooter)!.Inven!.CurrentWeapon!.OriginName,
            rays, target, hitPoints, isHead, Vector3.UnitZ, place, Vector3.UnitZ, "Bip01 Spine2", layer);
    }
}
