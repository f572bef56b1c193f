using System.Numerics;

namespace Ironveil.Client;

/// <summary>Flies the own spectator, and switches between its views.</summary>
[Later]
public class ObserverMove : Component
{
    public enum ObserverStatus
    {
        free = 0,
        mapcamera = 1,
        showCharacter = 2,
        top = 3,
        non = 4,
    }

    /// <summary>The marker with a player's number, for the view from above.</summary>
    public SceneObject ObseverTopviewItem = null!;

    /// <summary>Where the input wants to go: x right, z forward.</summary>
    [NotStored] public Vector3 m_InputDir;

    /// <summary>Players show through walls.</summary>
    [NotStored] public bool ispPnetration;

    public ObserverStatus observerStatus { get; set; }

    public Vector3 m_currentDir { get; set; }

    public bool isCanMove { get; set; }

    public Vector3? restorePosition { get; set; }

    /// <summary>Every frame in which the own player may act.</summary>
    public void InputUpdate()
    {
    }

    public void Init()
    {
    }

    public void MoveUpDown(bool isUP)
    {
    }

    public void MoveTop()
    {
    }

    public void DoFaleTop()
    {
    }

    public void GetPlayerCameraangle(Quaternion q)
    {
    }
}
