namespace Ironveil.Client;

/// <summary>Red reaches a safe zone.</summary>
[Later]
public class EscapeMission
{
    /// <summary>Somebody escaped: no more reports.</summary>
    public bool CheckSuccessEscape { get; set; }

    public void ResultGame(bool result)
    {
    }
}
