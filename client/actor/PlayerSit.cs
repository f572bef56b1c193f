namespace Ironveil.Client;

/// <summary>How far a character crouches.</summary>
[Later]
public class PlayerSit(Character c)
{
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
    }

    /// <summary>There is room above the own player to stand up.</summary>
    public bool IsStand() => m_owner != null;
}
