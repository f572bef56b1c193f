using System.Numerics;

namespace Ironveil.Client;

/// <summary>How far a character crouches.</summary>
public class PlayerSit(Character c)
{
    /// <summary>Metres from the middle at which head room is looked for, and up to which height.</summary>
    const float range = 0.3f;
    const float distance = 2;

    static readonly Vector3[] Sides = [Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitX];

    readonly Character m_owner = c;

    /// <summary>0 standing, 1 crouched.</summary>
    public float m_sitValue { get; private set; }

    /// <summary>The server says that it crouches.</summary>
    public bool IsSit { get; set; }

    /// <summary>1 standing, 0.5 crouched.</summary>
    public float GetHeight => 1 - 0.5f * m_sitValue;

    /// <summary>Every frame.</summary>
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

        // The feet stay on the ground.
        body.Height = 2 - 0.6f * m_sitValue;
        body.Centre = new Vector3(0, body.Height / 2, 0);
    }

    /// <summary>There is room above the own player to stand up.</summary>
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
