using System.Numerics;

namespace Ironveil.Client;

/// <summary>How far a character is crouched.</summary>
public class PlayerSit(Character c)
{
    /// <summary>How far from the centre the space above the head is checked, in metres.</summary>
    const float range = 0.3f;

    /// <summary>The height above the feet up to which the space is checked, in metres.</summary>
    const float distance = 2;

    static readonly Vector3[] Sides = [Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitX];

    readonly Character m_owner = c;

    /// <summary>0 is standing, 1 crouched.</summary>
    public float m_sitValue { get; private set; }

    /// <summary>Whether the server has confirmed that the character is crouching.</summary>
    public bool IsSit { get; set; }

    /// <summary>
    /// 1 while standing, 0.5 while crouched. This is the factor for the speed, and auto fire aims by it. The height of
    /// the body in metres is set in <see cref="Update"/>.
    /// </summary>
    public float GetHeight => 1 - 0.5f * m_sitValue;

    /// <summary>Runs in every frame.</summary>
    public void Update()
    {
        var step = StatusSystem.SitSpeed * Clock.Delta;
        if (IsSit)
            m_sitValue = MathF.Min(m_sitValue + step, 1);
        else if (m_sitValue > 0 && (!m_owner.IsMine || IsStand()))
            m_sitValue = MathF.Max(m_sitValue - step, 0);

        m_owner.AnimatorManager?.m_third.OrNull()?.SetFloat(PlayerAnimator.ParameterType.Height, 1 - m_sitValue);
        if (m_owner.m_controller.OrNull() is not { } body)
            return;

        // Keep the feet on the ground.
        body.Height = 2 - 0.6f * m_sitValue;
        body.Centre = new Vector3(0, body.Height / 2, 0);
    }

    /// <summary>Whether there is enough space above the local player to stand up.</summary>
    public bool IsStand()
    {
        if (Character.MyPlayer.OrNull() is not { } player)
            return true;

        var feet = player.Transform.Position;
        foreach (var side in Sides)
        {
            if (Physics.Ray(feet + side * range, Vector3.UnitY, out _, distance, PersonModel.ObjectLayer))
                return false;
        }

        return true;
    }
}
