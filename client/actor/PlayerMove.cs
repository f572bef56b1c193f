using System.Numerics;

namespace Ironveil.Client;

/// <summary>Moves a character: the own one by its input, the others by what the server tells.</summary>
[Later]
public partial class PlayerMove : Component
{
    /// <summary>Metres from the waist to the ground, above which a character is in the air.</summary>
    public const float GROUND_CENTER_VALUE = 1.62f;

    /// <summary>Seconds between two steps.</summary>
    public const float MOVETIME = 0.3f;
    public const float diagonalSpeed = 1.2f;

    /// <summary>Seconds between two reports at least.</summary>
    public const float Input_Send_Time = 0.1f;

    /// <summary>Nothing was told yet.</summary>
    public static readonly Vector3 NotInput = new(-10000);

    /// <summary>Two bones that turn and bend the body.</summary>
    public Transform m_spine = null!;
    public Transform m_spine2 = null!;

    /// <summary>Where the input, or the server's report, wants the character to go: x right, z forward.</summary>
    [NotStored] public Vector3 m_InputDir;
    [NotStored] public bool m_isLadder;

    /// <summary>The body may move by itself; vehicles take it away.</summary>
    [NotStored] public bool isCanRun = true;

    float aimAngle;

    /// <summary>Way in the character's own frame: x right, z forward.</summary>
    public Vector3 m_currentDir { get; set; }

    /// <summary>Degrees, positive down.</summary>
    public float AimAngle
    {
        get => aimAngle;
        set => aimAngle = value >= 180 ? value - 360 : value;
    }

    public CharacterBody Controller { get; set; } = null!;

    public bool IsGround { get; set; }

    public bool IsWalk { get; set; }

    /// <summary>The input points forward.</summary>
    public bool IsFront { get; set; }

    public bool IsJump => !IsGround;

    public bool IsMove => m_currentDir.LengthSquared() > 0.2f;

    public void Init()
    {
    }

    /// <summary>Every frame in which the own player may act.</summary>
    public void InputUpdate()
    {
    }

    public void Jump()
    {
    }

    /// <summary>Takes over where the camera looks.</summary>
    public void GetPlayerCameraangle(Quaternion q)
    {
    }

    public bool CheckGround() => false;

    /// <summary>A vehicle pushes the character.</summary>
    public void MovePushCar(Vector3 movePosition)
    {
    }
}
