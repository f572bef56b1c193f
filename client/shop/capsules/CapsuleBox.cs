namespace Ironveil.Client;

/// <summary>The model of a capsule machine.</summary>
public sealed class CapsuleBox : Component
{
    public Animator anim = null!;

    /// <summary>The one that falls into the tray.</summary>
    public CapsuleBoxAnimation capsule = null!;
    public SoundSource turnSound = null!;
    public SoundSource shakeSound = null!;

    /// <summary>It was just chosen and does not stand yet.</summary>
    public bool IsArriving => Plays("draw", "draw");

    /// <summary>A capsule is on its way.</summary>
    public bool IsWorking => Plays("get", "get") || Plays("shake_get", "shake");

    /// <summary>A state counts from the moment in which its trigger is set. A hidden machine would never get to its end.</summary>
    bool Plays(string state, string trigger) => Owner.Shown && (anim.GetBool(trigger) || anim.Current().Is(state) || anim.Next().Is(state));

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

    // The animation calls these.
    void OpenCapsule() => capsule.Shake(1);

    void RattleCapsule() => capsule.Shake(2);

    void CloseCapsule() => capsule.Close();
}
