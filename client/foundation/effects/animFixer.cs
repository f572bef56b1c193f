using System.Collections;

namespace Ironveil.Client;

/// <summary>Sets the controller of an animator, at once or a frame later.</summary>
[Unused]
public sealed class animFixer : Component
{
    public AnimatorController controller = null!;
    public Animator animator = null!;

    public void SetAnim() => animator.Controller = controller;

    public IEnumerator setAnimater()
    {
        yield return null;
        SetAnim();
    }
}
