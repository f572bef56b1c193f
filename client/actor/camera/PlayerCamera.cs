using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The camera of the local player.</summary>
public partial class PlayerCamera : Component
{
    /// <summary>How many degrees the view can be turned up and down.</summary>
    public const float MaxRotate = 75;

    /// <summary>With the most accurate weapon, a shot this close to a target still hits, in metres.</summary>
    public const float radiousBagic = 0.05f;

    /// <summary>The height of the eyes above the feet while standing, in metres.</summary>
    const float EyeHeight = 1.7f;

    /// <summary>The distance from the head bone forward to the eyes, in metres.</summary>
    const float EyeOffset = 0.3f;

    /// <summary>The free space that the camera needs, in metres, so that it can't see through walls.</summary>
    const float EyeRadius = 0.13f;

    /// <summary>The fraction of the eye height that is lost by crouching.</summary>
    const float CrouchFactor = 0.25f;

    /// <summary>
    /// How much the turn per frame grows during a quick turn-around, in degrees per second. At 60 frames per second, it
    /// takes three frames: 30, 60 and 90 degrees.
    /// </summary>
    const float ReverseAcceleration = 1800;

    /// <summary>How much of a shot's kick is applied to the view per second.</summary>
    const float KickFactor = 0.07f * 60;

    const string FirstCamera_ = "FirstCamera";
    const string Zoom_ = "Zoom";

    /// <summary>The camera for scopes.</summary>
    public Camera Zoom = null!;

    /// <summary>How fast the mouse or a finger turns the view. Set by the options, as are the next four.</summary>
    [NotStored] public float ScreenSpeed = 0.4f;

    /// <summary>How fast turning the device turns the view.</summary>
    [NotStored] public float GyroSpeed = 1;

    /// <summary>Like ScreenSpeed, while a scope is open.</summary>
    [NotStored] public float ScreenSpeedZoom = 1;

    /// <summary>Like GyroSpeed, while a scope is open.</summary>
    [NotStored] public float GyroScreenSpeedZoom = 1;

    /// <summary>How fast aim assist turns the view.</summary>
    [NotStored] public float AimAssistCompensation = 1;

    [NotStored] public Recoil _Recoil = null!;

    /// <summary>Whether the local player is a spectator.</summary>
    [NotStored] public bool isObserver;

    /// <summary>Whether the view is locked.</summary>
    [NotStored] public bool fixing;

    /// <summary>Whether the scope is open.</summary>
    [NotStored] public bool isZoom;

    /// <summary>The direction in which a spectator looked before opening the view from above.</summary>
    [NotStored] public Vector3 restoreSeeVecter;

    /// <summary>The direction of the locked view.</summary>
    Vector3 fixingFoward;

    /// <summary>The object whose rotation the locked view follows; null for none.</summary>
    Transform? referenceTransform;

    /// <summary>The yaw in degrees.</summary>
    float yRotation;

    /// <summary>The pitch in degrees.</summary>
    float xRotation;

    Camera main = null!;

    /// <summary>The offset of the camera after a hit.</summary>
    Vector3 m_shake;
    Routine? shaking;
    Routine? m_reverse;

    /// <summary>The weapon model that was hidden when the player got into a vehicle.</summary>
    string LastShowWeaPhone = "";

    bool m_free;

    /// <summary>Whether input doesn't turn the view.</summary>
    public bool BlockRotate { get; set; }

    /// <summary>Whether the camera isn't attached to the local player.</summary>
    public bool Free
    {
        get => m_free;
        set
        {
            m_free = value;
            if (!value)
                HeldWeapon?.MaterialOrigin(true);
        }
    }

    /// <summary>The field of view in degrees without zoom.</summary>
    public float m_defaultFOV { get; private set; }

    /// <summary>The field of view in degrees now: smaller while aiming.</summary>
    public float FieldOfView => main.FieldOfView;

    /// <summary>A shot this close to a target still hits, in metres.</summary>
    public float radious { get; set; } = radiousBagic;

    /// <summary>The pitch, from 0 to 360.</summary>
    public float GetAimAngle => Transform.Euler.X;

    public Ray GetRay() => new(Transform.Position, Transform.Forward);

    static Weapon? HeldWeapon =>
        Character.MyPlayer.OrNull()?.Inven?.CurrentWeapon is { IsActive: true } weapon ? weapon : null;

    /// <summary>Runs after everything that moves.</summary>
    protected override int Order => 50;

    protected override void WhenCreated()
    {
        const float farPlane = 150;
        const float valleyFarPlane = 75;
        const float islandFarPlane = 350;

        _Recoil = new Recoil();
        main = Get<Camera>()!;
        main.LimitsWidth = true;
        m_defaultFOV = main.FieldOfView;
        // SetPosition moves the near plane closer while the view follows a player, but not on the valley map.
        nearClinpPlane = main.Near;
        var isValley = Util.IsScene(nameof(eSceneType.Snipe_ValleySniper));
        isCanNear = !isValley;
        foreach (var camera in Owner.GetAllBelow<Camera>(includeHidden: true))
            camera.Far = Util.IsScene(nameof(eSceneType.survivor_island)) ? islandFarPlane : farPlane;

        // The valley is small, so the view needn't reach as far.
        if (isValley)
            main.Far = valleyFarPlane;

        Zoom.Enabled = false;
        RotateValue(Transform);
    }

    protected override void EveryFrame() => UpdateView();

    /// <summary>
    /// Turns the view, and moves it by recoil. Runs in every frame, and when the player was put into another position.
    /// </summary>
    public void UpdateView()
    {
        if (LoadSceneManager.instance.isChanging)
            return;

        FollowInput();
        FollowAimAssist();
        if (Free)
        {
            HeldWeapon?.MaterialInvisible();
            return;
        }

        if (Character.MyPlayer.OrNull() is { Status.IsAlive: true })
            Kick();

        // This only does something when a dead player presses the fire key.
        if (m_deathRoutine is not { IsRunning: true })
            NextCharacter();

        if (isObserver)
            ObserverCharacterShow();
    }

    /// <summary>Moves the view by the recoil of the last shots.</summary>
    void Kick()
    {
        // Spectators hold no weapon, so this leaves out its accuracy and the crosshair.
        if (isObserver)
            _Recoil.UpdateRot();
        else
            _Recoil.Update();

        if (_Recoil.SniperView is { } view)
        {
            // The player can't turn the view during this kick, because the next lines overwrite the input.
            var kick = _Recoil.GetRot();
            yRotation = view.X + kick.X;
            xRotation = view.Y + kick.Y;
            if (_Recoil.IsAtRest)
                _Recoil.SniperView = null;
        }
        else
        {
            // Push already takes the duration of the frame into account.
            yRotation += KickFactor * _Recoil.Push.X;
            xRotation += KickFactor * _Recoil.Push.Y;
        }

        Apply();
    }

    void Apply()
    {
        xRotation = Math.Clamp(xRotation, -MaxRotate, MaxRotate);
        Transform.Euler = new Vector3(xRotation, yRotation, 0);
    }

    protected override void AfterFrame()
    {
        if (Free)
            return;

        if (Character.MyPlayer.OrNull() is { Status.IsAlive: true } player)
            LookThroughEyes(player);

        // This only moves the camera while it follows a player or shows the local player's dead body.
        SetPosition();
        if (!fixing)
            return;

        if (referenceTransform.OrNull() is { } reference)
            Transform.Euler = reference.Euler;
        else if (fixingFoward != default)
            Transform.Forward = fixingFoward;
    }

    void LookThroughEyes(Character player)
    {
        if (isObserver)
        {
            Transform.Position = player.Head.Position;
            player._observerMove.OrNull()?.GetPlayerCameraangle(Transform.Rotation);
            return;
        }

        if (!player.isRideCar)
        {
            var feet = player.Transform.Position;
            var eyes = player.Head.Position + player.Transform.Forward * EyeOffset;
            var crouched = player._PlayerSit?.m_sitValue ?? 0;
            var stairLag = player.Move.OrNull()?.StairLag ?? 0;
            eyes.Y = feet.Y + EyeHeight * (1 - CrouchFactor * crouched) - stairLag;
            Transform.Position = KeepOutOfWalls(feet with { Y = eyes.Y }, eyes + m_shake);
        }

        player.Move.OrNull()?.GetPlayerCameraangle(Transform.Rotation);
    }

    /// <summary>Keeps the eyes out of a wall that the character leans over.</summary>
    static Vector3 KeepOutOfWalls(Vector3 centre, Vector3 eyes)
    {
        var direction = eyes - centre;
        var length = direction.Length();
        if (length == 0 || !Physics.Ball(centre, EyeRadius, direction, out var wall, length, PersonModel.ObjectLayer))
            return eyes;

        return centre + direction * (wall.Distance / length);
    }

    /// <summary>
    /// Pushes the view aside after a hit, and lets it glide back. A view that jumps back and forth makes players sick,
    /// and flickering edges can cause seizures. So hits during a push don't start another one.
    /// </summary>
    public void Shake(float value)
    {
        const float pushTime = 0.5f;
        if (shaking is not { IsRunning: true })
            shaking = StartRoutine(Run());

        IEnumerator Run()
        {
            float RandomOffset() => (Random.Shared.NextSingle() * 2 - 1) * value;
            var push = new Vector3(RandomOffset(), RandomOffset(), RandomOffset());
            for (var time = 0f; time < pushTime; time += Clock.Delta)
            {
                m_shake = push * MathF.Sin(MathF.PI * time / pushTime);
                yield return null;
            }

            m_shake = default;
        }
    }

    /// <summary>Starts a quick turn-around.</summary>
    public void Reverse()
    {
        StopRoutine(m_reverse);
        m_reverse = StartRoutine(Turn());

        IEnumerator Turn()
        {
            var targetYaw = yRotation + 180;
            var step = 0f;
            while (true)
            {
                step += ReverseAcceleration * Clock.Delta;
                yRotation = MathF.Min(yRotation + step, targetYaw);
                Apply();
                if (yRotation >= targetYaw)
                    yield break;

                yield return null;
            }
        }
    }

    /// <summary>Called when a sniper rifle fires. The view returns to the current direction after the kick.</summary>
    public void SniperRecoilStart() => _Recoil.SniperView = new Vector2(yRotation, xRotation);

    /// <param name="value">The magnification of the scope.</param>
    public void SetZoomFOV(float value) => Zoom.FieldOfView = m_defaultFOV / value;

    /// <summary>Turns the view to a pitch and a yaw in degrees.</summary>
    public void RotateValue(float x, float y)
    {
        // Object angles are never negative, but the pitch of a view that looks up is.
        xRotation = x > 180 ? x - 360 : x;
        yRotation = y;
    }

    public void RotateValue(Transform t) => RotateValue(t.Euler.X, t.Euler.Y);

    /// <summary>Locks the view to the rotation of an object or, without one, to a direction.</summary>
    public void fixingShow(Vector3 f, Transform? t)
    {
        // Stops following a player, but remembers who it was.
        restoreIndex();
        fixingFoward = f;
        referenceTransform = t;
        BlockRotate = true;
        fixing = true;
        if (t == null)
            return;

        Transform.Euler = t.Euler;
        if (Character.MyPlayer.OrNull() is { } player)
            player.Transform.Euler = t.Euler;
    }

    /// <summary>
    /// Unlocks the view. The direction given to <see cref="fixingShow"/> only lasts until the next <see
    /// cref="UpdateView"/>, unless <see cref="RotateValue(float, float)"/> sets it too.
    /// </summary>
    public void freeFixingshow()
    {
        if (fixingFoward != default)
        {
            Transform.Forward = fixingFoward;
            if (Character.MyPlayer.OrNull() is { } player)
                player.Transform.Forward = fixingFoward;
        }

        fixingFoward = default;
        referenceTransform = null;
        BlockRotate = false;
        fixing = false;
    }

    /// <summary>Remembers the direction of a view for <see cref="restoreSeeVecter"/>.</summary>
    public void ResterSee(Transform t) => restoreSeeVecter = t.Forward;

    /// <summary>Turns the player and the camera to the direction of an object, and blocks turning the view.</summary>
    [Unused]
    public void OffRotated(Transform t)
    {
        BlockRotate = true;
        if (Character.MyPlayer.OrNull() is { } player)
            player.Transform.Forward = t.Forward;

        var root = Transform;
        while (root.Parent is { } parent)
            root = parent;

        root.Forward = t.Forward;
    }

    /// <summary>Lets input turn the view again, if <see cref="fixingShow"/> has set a direction.</summary>
    [Unused]
    public void OnRotated()
    {
        if (fixingFoward != default)
            BlockRotate = false;
    }

    /// <summary>Hides the first-person weapon while the player is in a vehicle.</summary>
    public void OnCarRideSet()
    {
        foreach (var model in Transform.Children)
        {
            if (model.Owner is not { Active: true, Name: not (FirstCamera_ or Zoom_) })
                continue;

            LastShowWeaPhone = model.Owner.Name;
            model.Owner.SetActive(false);
        }

        BlockRotate = true;
    }

    /// <summary>Shows the weapon after a ride, and lets the player turn the view again.</summary>
    public void OffCarRideSet()
    {
        if (LastShowWeaPhone is not ("" or FirstCamera_ or Zoom_))
            Transform.Find(LastShowWeaPhone)?.Owner.SetActive(true);

        BlockRotate = false;
    }
}
