namespace Ironveil.Client;

/// <summary>The crosshair.</summary>
[Later]
public class AimUI : Component
{
    public Image AimTop = null!;
    public Image AimBottom = null!;
    public Image AimLeft = null!;
    public Image AimRight = null!;
    public Image AimCenter = null!;

    /// <summary>Shown while an enemy is under the aim.</summary>
    public SceneObject[] AimSniper = [];

    /// <summary>The ring that closes before a weapon fires by itself, and its four corners.</summary>
    public SceneObject AutoAimObj = null!;
    public Transform[] AutoAimTrs = [];
    public Transform BaseTransform = null!;

    public bool IsAutoFire { get; set; }

    public void AimColorChange(Color color)
    {
    }

    public void SniperZoom(bool isSniper)
    {
    }

    public void turnOffAim(bool value)
    {
    }

    public void SniperAimOn(bool isOn)
    {
    }

    public void SetAutoAimPos(float value)
    {
    }
}
