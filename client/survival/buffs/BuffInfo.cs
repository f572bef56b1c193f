using System.Numerics;

namespace Ironveil.Client;

/// <summary>One kind of buff on one character: its row of the table, and how long it still runs.</summary>
public class BuffInfo
{
    public const string NoEffect = "non";

    /// <summary>Places in <see cref="Character.BuffEffect"/>.</summary>
    public List<int> Effects = [];

    /// <summary>Of an effect, below what it hangs on.</summary>
    public Vector3 Position = new(Survivor_Status.Unset);
    public Vector3 Scale = new(Survivor_Status.Unset);

    /// <summary>What the effects hang on, in their order.</summary>
    public List<Transform?> Paraents = [];

    /// <summary>Template of its effect.</summary>
    public string BuffName = NoEffect;

    /// <summary>Seconds that the table gives it, and that are left.</summary>
    public float MaxTime;
    public float SpendTime;
    public bool isBuffTime;

    /// <summary>Layer of its effects; -1 leaves them on their own.</summary>
    public int isChangeLayer = -1;

    public void Stop() => (SpendTime, isBuffTime) = (0, false);
}
