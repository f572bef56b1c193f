using System.Numerics;

namespace Ironveil.Client;

/// <summary>The position and look of a touch button.</summary>
public struct ButtonSettingData
{
    public int isHide;
    public float btnScale;
    public float btnOpacity;
    public Vector3 btnPosition;
}
