using System.Numerics;

namespace Ironveil.Client;

/// <summary>Water that kills the local player.</summary>
public class Sea_Dead : Component
{
    const int Damage = 10000;

    /// <summary>How far below the body the hit is reported, in metres, so that nobody sees a bullet mark.</summary>
    const float Depth = 10000;

    /// <summary>
    /// Whether the death was already reported in this physics step, because a body enters with a dozen bones at once.
    /// </summary>
    bool isReported;

    protected override void EveryStep() => isReported = false;

    protected override void WhenTriggerEntered(Collider other) => Kill(other.Get<HitBox>());

    protected override void WhileTriggered(Collider other) => Kill(other.Get<HitBox>());

    protected override void WhenTouched(Contact contact)
    {
        if (contact.Other.Owner.GetAbove<Character>() is { _HitBox: [var hitBox, ..] })
            Kill(hitBox);
    }

    /// <summary>Reports a fatal hit of the local player on themselves, until the server's answer arrives.</summary>
    void Kill(HitBox? hitBox)
    {
        // The Owner of a hit box is the character and not the scene object, which is Transform.Owner.
        if (hitBox.OrNull()?.Owner is not Character { IsMine: true, Status.IsAlive: true } victim || isReported)
            return;

        isReported = true;
        victim._PlayerCamera.OrNull()?.Drown();
        var point = hitBox!.Transform.Position - new Vector3(0, Depth, 0);
        // The kill feed needs the name of a weapon.
        InGameSend.Fire(
            num: 1, fireDir: [default], point: [point], normal: [default], hitboxName: [hitBox.Name],
            attackedId: [victim.Id], damage: [Damage], layer: [hitBox.Transform.Owner.Layer], shotWeapon: "M4A1");
    }
}
