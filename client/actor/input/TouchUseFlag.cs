namespace Ironveil.Client;

/// <summary>What a finger is used for.</summary>
public enum TouchUseFlag
{
    NONE = 0,
    JOYSTICK = 1,
    CAMERA = 2,
}
