using System.Numerics;

namespace Ironveil.Client;

/// <summary>Water that kills the own player.</summary>
public class Sea_Dead : Component
{
    const int Damage = 10000;

    /// <summary>Metres below the hit: nobody is to see a mark of it.</summary>
    const float Depth = 10000;

    /// <summary>In this physics step: a body enters with a dozen bones at once.</summary>
    bool isTold;

    protected override void EveryStep() => isTold = false;

    protected override void WhenTriggerEntered(Collider other) => Kill(other.Get<HitBox>());

    protected override void WhileTriggered(Collider other) => Kill(other.Get<HitBox>());

    protected override void WhenTouched(Contact contact)
    {
        if (contact.Other.Owner.GetAbove<Character>() is { _HitBox: [var any, ..] })
            Kill(any);
    }

    /// <summary>The own player reports a deadly hit on himself, until the answer has killed him.</summary>
    void Kill(HitBox? zone)
    {
        if (zone.OrNull()?.Owner is not Character { IsMine: true, Status.IsAlive: true } victim || isTold)
            return;

        isTold = true;
        victim._PlayerCamera.OrNull()?.Drown();
        InGameSend.Fire(
            1, [default], [zone!.Transform.Position - new Vector3(0, Depth, 0)], [default], [zone.Name], [victim.Id], [Damage],
            [zone.Transform.Owner.Layer], "M4A1");
    }
}
