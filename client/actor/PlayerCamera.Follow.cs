namespace Ironveil.Client;

public partial class PlayerCamera
{
    /// <summary>Whom the view follows while the own player is dead or watches.</summary>
    [NotStored] public Character? m_target;

    /// <summary>Place of the followed one among the candidates; -1 for the own eyes.</summary>
    [NotStored] public int m_index = -1;
    [NotStored] public int restre_index = -1;

    public void Death()
    {
    }

    public void Revive() => m_index = -1;

    public void restoreIndex()
    {
        restre_index = m_index;
        m_index = -1;
    }

    public void freeSeaTarget()
    {
        m_index = restre_index = -1;
        m_target = null;
    }
}
