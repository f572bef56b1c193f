namespace Ironveil.Client;

/// <summary>The controls of a spectator.</summary>
[Later]
public class ObserverUI : Component
{
    /// <summary>Lights: flying is allowed, players show through walls.</summary>
    public SceneObject[] ButtonSelects = [];
    public SceneObject[] Buttons = [];
    public ObserverHpUI HpUI = null!;
    public Image Penetration = null!;
    public SceneObject Show_JoyStick_UI = null!;

    [NotStored] public ObserverMove? _obserMove;

    public void ObserMoveSet()
    {
    }
}
