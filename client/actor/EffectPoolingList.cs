using System.Numerics;

namespace Ironveil.Client;

/// <summary>The pool of effects and sounds. It knows its effects by template name, wherever they hang now.</summary>
public class EffectPoolingList
{
    public Dictionary<string, List<Effect>> EffectList { get; } = new(StringComparer.OrdinalIgnoreCase);

    public void SetTransform(Transform parent)
    {
    }

    public Effect? Create(string text, bool search) => null;

    public Effect? Create(string text, Transform parent, bool search) => null;

    public Effect? Create(string text, Vector3 pos) => null;

    /// <summary>The shown effects of that name. One list for all callers.</summary>
    public List<Effect> GetList(string text) => [];

    /// <summary>Hides all effects of that name.</summary>
    public void EffectOff(string text)
    {
    }

    /// <summary>Hides all effects: a round starts.</summary>
    public void removeAll()
    {
    }

    public void Clear()
    {
    }

    /// <summary>A fresh copy of a weapon's enchant effect.</summary>
    public SceneObject? EnchantEffect(string text) => null;
}
