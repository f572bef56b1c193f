/*
 * Applies the match server's messages to the characters, weapons and clock of the running match,
 * or passes them on as events. A typical handler reads its fields in message order, looks up the
 * character with Find and gives up quietly if there is none, since a message can name somebody who
 * isn't in the scene. Handlers for lists check the count against the packet before they read the
 * entries. Movement and animations are applied only to other players' characters, whereas hits,
 * kills and damage also reach the local one.
 */
using System.Numerics;

namespace Ironveil.Client;

// Messages of the match server about the actions of all players.
public static partial class InGameReceive
{
    /// <summary>How far the local clock may differ from the server's, in seconds.</summary>
    const int MaxClockDrift = 5;

    /// <summary>
    /// Shown both when the server has dropped the local player and when the lobby server refuses a
    /// late join.
    /// </summary>
    const int LeftMatchText = 2111;

    public static void DedicateServerConnectSuccess(Packet packet)
    {
        packet.Read(out ushort id);
        DediServerConnectSuccessEvent?.Invoke(id);
    }

    public static void UpdateLatency(Packet packet)
    {
        packet.Read(out float secondsLeft);
        // Must be read before CheckLatency_End, so that the difference below spans the time from
        // the previous answered probe to this one. With an interval of 2 seconds the limit is 3: a
        // gap of 2 is normal, and one of 4 means that a probe went unanswered.
        var lastAnswered = GameNet.Instance.AnsweredProbeTime;
        GameNet.Instance.CheckLatency_End();
        // If a probe in between had no answer, the server may have missed where the player has stopped, too.
        if (GameNet.Instance.AnsweredProbeTime - lastAnswered > 1.5 * Ingame.LatencyInterval)
            Character.MyPlayer.OrNull()?.Move.OrNull()?.ReportRestAgain();

        if (InGameUI.instance is not { } display)
            return;

        display.UpdateLatency(GameNet.Instance.Latency);
        if (display.miniScoreUI is not { } score)
            return;

        // The message that starts the clock may have been lost.
        var isRunning = InGameSend.ReadyToSend && !InputBlock.All;
        // A clock that is off starts only while the player can act and time is left. Otherwise it
        // is corrected from a difference of 5 seconds on; smaller ones stay, so the display
        // doesn't jump. timeValue counts the elapsed time: with a GameTime of 300, a RemainTime of
        // 100 and 92.7 seconds left, the difference is 8 and timeValue becomes 300 - 92 = 208.
        if (!score.isTimerOn && isRunning && secondsLeft > 0)
            score.StartTimeUI(secondsLeft);
        else if (MathF.Abs(score.RemainTime - (int)secondsLeft) >= MaxClockDrift)
            score.timeValue = score.GameTime - (int)secondsLeft;
    }

    public static void Fire(Packet packet)
    {
        const int minHitLength = 48;
        packet.Read(out ushort id);
        packet.Read(out string weapon);
        packet.Read(out int count);
        // The count is checked before it sets the size of the arrays, so one that the packet can't
        // hold ends the handler without allocating them.
        if (Find(id) is not { Inven: { } inventory } shooter || !packet.CanHold(count, minHitLength))
            return;

        var targets = new ushort[count];
        var hitPoints = new int[count];
        var layers = new int[count];
        var boxes = new string[count];
        var directions = new Vector3[count];
        var points = new Vector3[count];
        var normals = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            packet.Read(out targets[i]);
            packet.Read(out hitPoints[i]);
            // Not used, but it has to be read to reach the direction.
            packet.Read(out bool _);
            packet.Read(out directions[i]);
            packet.Read(out points[i]);
            packet.Read(out normals[i]);
            packet.Read(out boxes[i]);
            packet.Read(out layers[i]);
        }

        // Determined before ChangeWeapon, which may replace the current weapon. Having no weapon
        // at all doesn't count as hidden.
        var isHidden = inventory.CurrentWeapon is { IsActive: false };
        if (!shooter.IsMine && !isHidden)
            inventory.ChangeWeapon(weapon);

        // A hidden weapon, for example in a vehicle, and an unknown one can't show the shot. But its hits count: hit
        // points would be wrong until the next hit.
        var held = inventory.CurrentWeapon;
        // The local player's shot is shown with whatever they hold. Another player must hold the
        // named weapon, which fails if ChangeWeapon couldn't switch to it. A hidden weapon rules
        // out showing the shot only in survivor mode.
        var isShown = held is not null && (shooter.IsMine || held.OriginName == weapon)
            && (!isHidden || !Util.IsSurvivorMode());
        if (isShown)
            held!.FireReceiveTry(directions, points, normals, boxes, targets, hitPoints, layers, weapon);
        else
            ApplyHits(shooter, targets, hitPoints, directions);
    }

    /// <summary>Applies hits without showing a shot.</summary>
    static void ApplyHits(Character shooter, ushort[] targets, int[] hitPoints, Vector3[] directions)
    {
        for (var i = 0; i < targets.Length; i++)
        {
            // NoDamage is a marker and not an amount, so it must not reach the target as hit
            // points.
            if (hitPoints[i] == HitRules.NoDamage)
                continue;

            // Vehicles and characters share one range of ids, so the vehicle is tried first. An id
            // that matches neither is ignored.
            if (SurvivorCar.Find(targets[i]) is { } vehicle)
                vehicle.MyInfo.ChangeHP(hitPoints[i]);
            else
                Find(targets[i])?.NormalDamage(hitPoints[i], directions[i], shooter);
        }
    }

    public static void Move(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out Vector3 position);
        packet.Read(out float yaw);
        packet.Read(out float sideways);
        packet.Read(out float forward);
        packet.Read(out float aim);
        // One sum checks all seven numbers, because a NaN or an infinity in any of them makes the
        // result non-finite. Positions so large that their square overflows a float are rejected,
        // too.
        if (Find(id) is not { IsMine: false } character
            || !float.IsFinite(position.LengthSquared() + yaw + sideways + forward + aim))
            return;

        // Movement shows that the player is back, even if the character has no Move component to
        // apply it to.
        character.PlayData.IsBackground = false;
        if (character.Move.OrNull() is not { } move)
            return;

        if (!character.isObserver)
            move.AimAngle = aim;

        move.OtherTick(position, new Vector3(0, yaw, 0), new Vector3(sideways, 0, forward));
    }

    public static void Input(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int key);
        packet.Read(out bool isDown);
        packet.Read(out bool exceptMine);
        // Only key presses matter here; releases are dropped.
        if (!isDown || Find(id) is not { } character)
            return;

        // The local player's own keys come back from the server, too. exceptMine tells this client
        // to skip them, and an observer skips them in any case.
        if (character.IsMine && (exceptMine || character.isObserver))
            return;

        switch ((KeyEvent)key)
        {
            case >= KeyEvent.Weapon1 and <= KeyEvent.Weapon6:
                character.Inven?.Receive((KeyEvent)key);
                break;

            case KeyEvent.Reload:
                character.Inven?.CurrentWeapon.OrNull()?.ReloadReceiveTry();
                break;

            case KeyEvent.Jump when !character.IsMine:
                character.Move.OrNull()?.Jump();
                break;
        }
    }

    public static void Animation(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int animation);
        packet.Read(out int hold);
        if (Find(id) is not { IsMine: false } character)
            return;

        var type = (PlayerAnimator.AnimationType)animation;
        var weapon = (PlayerAnimator.ThirdType)hold;
        var isThrow = type == PlayerAnimator.AnimationType.Fire && weapon == PlayerAnimator.ThirdType.Grenade;
        // Has to come before the last line, which reads CurrentWeapon and should reach the
        // grenade.
        if (isThrow)
            character.Inven?.HoldGrenade();

        character.AnimatorManager?.Set(type, weapon);
        character.Inven?.CurrentWeapon.OrNull()?.ReceiveEvent(type, weapon);
    }

    public static void Bomb(Packet packet)
    {
        // A 2-byte id and 4 bytes of hit points, so 3 entries need at least 18 bytes.
        const int entrySize = 6;
        packet.Read(out ushort thrower);
        packet.Read(out int type);
        packet.Read(out int count);
        if (!packet.CanHold(count, entrySize))
            return;

        // The message lists the people before the vehicles, and then all remaining hit points in the same order.
        var people = new List<InGameObject?>();
        var vehicles = new List<SurvivorCar?>();
        for (var i = 0; i < count; i++)
        {
            packet.Read(out ushort id);
            // Somebody who isn't found is still added, as null, to keep the positions in step with
            // the hit points. With two people and one vehicle, remaining[0] and remaining[1]
            // belong to the people and remaining[2] to the vehicle.
            if (IsPerson(id))
                people.Add(Find(id));
            else
                vehicles.Add(SurvivorCar.Find(id));
        }

        var remaining = new List<int>();
        for (var i = 0; i < count; i++)
        {
            packet.Read(out int hitPoints);
            remaining.Add(hitPoints);
        }

        packet.Read(out string weapon);
        packet.Read(out string effect);
        packet.Read(out Vector3 position);
        // A position that isn't finite drops the whole explosion, including its hit points. The
        // thrower may be null if they are no longer in the scene.
        if (float.IsFinite(position.LengthSquared()))
            ProjectileGrenade.Bomb(Find(thrower), position, effect, people, remaining, (Grenade.Type)type, vehicles,
                weapon);
    }

    /// <summary>The ids of dummies are above those of vehicles.</summary>
    static bool IsPerson(ushort id) => id is < VehicleRules.FirstId or >= Training.FirstId;

    public static void UpdateKillInfo(Packet packet)
    {
        packet.Read(out ushort killer);
        packet.Read(out ushort dead);
        packet.Read(out string weapon);
        packet.Read(out bool isHeadshot);
        packet.Read(out int kills);
        // Raised before the victim's character reacts, and also when that character isn't found.
        KillEvent?.Invoke(killer, dead, weapon, kills);
        Find(dead)?.ReceiveOtherDeath(isHeadshot, killer);
    }

    public static void ExitPlayerDuringGameACK(Packet packet)
    {
        packet.Read(out ushort id);
        Leave(id);
    }

    static void Leave(ushort id)
    {
        // Both servers can report the same departure. Once the character is out of the pool, a
        // further report raises nothing.
        if (Find(id) is { } character)
            ExitPlayerEvent?.Invoke(character);
    }

    public static void MissionObjectInstallComplete(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int area);
        if (!Util.IsSurvivorMode())
            MissionObjectInstallEvent?.Invoke(id, area);
    }

    public static void MissionObjectDismantlingComplete(Packet packet)
    {
        packet.Read(out ushort id);
        MissionObjectDismantlingEvent?.Invoke(id);
    }

    public static void MissionObjectExplosion(Packet packet) => MissionObjectExplosionEvent?.Invoke();

    public static void ThrowGrenade(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out byte _);
        packet.Read(out Vector3 position);
        packet.Read(out Vector3 velocity);
        packet.Read(out string name);
        packet.Read(out int damage);
        if (Find(id) is not { } thrower)
            return;

        // If the answer is late, the local player's client has already shown the grenade by itself.
        var counts = thrower.ThrowRequest.Answer() && thrower.IsNewThrow(position, velocity);
        // IsNewThrow is only asked if Answer returns true, so the request is always answered
        // first.
        if (!counts)
            return;

        ProjectileGrenade.Create(position, velocity, name, damage, thrower);
    }

    public static void SitWalk(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out bool sit);
        packet.Read(out bool walk);
        Find(id)?.ReceiveSetSitWalk(sit, walk);
    }

    public static void TimerStart(Packet packet)
    {
        packet.Read(out float seconds);
        TimerStartEvent?.Invoke(seconds);
    }

    public static void Damage(Packet packet)
    {
        packet.Read(out ushort attacker);
        packet.Read(out ushort target);
        packet.Read(out int remaining);
        packet.Read(out string weapon);
        // No attacker and no weapon mark a plain correction: attacker 0, target 7, 40 remaining
        // and an empty name set player 7 right through CorrectHitPoints(40). Attacker 0 with a
        // weapon name still counts as damage, with a null attacker.
        var isRepeated = attacker == 0 && weapon.Length == 0;
        if (isRepeated)
        {
            Find(target)?.CorrectHitPoints(remaining);
            return;
        }

        // In a match on a server, characters take the remaining hit points here instead of the damage.
        Find(target)?.Damage(remaining, force: default, rig: null, Find(attacker), HitBox.Part.Body, weapon);
    }

    public static void DedicateNetworkDisconnectACK(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out byte wasDropped);
        // Disconnects of others are ignored here; their characters leave through
        // ExitPlayerDuringGameACK or the lobby's messages.
        if (wasDropped != 0 && id == Network_Ingame.MyCharacter?.Id)
            UIManager.instance.OpenTextUI(Texts.Notice, LeftMatchText, TextUIType.Netwrok, GoToLobby);
    }

    public static void ForcedDisconnectNotice(Packet packet)
    {
        // Cleared before the box opens, so it already holds while the player reads it. It also
        // keeps UpdateLatency from starting the clock.
        InGameSend.ReadyToSend = false;
        UIManager.instance.OpenTextUI(Texts.Notice, Texts.Disconnected, TextUIType.Netwrok, BackToTitle);
    }
}
