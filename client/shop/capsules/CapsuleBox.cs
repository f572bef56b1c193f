namespace Ironveil.Client;

/// <summary>The 3D model of a capsule machine.</summary>
public sealed class CapsuleBox : Component
{
    /// <summary>When the capsule opens: without shaking, or after shaking for half a second.</summary>
    const int AtOnce = 1, AfterShaking = 2;

    public Animator anim = null!;

    /// <summary>The capsule that falls into the tray.</summary>
    public CapsuleBoxAnimation capsule = null!;
    public SoundSource turnSound = null!;
    public SoundSource shakeSound = null!;

    /// <summary>Whether the machine was just selected and is still moving into place.</summary>
    public bool IsArriving => Plays("draw", "draw");

    /// <summary>Whether it is delivering a capsule.</summary>
    public bool IsWorking => Plays("get", "get") || Plays("shake_get", "shake");

    /// <summary>
    /// A state counts from the moment its trigger is set. A hidden machine would never finish its animation.
    /// </summary>
    bool Plays(string state, string trigger) =>
        Owner.IsShown && (anim.GetBool(trigger) || anim.Current().Is(state) || anim.Next().Is(state));

    public void Arrive()
    {
        if (!IsArriving)
            anim.SetTrigger("draw");
    }

    public void Turn()
    {
        anim.SetTrigger("get");
        turnSound.Play();
    }

    public void Shake()
    {
        anim.SetTrigger("shake");
        shakeSound.Play();
    }

    // Called by the animation.
    void OpenCapsule() => capsule.Shake(AtOnce);

    void RattleCapsule() => capsule.Shake(AfterShaking);

    void CloseCapsule() => capsule.Close();
}
