using System.Numerics;
using System.Runtime.CompilerServices;

namespace Ironveil.Client;

/// <summary>
/// Finds the enemy under the crosshair, for auto fire and aim assist. Each enemy has a box that faces the camera. The
/// boxes are projected onto a plane just in front of the camera.
/// </summary>
public class AutoFire
{
    /// <summary>The box around a character as seen by the camera.</summary>
    public readonly struct TargetBox
    {
        [InlineArray(5)]
        public struct Points
        {
            Vector3 first;
        }

        /// <summary>The feet, then the corners: lower right, lower left, upper right, upper left.</summary>
        public readonly Points pos;

        /// <summary>The index in the list of characters.</summary>
        [Unused] public readonly int characterNum;

        /// <param name="sitHeight">How far the character is crouched, in metres.</param>
        public TargetBox(Vector3 _pos, Vector3 CameraRight, Vector3 CameraUp, float sitHeight, int num)
        {
            var side = Vector3.Normalize(CameraRight) * characterWidth;
            var height = (characterHeight - sitHeight) * HeightMargin;
            var up = Geometry.ProjectionVectorAtoB(Vector3.UnitY * height, CameraUp);
            pos[0] = _pos;
            pos[1] = _pos + side;
            pos[2] = _pos - side;
            pos[3] = pos[1] + up;
            pos[4] = pos[2] + up;
            characterNum = num;
        }
    }

    /// <summary>Half the width of a box in metres.</summary>
    const float characterWidth = 0.66f;

    /// <summary>The height of a standing character in metres.</summary>
    const float characterHeight = 1.9f;

    /// <summary>How much higher than the character the box is.</summary>
    const float HeightMargin = 1.08f;

    /// <summary>The length in metres that both ranges are counted in.</summary>
    const float RangeUnit = 2;

    /// <summary>Aim assist works up to this distance.</summary>
    const float AutoFireRange = 15;

    /// <summary>Auto fire works up to this distance.</summary>
    const float FireRange = 10;

    /// <summary>Characters further than this from the line of sight, in degrees, get no box.</summary>
    const float MaxAngle = 70;

    /// <summary>Distance from the camera to the plane in metres.</summary>
    const float PlaneDistance = 0.5f;

    /// <summary>Aim assist targets a point above the centre of the box, by this fraction of its height.</summary>
    const float AimHeight = 0.18f;

    /// <summary>Aim assist stops when it is this close to that point.</summary>
    const float MinPull = 0.0025f;

    const float RayLength = 100;

    /// <summary>Whether auto fire is on.</summary>
    public bool m_set { get; private set; }

    /// <summary>The held weapon; null while a grenade is held.</summary>
    public Weapon? _Weapon { get; private set; }

    /// <summary>The held weapon if it is a pair of guns.</summary>
    GunDual? _Dual;

    /// <summary>The target of aim assist.</summary>
    public static Character? AutoTarget { get; set; }

    /// <summary>The direction on the screen from the crosshair to the target: a vector of length 1, or zero.</summary>
    public static Vector2 TargetVecter { get; private set; }

    static KXO_Math Geometry => KXO_Math.instance;

    static AutoFire() => Host.Resetting += () =>
    {
        AutoTarget = null;
        TargetVecter = default;
    };

    /// <summary>Turns auto fire on or off.</summary>
    public void Set(bool value)
    {
        m_set = value;
        if (_Weapon.OrNull()?.Owner?.m_InGameUI.OrNull() is { } display)
            display.aimUI.OrNull()?.AimColorChange(Theme.Color("aim"));
    }

    /// <summary>Called when another weapon is held; null for a grenade.</summary>
    public void SetWeapon(Weapon? value)
    {
        _Weapon = value;
        _Dual = value as GunDual;
    }

    /// <summary>Runs in every frame in which the player can act.</summary>
    public void Update()
    {
        var isOn = m_set || Character.isAimAssist;
        if (_Weapon == null || !isOn)
            return;

        if (Character.MyPlayer.OrNull() is not { } player || player._PlayerCamera.OrNull() is not { } camera)
            return;

        if (Search(player, camera.Transform) is not { } target)
        {
            AutoTarget = null;
            return;
        }

        var toTarget = target.Transform.Position - player.Transform.Position;
        var hitsWall = Physics.Ray(camera.GetRay(), out var hit, RayLength, PersonModel.AttackLayer)
            && hit.Collider.Get<HitBox>() is null;
        if (m_set && !InputBlock.Fire && !hitsWall && toTarget.Length() <= FireRange * RangeUnit)
            Fire();

        if (!Character.isAimAssist)
            return;

        if (hitsWall)
        {
            // The crosshair can be beside the enemy's body, so the wall may also be behind them.
            var toWall = Geometry.ProjectionVectorAtoB(hit.Point - camera.Transform.Position, toTarget);
            var isWallNearer = toWall.Length() < toTarget.Length();
            // If aim assist is already turning the view, it continues for up to a second.
            if (isWallNearer)
                return;
        }

        camera.DoAimAssistMove = true;
        AutoTarget = target;
    }

    /// <summary>Of the enemies whose box contains the crosshair, the one nearest to it.</summary>
    static Character? Search(Character player, Transform camera)
    {
        var position = camera.Position;
        var forward = camera.Forward;
        var right = camera.Right;
        var up = camera.Up;
        Vector3 ProjectOntoPlane(Vector3 point) =>
            Geometry.UseCameraPlaneProjectionObjectPos(forward, position, point, PlaneDistance);
        Vector2 ToScreen(Vector3 point) => Geometry.ChangeBasicVecter(point, right, up, forward).AsVector2();

        var centre = position + forward * PlaneDistance;
        var crosshair = ToScreen(centre);
        var characters = PoolingManager.Character.GetList();
        var hasCandidates = false;
        var bestDistance = float.MaxValue;
        var pull = Vector2.Zero;
        Character? best = null;
        for (var i = 0; i < characters.Count; i++)
        {
            var other = characters[i];
            if (!IsCandidate(player, other))
                continue;

            // The height shrinks from 1 while standing to 0.5 while crouched, so this rises from 0 to 1.
            var crouch = (1 - (other._PlayerSit?.GetHeight ?? 1)) * 2;
            // The middle of the body is 1 metre above the floor, and 0.75 metres while crouched.
            var body = other.Transform.Position + new Vector3(0, 1 - 0.25f * crouch, 0);
            var isInView = Geometry.GetAngleByTwoVector(forward, body - position) < MaxAngle;
            if (!isInView)
                continue;

            hasCandidates = true;
            const float crouchDepth = 0.4f;
            var box = new TargetBox(other.Transform.Position, right, up, sitHeight: crouchDepth * crouch, i);
            var lowerLeft = ToScreen(ProjectOntoPlane(box.pos[2]));
            var upperRight = ToScreen(ProjectOntoPlane(box.pos[3]));
            var distance = Vector3.Distance(centre, ProjectOntoPlane(body));
            if (Geometry.crossingPosintOtBox(crosshair, lowerLeft, upperRight) && distance < bestDistance)
            {
                best = other;
                bestDistance = distance;
                var boxCentre = (lowerLeft + upperRight) / 2;
                var boxHeight = upperRight.Y - lowerLeft.Y;
                pull = boxCentre + new Vector2(0, AimHeight * boxHeight) - crosshair;
            }
        }

        // Without candidates, the old direction stays. Nobody reads it then, because there is no target.
        if (hasCandidates)
            TargetVecter = pull.Length() > MinPull && !InputBlock.DoReloading ? Vector2.Normalize(pull) : default;

        return best;
    }

    static bool IsCandidate(Character player, Character other)
    {
        if (other == player || other is not { isObserver: false, Status.IsAlive: true })
            return false;

        var isEnemy = player.GetTeamFlag() == eTEAMFLAG.INDIVIDUAL || player.GetTeamFlag() != other.GetTeamFlag();
        var distance = Vector3.Distance(other.Transform.Position, player.Transform.Position);
        var isNear = distance <= AutoFireRange * RangeUnit;
        if (!isEnemy || !isNear)
            return false;

        var isHidden = Util.IsSurvivorMode()
            && other.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.Stealth);
        return !isHidden;
    }

    /// <summary>Fires the weapon. Knives and sniper rifles are only fired by the player.</summary>
    public void Fire()
    {
        // Despite its name, this fires the gun of the pair whose turn it is.
        if (_Dual is not null)
            _Dual.FireLeft();
        else if (_Weapon is { _Data._Group: not (Weapon.Group.Knife or Weapon.Group.Sniper) })
            _Weapon.FireSendTry();
    }
}
