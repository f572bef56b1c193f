using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The pool of effects and sounds. It finds effects by template name, ignoring case, wherever they are attached. Many
/// are attached to weapons and destroyed with them.
/// </summary>
public class EffectPoolingList
{
    readonly List<Effect> m_activeList = [];
    Transform? m_owner;

    /// <summary>All effects by template name, in order of creation, including hidden ones.</summary>
    public Dictionary<string, List<Effect>> EffectList { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Creates the parent for effects that aren't attached to anything else.</summary>
    public void SetTransform(Transform parent) => m_owner = SceneObject.Create("Effect", parent).Transform;

    /// <summary>All effects of a template, including hidden and destroyed ones.</summary>
    public List<Effect> SearchEffectList(string name)
    {
        if (!EffectList.TryGetValue(name, out var list))
            EffectList[name] = list = [];

        return list;
    }

    /// <summary>Plays an effect. Returns null if there is no such template.</summary>
    /// <param name="search">Whether to reuse a hidden effect, wherever it is attached, instead of a new one.</param>
    public Effect? Create(string? text, bool search)
    {
        if (text is null || m_owner == null)
            return null;

        if (search && SearchList(SearchEffectList(text)) is { } idle)
            return idle;

        return Make(text, m_owner);
    }

    /// <summary>Plays an effect attached to a parent.</summary>
    /// <param name="search">Whether to reuse a hidden effect of that parent instead of a new one.</param>
    public Effect? Create(string? text, Transform? parent, bool search)
    {
        if (text is null || parent == null)
            return null;

        var effect = search ? SearchList(text, parent) : null;
        effect ??= Make(text, parent);
        if (effect is not null)
            effect.Transform.LocalPosition = default;

        return effect;
    }

    /// <summary>Plays an effect at a position in the world.</summary>
    public Effect? Create(string? text, Vector3 pos)
    {
        var effect = Create(text, search: true);
        if (effect is not null)
            effect.Transform.Position = pos;

        return effect;
    }

    /// <summary>
    /// Shows the first unused effect. Skips those with a hidden parent, which would be invisible and silent.
    /// </summary>
    static Effect? SearchList(List<Effect> list)
    {
        foreach (var effect in list)
        {
            if (effect == null || effect.Owner.IsShown || effect.Owner.Parent is { IsShown: false })
                continue;

            effect.Owner.SetActive(true);
            return effect;
        }

        return null;
    }

    static Effect? SearchList(string text, Transform parent)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.Child(i).Owner;
            if (child.IsShown || !child.Name.Equals(text, StringComparison.OrdinalIgnoreCase))
                continue;

            child.SetActive(true);
            return child.Get<Effect>();
        }

        return null;
    }

    static Effect? LoadResource(string text) => ResourceManager.Instance.Load<Effect>("Effect/" + text);

    Effect? Make(string text, Transform parent)
    {
        if (LoadResource(text) is not { } template)
            return null;

        var effect = SceneObject.Copy(template, parent);
        effect.Owner.Name = text;
        effect.name = text;
        AddList(effect, text);
        return effect;
    }

    void AddList(Effect effect, string name) => SearchEffectList(name).Add(effect);

    /// <summary>All effects of that name, including hidden ones. All callers share the same list.</summary>
    public List<Effect> GetList(string text)
    {
        m_activeList.Clear();
        foreach (var effect in SearchEffectList(text))
        {
            if (effect != null)
                m_activeList.Add(effect);
        }

        return m_activeList;
    }

    /// <summary>Hides all effects of that name at once.</summary>
    public void EffectOff(string text)
    {
        foreach (var effect in SearchEffectList(text))
        {
            if (effect == null)
                continue;

            effect.Remove();
            effect.Owner.SetActive(false);
        }
    }

    /// <summary>Fades out all effects at the start of a round.</summary>
    public void removeAll()
    {
        foreach (var list in EffectList.Values)
        {
            foreach (var effect in list)
            {
                if (effect != null)
                    effect.Remove();
            }
        }
    }

    public void Clear()
    {
        foreach (var list in EffectList.Values)
        {
            foreach (var effect in list)
            {
                if (effect != null)
                    SceneObject.Destroy(effect.Owner);
            }

            list.Clear();
        }
    }

    /// <summary>
    /// Creates a copy of a weapon's enchantment effect, which belongs to the caller. Returns null if the effect is
    /// off in the options.
    /// </summary>
    public SceneObject? EnchantEffect(string text)
    {
        if (Game_Optione.instance.EnchantEffectValue == 0
            || ResourceManager.Instance.Load<SceneObject>("Effect/" + text) is not { } template)
            return null;

        return SceneObject.Copy(template);
    }
}
