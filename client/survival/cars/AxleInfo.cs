namespace Ironveil.Client;

/// <summary>Two opposite wheels of a car.</summary>
public class AxleInfo : Component
{
    public WheelCollider leftWheel = null!;
    public WheelCollider rightWheel = null!;

    /// <summary>Whether the engine drives it.</summary>
    public bool motor;
    public bool steering;

    /// <summary>The visible wheels, found by name.</summary>
    [NotStored] public SceneObject? Left_Mesh, Right_Mesh;

    /// <summary>The distance between the wheels in metres.</summary>
    [NotStored] public float WheelDistance;
}
