namespace Ironveil.Client;

/// <summary>Two wheels of a car that lie opposite each other.</summary>
public class AxleInfo : Component
{
    public WheelCollider leftWheel = null!;
    public WheelCollider rightWheel = null!;

    /// <summary>It is driven.</summary>
    public bool motor;
    public bool steering;

    /// <summary>The wheels that are seen, found by their names.</summary>
    [NotStored] public SceneObject? Left_Mesh, Right_Mesh;

    /// <summary>The track width in metres.</summary>
    [NotStored] public float WheelDistance;
}
