using System.Numerics;

namespace Ironveil.Client;

/// <summary>The position and look of a touch button.</summary>
public struct ButtonSettingData
{
    /// <summary>1 if the button is hidden in matches.</summary>
    public int isHide;
    public float btnScale;
    public float btnOpacity;
    public Vector3 btnPosition;
}
