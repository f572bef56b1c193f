using System.Numerics;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>Hit points, death and respawn as the server reports them, in a match with rounds.</summary>
public class LifeTests : ServerMatchFixture
{
    public LifeTests() : base(EGameModeType.MODETYPE_TEAM) => Start();

    [Fact]
    public void The_server_sets_the_remaining_hit_points()
    {
        Own.NormalDamage(hp: 60, force: default, Other);
        Assert.Equal(60, Own.Status.Current.HP);
        Own.NormalDamage(hp: 120, force: default, shooter: null);
        Assert.Equal(120, Own.Status.Current.HP);
        const int remaining = 40;
        Own.Damage(remaining, default, null, Other, HitBox.Part.Body, "TERN");
        Assert.Equal(remaining, Own.Status.Current.HP);

        // Nobody dies between rounds. The client never reports a death itself.
        InGameObject.DeathBlock = true;
        Own.NormalDamage(hp: 0, force: default, Other);
        Assert.Equal(remaining, Own.Status.Current.HP);
        Assert.DoesNotContain(Datagrams(), d => d.StartsWith("NG_GAME_PROTOCOL_KILL_INFO_REQ"));
    }

    [Fact]
    public void Hitting_an_enemy_before_another_player_kills_it_counts_as_an_assist()
    {
        const ushort thirdPlayer = 99;
        Other.NormalDamage(hp: 60, force: default, Own);
        Other.ReceiveOtherDeath(isHeadshot: true, thirdPlayer);
        Assert.Equal(1, Own.Status.Profile.Assist);
        Assert.Equal(0, Own.PlayData.HeadShotKill);

        // In the next life, the player hasn't hit the enemy, so there is no assist. A headshot only counts for the
        // player if the server names them as the killer.
        Other.Revive(0);
        Host.Run(0.1);
        Other.ReceiveOtherDeath(isHeadshot: true, thirdPlayer);
        Other.ReceiveOtherDeath(isHeadshot: true, OwnId);
        Assert.Equal(1, Own.Status.Profile.Assist);
        Assert.Equal(1, Own.PlayData.HeadShotKill);
    }

    [Fact]
    public void A_driver_who_dies_in_a_crash_gets_no_praise_for_a_headshot()
    {
        var display = InGameUI.instance!;
        Own.ReceiveOtherDeath(isHeadshot: true, OwnId);
        Assert.False(display.killCall.Active);
        Other.ReceiveOtherDeath(isHeadshot: true, OwnId);
        Assert.True(display.killCall.Active);
    }

    [Fact]
    public void Players_respawn_on_their_team_s_side_and_are_protected_briefly()
    {
        foreach (var character in new[] { Own, Other })
        {
            var place = character.StartPosition!.Position;
            character.SetPosition(place + new Vector3(3, 0, 0));
            character.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
            // Shots can't harm a dead character. After the respawn, this continues for 0.2 seconds.
            Assert.True(character.Status.Current is { Invincibility: true, HP: 0 });

            // In modes with teams, the number of a spawn point isn't used. The player is back in the next frame.
            character.Revive(77);
            Assert.True(character.Status.IsDeath);
            Host.Step();
            Assert.True(character.Status.Current is { Invincibility: true, HP: 100 });
            Assert.InRange(Vector3.Distance(place, character.Transform.Position), 0, 0.1f);
            Host.Run(0.3);
            Assert.False(character.Status.Current.Invincibility);
        }

        Assert.Empty(Errors);
    }

    [Fact]
    public void Dead_players_do_not_follow_spectators()
    {
        Other.PlayData.TeamFlag = Own.GetTeamFlag();
        Character.CreateObserverCahracter(new KX_GAMEROOM_USERINFO { id = 20, nickname = "Eye" }, Own.StartPosition!,
            _isMine: false, Own.GetTeamFlag());
        Own.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        for (var i = 0; i < 3; i++)
        {
            Own._PlayerCamera!.FollowNext();
            Assert.Same(Other, Own._PlayerCamera.m_target);
        }
    }

    [Fact]
    public void A_dead_player_s_weapon_can_be_taken_with_the_right_perk()
    {
        // The other player holds another gun. Set only fills the slot, so they switch away and back.
        const string gun = "BITTERN 60";
        Host.Run(1.5);
        Other.Inven!.Set(gun, MatchSlot.Primary, enchant_grade: 0);
        Other.Inven.Receive(KeyEvent.Weapon2);
        Host.Run(2);
        Other.Inven.Receive(KeyEvent.Weapon1);
        Host.Run(2);
        Own.SetPosition(Other.Transform.Position + new Vector3(0.5f, 0, 0.5f));

        // Whether the button for picking up is shown.
        bool CanTake()
        {
            Host.Step();
            return Own.m_InGameUI!.pickupBtn.Active;
        }

        Assert.False(CanTake());
        Own.Status.Current.IsWeaponSupport = true;
        Assert.False(CanTake());
        Other.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        Assert.True(CanTake());

        InputManager.GetDown[(int)KeyEvent.PickUp] = true;
        Datagrams();
        Host.Step();
        Assert.Contains(Datagrams(), d => d.StartsWith($"NG_GAME_PROTOCOL_ALL_AROUND_REQ {(byte)PickUp:X2}"));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)PickUp, OwnId, OtherId, gun);
        Host.Run(3);
        Assert.Equal(gun, Own.Inven!.CurrentWeapon!.OriginName);
        Assert.False(CanTake());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dead_player_s_grenade_can_not_replace_a_gun()
    {
        Own.Status.Current.IsWeaponSupport = true;
        Own.SetPosition(Other.Transform.Position + new Vector3(0.5f, 0, 0.5f));
        Other.Inven!.Receive(KeyEvent.Weapon4);
        Host.Run(2);
        Assert.IsType<Grenade>(Other.Inven.CurrentWeapon);
        Other.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        Host.Run(1);
        Assert.False(Own.m_InGameUI!.pickupBtn.Active);
    }

    [Fact]
    public void A_player_who_leaves_takes_name_tag_and_weapon_along()
    {
        var name = Other.m_nickUI!;
        var weapon = Other.Inven!.CurrentWeapon!;
        Other.Remove();
        Host.Step();
        Assert.True(name == null);
        Assert.False(weapon.Transform.Owner.Active);
        Assert.Null(InGameReceive.Find(OtherId));
    }
}
