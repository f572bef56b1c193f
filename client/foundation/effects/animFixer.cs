using System.Collections;

namespace Ironveil.Client;

/// <summary>Gives an animator its controller late, when a template or an animation's event says so.</summary>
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
