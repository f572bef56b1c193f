using System.Numerics;

namespace Ironveil.Client;

/// <summary>One kind of buff on a character: its values from the table, and the remaining time.</summary>
public class BuffInfo
{
    public const string NoEffect = "non";

    /// <summary>
    /// Where the character keeps the buff's effects: indexes in <see cref="Character.BuffEffect"/>. Most buffs have
    /// one effect; AttackUp has one at each hand.
    /// </summary>
    public List<int> Effects = [];

    /// <summary>The position of an effect relative to its parent. Unset means 0.</summary>
    public Vector3 Position = new(Survivor_Status.Unset);

    /// <summary>Unset means 1.</summary>
    public Vector3 Scale = new(Survivor_Status.Unset);

    /// <summary>Only for AttackUp: the parents of its two effects, in the same order.</summary>
    public List<Transform?> Paraents = [];

    /// <summary>The template from which all its effects are created.</summary>
    public string BuffName = NoEffect;

    /// <summary>The total time in seconds.</summary>
    public float MaxTime;

    /// <summary>The remaining time in seconds.</summary>
    public float SpendTime;

    /// <summary>Whether the buff is active.</summary>
    public bool isBuffTime;

    /// <summary>Only for AttackUp: the layer of its effects; -1 for the default.</summary>
    public int isChangeLayer = -1;

    public void Stop()
    {
        SpendTime = 0;
        isBuffTime = false;
    }
}
