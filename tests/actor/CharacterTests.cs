using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Characters in practice mode, where hits count at once and no server answers.</summary>
public class CharacterTests() : PracticeFixture(dummies: 3)
{
    const int FullHealth = 100;

    static Character Dummy(int index) => InGameReceive.Find((ushort)(Training.FirstId + index))!;

    static void Hit(Character target, string bone, int damage) =>
        target._HitBox.First(h => h.Name == bone).Damage(damage, Vector3.UnitZ, Own, "KESTREL 7");

    [Fact]
    public void Each_member_gets_one_character()
    {
        // The player and three targets.
        Assert.Equal(4, PoolingManager.Character.GetList().Count);
        Assert.True(Dummy(0).IsDummy);

        // There is no character for an id that is in use, or without a model.
        const ushort man = 1001, woman = 1002, noModel = 9, freeId = 50;
        var place = Dummy(0).StartPosition!;
        Assert.Null(Create(Dummy(0).Id, man));
        Assert.Null(Create(freeId, noModel));
        var ann = Create(freeId, woman)!;
        Assert.Equal((Character.Gender.Woman, "Ann"), (ann._Gender, ann.Nickname));
        Assert.Equal(FullHealth, ann.Status.Current.HP);
        Assert.Equal(place.Position, ann.Transform.Position);
        Assert.Empty(Errors);

        // In these records, "country" is the number of the character.
        Character? Create(ushort id, ushort model) => Character.CreateCharacter(
            new KX_GAMEROOM_USERINFO { id = id, country = model, nickname = "Ann" }, place, _isMine: false);
    }

    [Fact]
    public void A_target_takes_damage_dies_once_and_respawns()
    {
        var dummy = Dummy(0);
        var kills = new List<(ushort Killer, ushort Dead)>();
        InGameReceive.KillEvent += (killer, dead, _, _) => kills.Add((killer, dead));

        Hit(dummy, "Bip01 Spine2", 25);
        Assert.Equal(FullHealth - 25, dummy.Status.Current.HP);

        // The first of these shots is deadly. Neither the second one nor a message of the server kills again.
        Hit(dummy, "Bip01 Head", 75);
        Hit(dummy, "Bip01 Head", 75);
        dummy.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        Assert.Equal([(Own.Id, dummy.Id)], kills);
        Assert.Equal(1, Own.PlayData.HeadShotKill);

        // The body falls down.
        var head = dummy.Head.Position.Y;
        Host.Run(2);
        Assert.True(dummy.Status.IsDeath);
        Assert.InRange(head - dummy.Head.Position.Y, 1.2f, 1.8f);

        // Five seconds after its death, the target is back.
        Host.Run(3.2);
        Assert.Equal(FullHealth, dummy.Status.Current.HP);
        Assert.False(dummy.Status.Current.Invincibility);
        Assert.InRange(dummy.Head.Position.Y, head - 0.1f, head + 0.1f);
        Assert.Equal(dummy.StartPosition!.Position, dummy.Transform.Position);
        Hit(dummy, "Bip01 Pelvis", FullHealth);
        Assert.Equal(2, kills.Count);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Shots_hit_bones_of_living_and_dead_characters()
    {
        var dummy = Dummy(0);
        Host.Run(0.5);
        Assert.Equal("Bip01 Head", Shoot("Bip01 Head"));
        Assert.Equal("Bip01 Spine2", Shoot("Bip01 Spine2"));
        Assert.Equal("Bip01 L Calf", Shoot("Bip01 L Calf"));
        Hit(dummy, "Bip01 Spine2", FullHealth);
        Host.Run(3);
        Assert.StartsWith("Bip01", Shoot("Bip01 Spine2"));

        // From behind and slightly above.
        string Shoot(string bone)
        {
            var (low, high) = dummy._HitBox.First(h => h.Name == bone).Get<Collider>()!.Bounds;
            var middle = (low + high) / 2;
            var direction = dummy.Transform.Forward - Vector3.UnitY * 0.2f;
            Assert.True(Physics.Ray(middle - direction, direction, out var hit, 3, PersonModel.AttackLayer));
            Assert.Same(dummy, hit.Collider.Get<HitBox>()!.Owner);
            return hit.Collider.Name;
        }
    }

    [Fact]
    public void Deadly_water_kills_a_respawned_player()
    {
        var start = Place;
        var aboveWater = new Vector3(23, 1, -22);
        Own.SetPosition(aboveWater);
        Assert.True(Host.RunUntil(() => Own.Status.IsDeath, 5));
        Assert.Equal(1, Own.PlayData.DeadCount);

        // The camera stays above the water, even when the player looks up.
        Own._PlayerCamera!.RotateValue(x: -70, y: 0);
        Host.Run(2);
        Assert.True(Own._PlayerCamera.Transform.Position.Y > 0);
        // The player respawns at the start, and the water doesn't kill them again.
        Assert.True(Host.RunUntil(() => Own.Status.IsAlive, 6));
        Host.Run(1);
        Assert.Equal(start, Place);
        Assert.Equal(1, Own.PlayData.DeadCount);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_local_player_s_body_only_casts_a_shadow_while_alive()
    {
        const string onlyShadow = "Invisible/InvisibleShadowCaster";
        IEnumerable<string> Shaders() =>
            Own.Transform.Owner.GetAllBelow<SkinnedRenderer>().Select(r => r.Materials[0].Shader).Distinct();
        Assert.Equal([onlyShadow], Shaders());
        Own.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        Assert.DoesNotContain(onlyShadow, Shaders());
        Host.Run(6);
        Assert.True(Own.Status.IsAlive);
        Assert.Equal([onlyShadow], Shaders());
    }

    [Fact]
    public void Nothing_is_simulated_while_sending_is_disabled()
    {
        // The player wants to crouch.
        const float standing = 0, crouched = 1;
        Player.Press(Key.C);
        InGameSend.ReadyToSend = false;
        Host.Run(1);
        Assert.Equal(standing, Own._PlayerSit!.m_sitValue);
        InGameSend.ReadyToSend = true;
        Host.Run(1);
        Assert.Equal(crouched, Own._PlayerSit!.m_sitValue);
    }

    [Fact]
    public void Team_members_names_show_distance_and_hit_points()
    {
        var friend = Dummy(0);
        friend.SetNicknameColorByTeam(Character.FriendColor);
        friend.SetActiveNickNameUI(true);
        // The tag shows half of the real distance.
        friend.SetPosition(Place + new Vector3(0, 0, 12.34f), default);
        // Other characters return to their last reported position, so report the new one.
        friend.Move!.OtherTick(friend.Transform.Position, default, default);
        friend.Status.Current.HP = 57;
        Host.Run(0.5);
        Assert.Matches(@"^dummy0\[6(\.\d)?m\]\n\[57\]$", friend.m_NickText!.Text);
        // The scale of the tag increases from 0.15 at 5 metres to 0.6 at 20 metres.
        Assert.InRange(friend.m_NickText.Transform.LocalScale.X, 0.36f, 0.38f);
        friend.Status.Current.HP = 0;
        Host.Run(0.3);
        Assert.Equal("", friend.m_NickText.Text);
        friend.Status.Current.HP = 57;
        Host.Run(0.3);
        Assert.NotEqual("", friend.m_NickText.Text);
    }
}
