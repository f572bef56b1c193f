using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// The views of dead players and spectators, who orbit other players.
public partial class PlayerCamera
{
    /// <summary>How long a dead player sees their own body, in seconds.</summary>
    const float DeathTime = 2;

    /// <summary>The distance from the followed player in metres.</summary>
    const float FollowDistance = 2;

    /// <summary>The distance in metres that the camera keeps from a wall.</summary>
    const float WallGap = 0.1f;

    /// <summary>A height in metres at which there is always room, even for crouched characters.</summary>
    const float WaistHeight = 1;

    /// <summary>The height of a body that lies on the ground, in metres.</summary>
    const float BodyHeight = 0.3f;

    /// <summary>
    /// The minimum angle in degrees at which dead players look down at their own body. From a lower angle, it would be
    /// below the picture.
    /// </summary>
    const float MinBodyPitch = 55;

    /// <summary>The near plane of the orbiting view, in metres, so that nothing is clipped.</summary>
    const float FollowNear = 0.0005f;

    /// <summary>The character that the view follows while the local player is dead or a spectator.</summary>
    [NotStored] public Character? m_target;

    /// <summary>The index of the followed player among the candidates; -1 for the local player's own view.</summary>
    [NotStored] public int m_index = -1;

    /// <summary>The last followed player while a spectator uses another view; -1 for none.</summary>
    [NotStored] public int restre_index = -1;

    /// <summary>Runs while a dead player sees their own body.</summary>
    Routine? m_deathRoutine;

    /// <summary>The near plane of the local player's own view, in metres.</summary>
    float nearClinpPlane;

    /// <summary>Whether the near plane moves closer while following a player. Only false on the valley map.</summary>
    bool isCanNear = true;

    /// <summary>How far the view has followed the player's own body from the place of death.</summary>
    Vector3 bodyShift;

    /// <summary>
    /// How the camera orbits the followed player now. It glides to each change. Otherwise, every edge and cable that the
    /// camera passes would throw it back and forth. Null before the first frame of a view.
    /// </summary>
    OrbitShape? orbit;

    /// <summary>
    /// The height of the view when the player drowned. The body continues to sink, but the view doesn't.
    /// </summary>
    float? drownedHeight;

    /// <summary>The other players. Spectators have no body to look at.</summary>
    static IEnumerable<Character> OtherPlayers =>
        PoolingManager.Character.GetList().Where(c => c != Character.MyPlayer && !c.isObserver);

    /// <summary>
    /// Shows the player's own body from outside. The fire key can switch to other players only after a moment.
    /// </summary>
    public void Death()
    {
        bodyShift = default;
        m_deathRoutine = StartRoutine(ShowOwnBody());

        IEnumerator ShowOwnBody()
        {
            m_target = Character.MyPlayer;
            // SetPosition needs an index to show the target from outside. Any will do: it only decides which player
            // comes next.
            var index = PoolingManager.Character.GetList().FindIndex(c => c == Character.MyPlayer);
            if (index >= 0)
                m_index = index;

            // As long as this routine runs, UpdateView doesn't call NextCharacter, so the fire key does nothing.
            yield return Wait.Seconds(DeathTime);
        }
    }

    /// <summary>Called before the player dies in deep water.</summary>
    public void Drown() => drownedHeight ??= Transform.Position.Y;

    public void Revive()
    {
        m_index = -1;
        drownedHeight = null;
        // The kick of a shot ends with the life.
        _Recoil = new Recoil { Current = _Recoil.Current };
    }

    /// <summary>Stops following a player, and remembers who it was.</summary>
    public void restoreIndex()
    {
        restre_index = m_index;
        m_index = -1;
    }

    /// <summary>Stops following a player, and forgets who it was.</summary>
    [Unused]
    public void freeSeaTarget()
    {
        m_index = restre_index = -1;
        m_target = null;
    }

    /// <summary>The fire key switches a dead player's view to another player.</summary>
    void NextCharacter()
    {
        if (Character.MyPlayer.OrNull() is { Status.IsDeath: true }
            && InputManager.GetKeyDown(KeyEvent.Fire)
            && !Util.IsSurvivorMode())
            FollowNext();
    }

    /// <summary>Follows the next living team mate, or the next player in modes without teams.</summary>
    public void FollowNext()
    {
        if (Character.MyPlayer.OrNull() is not { } player)
            return;

        var team = player.GetTeamFlag();
        var candidates = team == eTEAMFLAG.INDIVIDUAL
            ? OtherPlayers
            : OtherPlayers.Where(c => c.GetTeamFlag() == team && c.Status.IsAlive);
        Follow(candidates, m_index);
    }

    /// <summary>The fire key switches a spectator's view to the next player.</summary>
    void ObserverCharacterShow()
    {
        if (Character.MyPlayer.OrNull() is not { } player || !InputManager.GetKeyDown(KeyEvent.Fire))
            return;

        var panel = player.m_InGameUI.OrNull()?.ObserverUI.OrNull()?.GetBelow<ObserverUI>(includeHidden: true);
        panel?.Show_JoyStick_UI.SetActive(true);
        freeFixingshow();
        if (player._observerMove.OrNull() is { } flight)
        {
            flight.observerStatus = ObserverMove.ObserverStatus.showCharacter;
            flight.isCanMove = false;
        }

        var lastIndex = restre_index >= 0 ? restre_index : m_index;
        if (Follow(OtherPlayers, lastIndex))
            restre_index = -1;
    }

    /// <summary>Follows the candidate after the last one. Returns false if there is nobody.</summary>
    bool Follow(IEnumerable<Character> candidates, int lastIndex)
    {
        var all = candidates.ToArray();
        if (all.Length == 0)
            return false;

        m_index = lastIndex + 1 < all.Length ? lastIndex + 1 : 0;
        m_target = all[m_index];
        orbit = null;
        return true;
    }

    /// <summary>
    /// Moves the camera around the followed player. If that player's character has been removed, returns to the local
    /// player's own view.
    /// </summary>
    void SetPosition()
    {
        if (m_index < 0)
        {
            orbit = null;
            if (main.Near <= FollowNear)
                main.Near = nearClinpPlane;

            return;
        }

        if (isCanNear)
            main.Near = MathF.Min(main.Near, FollowNear);

        if (m_target == null)
            return;

        if (m_target.IsActive)
        {
            Orbit(m_target.Transform.Position);
            return;
        }

        if (Character.MyPlayer.OrNull() is { } player)
            Transform.Position = player.Head.Position;

        main.Near = nearClinpPlane;
        m_index = -1;
    }

    /// <param name="feet">Where the followed character stands.</param>
    void Orbit(Vector3 feet)
    {
        const float pull = 8;
        var isOwnBody = m_target == Character.MyPlayer;
        if (isOwnBody)
            feet += FollowBody();

        var pitch = isOwnBody ? MathF.Max(xRotation, MinBodyPitch) : xRotation;
        var free = FindFreeOrbit(feet, pitch, isOwnBody);
        var current = orbit is { } last ? last.Approach(free, 1 - MathF.Exp(-pull * Clock.Delta)) : free;
        // The camera may glide through a net, but not through a wall.
        if (DistanceToWall(CentreOf(current), pitch + current.Rise) < current.Distance)
            current = free;

        orbit = current;
        pitch += current.Rise;
        Transform.Position = CentreOf(current) + ToCamera(pitch) * current.Distance;
        Transform.Euler = new Vector3(pitch, yRotation + 180, 0);

        Vector3 CentreOf(OrbitShape shape)
        {
            var centre = feet + new Vector3(0, shape.Height, 0);
            return isOwnBody && drownedHeight is { } height ? centre with { Y = height } : centre;
        }
    }

    /// <summary>Finds an orbit on which nothing is between the camera and the player.</summary>
    OrbitShape FindFreeOrbit(Vector3 feet, float pitch, bool isOwnBody)
    {
        // A crouched character can be under something low.
        var centre = KeepOutOfWalls(feet + new Vector3(0, WaistHeight, 0), feet + new Vector3(0, EyeHeight, 0));
        var height = centre.Y - feet.Y;
        if (isOwnBody && drownedHeight is { } minHeight)
            centre.Y = minHeight;

        var distance = FreeDistance(centre, pitch);
        // The camera can be above an awning that only the body's own line of sight crosses.
        if (isOwnBody && IsHidden(feet, centre + ToCamera(pitch) * distance))
            distance /= 2;

        if (!isOwnBody || distance >= FollowDistance)
            return new OrbitShape(height, Rise: 0, distance);

        // In front of a wall, the camera rises instead of coming closer. Otherwise the body, which often lies at the
        // foot of the wall, would be below the picture.
        var toWall = MathF.Cos(Angles.Radians(pitch)) * distance;
        var steepPitch = MathF.Min(Angles.Degrees(MathF.Acos(toWall / FollowDistance)), MaxRotate);
        distance = MathF.Min(toWall / MathF.Cos(Angles.Radians(steepPitch)), FreeDistance(centre, steepPitch));
        return new OrbitShape(height, steepPitch - pitch, distance);
    }

    /// <summary>Whether something is between a body on the ground and the camera.</summary>
    static bool IsHidden(Vector3 feet, Vector3 camera)
    {
        var body = feet + new Vector3(0, BodyHeight, 0);
        var length = Vector3.Distance(body, camera);
        return SceneMap.DistanceToSurface(body, (camera - body) / length, length) < length;
    }

    /// <summary>
    /// The direction from the followed player to the camera. A positive pitch puts the camera above the player.
    /// </summary>
    Vector3 ToCamera(float pitch) =>
        Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(-pitch, yRotation, 0)));

    /// <summary>How far the camera can be from the centre of its orbit before a wall is in the way.</summary>
    float DistanceToWall(Vector3 centre, float pitch)
    {
        const float length = FollowDistance + WallGap;
        var isBlocked = Physics.Ray(centre, ToCamera(pitch), out var wall, length, PersonModel.ObjectLayer);
        return MathF.Max(0, (isBlocked ? wall.Distance : length) - WallGap);
    }

    /// <summary>The same, but also before a net or a sign. Nobody collides with them, but they hide the player.</summary>
    float FreeDistance(Vector3 centre, float pitch)
    {
        var toSurface = SceneMap.DistanceToSurface(centre, ToCamera(pitch), FollowDistance + WallGap);
        return MathF.Min(DistanceToWall(centre, pitch), MathF.Max(0, toSurface - WallGap));
    }

    /// <summary>
    /// A dead body tumbles on, or falls down stairs, while its character stays where it died. The view follows smoothly,
    /// because physics moves the body in steps.
    /// </summary>
    Vector3 FollowBody()
    {
        const float pull = 5;
        if (m_target!.m_rigidbodys is [{ IsKinematic: false } pelvis, ..])
        {
            var shift = pelvis.Transform.Position - m_target.Transform.Position;
            shift.Y = MathF.Min(0, shift.Y);
            bodyShift = Vector3.Lerp(bodyShift, shift, 1 - MathF.Exp(-pull * Clock.Delta));
        }

        return bodyShift;
    }

    /// <summary>The position of the camera relative to the player that it follows.</summary>
    /// <param name="Height">The height of the orbit's centre above the feet, in metres.</param>
    /// <param name="Rise">How many degrees the camera is above the pitch that the player has chosen.</param>
    /// <param name="Distance">The distance from the centre in metres.</param>
    readonly record struct OrbitShape(float Height, float Rise, float Distance)
    {
        public OrbitShape Approach(OrbitShape goal, float fraction) => new(
            float.Lerp(Height, goal.Height, fraction),
            float.Lerp(Rise, goal.Rise, fraction),
            float.Lerp(Distance, goal.Distance, fraction));
    }
}
