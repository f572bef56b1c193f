namespace Ironveil.Engine;

/// <summary>
/// Moves the objects below its own one through the states of a controller. The game sets parameters and asks which
/// states play; setting a parameter that the controller lacks does nothing. Runs alike with and without a window.
/// </summary>
public sealed class Animator : Component
{
    [Stored] AnimatorController? controller;

    /// <summary>Multiplies the speed of everything it plays.</summary>
    public float Speed = 1;

    /// <summary>Giving it another controller starts that one from its first states; parameters keep their values.</summary>
    public AnimatorController? Controller
    {
        get => controller;
        set => controller = value;
    }

    public int LayerCount => 0;

    /// <summary>Stays set until a state answers to it.</summary>
    public void SetTrigger(string name)
    {
    }

    public void ResetTrigger(string name)
    {
    }

    public void SetInt(string name, int value)
    {
    }

    public void SetFloat(string name, float value)
    {
    }

    public void SetBool(string name, bool value)
    {
    }

    public int GetInt(string name) => 0;

    public float GetFloat(string name) => 0;

    public bool GetBool(string name) => false;

    /// <summary>The state that plays; during a transition still the one that is left.</summary>
    public StateInfo Current(int layer = 0) => default;

    /// <summary>The state that is being entered; no state outside a transition.</summary>
    public StateInfo Next(int layer = 0) => default;

    public bool IsInTransition(int layer = 0) => Next(layer).Name is not null;

    /// <summary>Plays a state at once from a time between 0 and 1.</summary>
    public void Play(string state, int layer = 0, float time = 0)
    {
    }

    /// <summary>Seconds that the first clip of that name takes; 0 when there is none.</summary>
    public float ClipLength(string clip) => 0;
}
