using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// Damage and death. The server decides about hit points, except in practice and in the tutorial, where a hit
// takes effect at once.
public partial class Character
{
    /// <summary>The number of deaths that ends the tutorial's match.</summary>
    const int TutorialDeaths = 3;

    /// <summary>The speed that a fatal hit gives to the whole body, in metres per second.</summary>
    const float HitSpeed = 1.6f;

    /// <summary>The additional speed of the body part that was hit, in metres per second.</summary>
    const float HitPartSpeed = 3;

    /// <summary>The downward speed of a body whose knees give way.</summary>
    const float SinkSpeed = 1.5f;

    /// <summary>The direction of the last hit.</summary>
    Vector3 hitDirection;

    /// <summary>The body part of the last hit.</summary>
    Body? hitBody;

    /// <summary>Whether hits take effect at once.</summary>
    static bool HasNoServer => Util.IsTraining() || Tutorial.IsTutorial();

    /// <summary>A hit on a body part.</summary>
    /// <param name="damage">The hit points after the hit; in practice and in the tutorial the damage.</param>
    public override void Damage(int damage, Vector3 force, Body? rig, Character? shooter,
        HitBox.Part part, string shotWeapon)
    {
        if (Status.Current.HP == 0)
            return;

        if (!HasNoServer)
            damage = Status.Current.HP - damage;

        base.Damage(damage, force, rig, shooter, part, shotWeapon);
        hitDirection = force;
        hitBody = rig;
        // Without a server, this message returns to the client as its own answer, which calls ReceiveOtherDeath.
        var mustReportDeath = Util.IsTraining() || (IsDummy && Tutorial.IsTutorial());
        if (Status.IsDeath && mustReportDeath)
            InGameSend.SendKillInfo(shooter.OrNull()?.Id ?? 0, Id, shotWeapon, part == HitBox.Part.Head);
        else
            RememberHit(shooter);

        ShowHit(damage, shooter);
    }

    /// <summary>Damage without a body part.</summary>
    /// <param name="hp">The hit points after the hit.</param>
    public void NormalDamage(int hp, Vector3 force, Character? shooter)
    {
        if (Status.Current.HP == 0)
            return;

        var damage = Status.Current.HP - hp;
        base.Damage(damage, force, rig: null, shooter: null, HitBox.Part.None, shotWeapon: "");
        hitDirection = force;
        hitBody = null;
        RememberHit(shooter);
        ShowHit(damage, shooter);
    }

    /// <summary>
    /// Called when the server repeats the current hit points, because the message about a hit or a potion may have been
    /// lost.
    /// </summary>
    public void CorrectHitPoints(int hp)
    {
        var known = Status.Current.HP;
        if (hp < known)
        {
            NormalDamage(hp, force: default, shooter: null);
            return;
        }

        // A character that has died comes back by another message.
        if (hp == known || HasDied)
            return;

        Status.Current.HP = hp;
        if (IsMine)
            m_InGameUI.OrNull()?.hpUI.UpHPBar(hp);
    }

    void RememberHit(Character? shooter)
    {
        if (shooter == null || shooter == this)
            return;

        hitBy.Add(shooter);
        if (!IsMine && shooter == MyPlayer)
            m_hitMine = true;
    }

    /// <summary>The enemies who hit this character during its last life, except its killer.</summary>
    public IEnumerable<Character> HelpersOf(Character? killer) =>
        hitBy.Where(c => c != null && c != killer && IsEnemy(c));

    bool IsEnemy(Character other) =>
        other.GetTeamFlag() == eTEAMFLAG.INDIVIDUAL || other.GetTeamFlag() != GetTeamFlag();

    /// <summary>Shows the local player that they were hit, and from which direction.</summary>
    void ShowHit(int damage, Character? shooter)
    {
        const float shake = 0.1f;

        if (!IsMine)
            return;

        _PlayerCamera.OrNull()?.Shake(shake);
        if (m_InGameUI.OrNull() is { } display)
        {
            // Gas is recognised by its damage.
            display.Damage(damage == GrenadeRules.GasDamage);
            if (shooter != null && shooter != this)
            {
                var direction = Vector3.Normalize(shooter.Transform.Position - Transform.Position);
                var angle = MathF.Acos(Math.Clamp(Vector3.Dot(direction, Transform.Forward), -1, 1));
                var isLeft = Vector3.Dot(direction, Transform.Right) < 0;
                display.SetAttakedPos(angle / MathF.PI, isLeft);
            }
        }

        if (Util.IsSurvivorMode() && Status.IsDeath)
            Die();
    }

    /// <summary>Called when the server reports this character's death.</summary>
    /// <param name="shooter">The id of the killer; 0 for none.</param>
    public void ReceiveOtherDeath(bool isHeadshot, ushort shooter)
    {
        Die();
        Off_Buff_Effect_All();
        if (MyPlayer.OrNull() is not { } player)
            return;

        if (shooter != player.Id)
        {
            if (m_hitMine)
                player.Status.Profile.Assist++;

            return;
        }

        if (isHeadshot)
        {
            player.PlayData.HeadShotKill++;
            // Drivers who crash die as if they had hit their own head.
            if (!IsMine)
                player.m_InGameUI.OrNull()?.SetKillMarkUI(isHead: true);
        }

        if (!IsMine)
            player.m_event.Kill();
    }

    /// <summary>
    /// Called when the character was dead before the local player joined the match. Once it has respawned here, this
    /// can only be old: the client hears of each later death when it happens.
    /// </summary>
    /// <param name="position">Where it died.</param>
    public void DieBeforeArrival(Vector3 position)
    {
        if (hasRespawned || HasDied)
            return;

        SetPosition(position);
        Die();
    }

    /// <summary>Runs once per life.</summary>
    void Die()
    {
        // After a stall, a respawn and the next death can arrive together.
        startLife?.Invoke();
        if (HasDied)
            return;

        HasDied = true;
        Status.Current.HP = 0;
        if (Util.IsSurvivorMode())
            EndSurvivalActions();

        StartRoutine(Fall());
        Status.Current.Invincibility = true;
        if (Tutorial.IsTutorial())
            CountTutorialDeath();

        if (Util.IsTraining())
            StartRoutine(ReviveLater());

        (Inven?.CurrentWeapon.OrNull() as Gun)?.StopReloadSound();
        if (Effect.Create("Sound3D", _Gender == Gender.Man ? "vx1_hitbody_man" : "vx1_hitbody_girl") is { } scream)
            scream.Transform.Position = Transform.Position;

        if (IsMine)
            DieAsLocalPlayer();
        else if (m_controller != null)
            m_controller.Enabled = false;

        IEnumerator Fall()
        {
            var speed = FallSpeed();
            yield return null;
            IsKinematic(false);
            foreach (var body in m_rigidbodys)
                body.Velocity = speed;

            if (hitBody != null)
                hitBody.Velocity += Direction(hitDirection) * HitPartSpeed;
        }

        IEnumerator ReviveLater()
        {
            yield return Wait.Seconds(StatusSystem.ReviveTime);
            Revive(IsDummy ? Id - Training.FirstId : 0);
        }
    }

    /// <summary>Running characters fall forward, and everybody falls away from the shooter.</summary>
    Vector3 FallSpeed()
    {
        // The feet are slowed down by the ground.
        const float remainingSpeed = 0.5f;
        var movement = Move.OrNull()?.m_currentDir ?? default;
        var direction = Transform.Right * movement.X + Transform.Forward * movement.Z;
        var run = direction * (Status.Current.MoveSpeed * remainingSpeed);
        return run + Direction(hitDirection) * HitSpeed - Vector3.UnitY * SinkSpeed;
    }

    static Vector3 Direction(Vector3 vector) => vector.LengthSquared() > 0 ? Vector3.Normalize(vector) : default;

    static void CountTutorialDeath()
    {
        var count = ++Tutorial.Instance.TargetDeath;
        MyPlayer.OrNull()?.m_InGameUI.OrNull()?.miniScoreUI.OrNull()?.SingleUI.OrNull()?.SetTutorialCount(count);
        if (count != TutorialDeaths || UIManager.instance.GetUI<Tutorial_Manager>(true) is not { } guide)
            return;

        guide.Owner.SetActive(true);
        guide.IngameStageEnd();
    }

    /// <summary>The local player sees their own body from outside.</summary>
    void DieAsLocalPlayer()
    {
        MaterialOrigin(false);
        Inven?.DeathMine();
        MissionManager.Instance.DeathDuringMission();
        if (Inven?.CurrentWeapon.OrNull() is Sniper rifle)
            rifle.Zoom(false);

        LowerGun();
        if (m_InGameUI.OrNull() is { } display)
        {
            // The parameter stands for poison.
            display.Damage(isPosition: false);
            display.Death();
        }

        _PlayerCamera.OrNull()?.Death();
    }

    void LowerGun() => (Inven?.CurrentWeapon.OrNull() as Gun)?.LowerGun();

    /// <summary>Ends this character's buffs in survival.</summary>
    public void Off_Buff_Effect_All() => BuffManager.Turn_All_Effects();
}
