using System.Numerics;

namespace Ironveil.Client;

/// <summary>Place and look of a touch button.</summary>
public struct ButtonSettingData
{
    public int isHide;
    public float btnScale;
    public float btnOpacity;
    public Vector3 btnPosition;
}
