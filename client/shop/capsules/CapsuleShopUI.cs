namespace Ironveil.Client;

/// <summary>The shop's tab of capsule machines.</summary>
[Later]
public class CapsuleShopUI : UIBase
{
    [Optional] public SceneObject? CapsuleBox_;
    [Optional] public SceneObject? Indicate;
}
