using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// An object in a scene: a name, a place in the object tree, and components. It is shown when it and all objects
/// above it are active.
/// </summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> components = [];
    bool active = true;

    public SceneObject(string name, Transform? transform = null)
    {
        Name = name;
        Transform = transform ?? new Transform();
        Transform.Owner = this;
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>The layer number that ray, camera and contact masks test.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; private set; }

    /// <summary>The scene that the object belongs to; null for templates and everything below them.</summary>
    public Scene? Scene { get; internal set; }

    public SceneObject? Parent => Transform.Parent?.Owner;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The active flag of this object alone, whatever its parents say.</summary>
    public bool Active => active;

    /// <summary>Whether this object and all objects above it are active.</summary>
    public bool IsShown { get; private set; }

    /// <summary>All hooks that any of its components has ever used.</summary>
    internal HookKinds Uses { get; private set; }

    internal bool IsInWorld => Scene is not null && !IsDestroyed;

    /// <summary>
    /// Creates an empty object in the active scene and shows it at once. Below an object of a screen, it becomes part
    /// of that screen.
    /// </summary>
    public static SceneObject Create(string name, Transform? parent = null)
    {
        var created = new SceneObject(name, parent is UiRect ? new UiRect() : null);
        created.Place(parent);
        return created;
    }

    /// <summary>
    /// Shows or hides the object. Hiding it stops the routines of the object and of everything below it.
    /// </summary>
    public void SetActive(bool value)
    {
        if (active == value || IsDestroyed)
            return;

        active = value;
        Transform.ActiveChanged();
        UpdateShown();
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type, true)!);

    internal Component Add(Component component)
    {
        component.Owner = this;
        components.Add(component);
        World.Register(component);
        Uses |= component.Hooks.Uses;
        if (IsInWorld)
            World.Refresh(component);

        component.EnabledChanged();
        return component;
    }

    /// <summary>
    /// The first component of that class or interface on this object. If there is none, the transform may match.
    /// </summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T match && !component.IsDestroyed)
                return match;
        }

        return Transform as T;
    }

    /// <summary>The first component of that type on this object. The transform never matches.</summary>
    public Component? Get(Type type)
    {
        foreach (var component in components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
                return component;
        }

        return null;
    }

    /// <summary>All components of that class or interface on this object, without the transform.</summary>
    public List<T> GetAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var component in components)
        {
            if (component is T match && !component.IsDestroyed)
                found.Add(match);
        }

        return found;
    }

    /// <summary>
    /// Searches this object first, then depth first below it. Hidden objects are skipped unless asked for.
    /// </summary>
    public T? GetBelow<T>(bool includeHidden = false) where T : class
    {
        if (!includeHidden && !Active)
            return null;

        if (Get<T>() is { } match)
            return match;

        foreach (var child in Transform.Children)
        {
            if (child.Owner.GetBelow<T>(includeHidden) is { } found)
                return found;
        }

        return null;
    }

    public List<T> GetAllBelow<T>(bool includeHidden = false) where T : class
    {
        var found = new List<T>();
        Collect(found, includeHidden);
        return found;
    }

    /// <summary>Fills a list of the caller's instead of creating one. The list is cleared first.</summary>
    public void GetAllBelow<T>(List<T> found, bool includeHidden = false) where T : class
    {
        found.Clear();
        Collect(found, includeHidden);
    }

    void Collect<T>(List<T> found, bool includeHidden) where T : class
    {
        if (!includeHidden && !Active)
            return;

        foreach (var component in components)
        {
            if (component is T match && !component.IsDestroyed)
                found.Add(match);
        }

        if (Transform is T transform)
            found.Add(transform);

        // Called for every sound in a match, so it must not allocate.
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.Child(i).Owner.Collect(found, includeHidden);
    }

    /// <summary>Searches this object first, then its parents.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var current = this; current != null; current = current.Parent)
        {
            if (current.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Whether this is the given object or lies anywhere below it.</summary>
    public bool IsWithin(SceneObject? other)
    {
        for (var current = this; current is not null; current = current.Parent)
        {
            if (ReferenceEquals(current, other))
                return true;
        }

        return false;
    }

    /// <summary>The first shown object of that name in the loaded scenes.</summary>
    public static SceneObject? Find(string name) => Scenes.FindShown(o => o.Name == name);

    public static SceneObject? FindByTag(string tag) => Scenes.FindShown(o => o.Tag == tag);

    /// <summary>The first component of that class on a shown object of the loaded scenes.</summary>
    public static T? FindOne<T>() where T : class
    {
        T? found = null;
        Scenes.FindShown(o => (found = o.Get<T>()) is not null);
        return found;
    }

    public static List<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in Scenes.AllRoots())
            root.Collect(found, includeHidden: false);

        return found;
    }

    /// <summary>Sets the object's layer and that of everything below it.</summary>
    public void SetLayerBelow(int layer)
    {
        Layer = layer;
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.Child(i).Owner.SetLayerBelow(layer);
    }

    /// <summary>Keeps the object when the scene changes. It must be at the top level of its scene.</summary>
    public void KeepAcrossScenes()
    {
        if (Parent == null && Scene is not null)
            Scenes.MoveTo(this, Scenes.Persistent);
    }

    /// <summary>
    /// Makes a deep copy of a template or a scene object, named after it with "(Clone)" appended. The created and
    /// enabled hooks run inside this call, before the caller can move the copy.
    /// </summary>
    public static SceneObject Copy(SceneObject original, Transform? parent = null)
    {
        var copy = Copier.Copy(original);
        copy.Name = original.Name + "(Clone)";
        copy.Place(parent);
        return copy;
    }

    public static SceneObject Copy(SceneObject original, Vector3 position, Quaternion rotation)
    {
        var copy = Copier.Copy(original);
        copy.Name = original.Name + "(Clone)";
        copy.Transform.LocalPosition = position;
        copy.Transform.LocalRotation = rotation;
        copy.Place(null);
        return copy;
    }

    /// <summary>Copies the whole object that the component belongs to and returns the copied component.</summary>
    public static T Copy<T>(T original, Transform? parent = null) where T : Component
    {
        var index = original.Owner.components.IndexOf(original);
        return (T)Copy(original.Owner, parent).components[index];
    }

    /// <summary>Destroys the object and everything below it at the end of this frame.</summary>
    public static void Destroy(SceneObject? target)
    {
        if (target != null)
            World.MarkDestroyed(target);
    }

    public static void Destroy(Component? target)
    {
        if (target != null)
            World.MarkDestroyed(target);
    }

    /// <summary>Activates the objects of a loaded scene. All created hooks run before the first enabled hook.</summary>
    internal static void ShowTogether(SceneObject[] roots)
    {
        foreach (var root in roots)
        {
            if (root.active)
                root.SetShown(true);
        }

        foreach (var root in roots)
            root.CreateAll();

        foreach (var root in roots)
            root.RefreshAll();
    }

    /// <summary>Puts a new object into the active scene or below a parent, and activates it.</summary>
    internal void Place(Transform? parent)
    {
        if (parent is not null)
        {
            Transform.AttachTo(parent);
            Transform.Settle();
            SetScene(parent.Owner.Scene);
        }
        else
        {
            Scenes.Active.Roots.Add(this);
            SetScene(Scenes.Active);
        }

        UpdateShown();
    }

    internal void SetScene(Scene? scene)
    {
        Scene = scene;
        foreach (var child in Transform.Children)
            child.Owner.SetScene(scene);
    }

    /// <summary>
    /// Moves the object to the scene of its new parent, or to the top level of its own scene if it has no parent now.
    /// </summary>
    internal void FollowParent()
    {
        if (Transform.Parent?.Owner is { } above)
        {
            Scene?.Roots.Remove(this);
            if (Scene != above.Scene)
                SetScene(above.Scene);
        }
        else if (Scene is not null && !Scene.Roots.Contains(this))
        {
            Scene.Roots.Add(this);
        }

        UpdateShown();
        // If a hook moves it while its old parent is being shown, the parent doesn't enable its components any more.
        if (IsShown)
            RefreshAll();
    }

    /// <summary>Updates <see cref="IsShown"/> for this object and everything below it.</summary>
    void UpdateShown()
    {
        var shown = active && Scene is not null && (Transform.Parent is null || Transform.Parent.Owner.IsShown);
        if (shown == IsShown)
            return;

        SetShown(shown);
        if (shown)
        {
            // Run all created hooks before the first enabled hook, so that components of one copy can rely on each
            // other.
            CreateAll();
        }
        else
        {
            Routines.StopHidden();
        }

        RefreshAll();
    }

    void SetShown(bool shown)
    {
        IsShown = shown;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.Child(i).Owner is { active: true } child)
                child.SetShown(shown);
        }
    }

    void CreateAll()
    {
        for (var i = 0; i < components.Count && IsShown; i++)
        {
            if (components[i].Enabled)
                World.Create(components[i]);
        }

        for (var i = 0; i < Transform.ChildCount && IsShown; i++)
        {
            if (Transform.Child(i).Owner.IsShown)
                Transform.Child(i).Owner.CreateAll();
        }
    }

    void RefreshAll()
    {
        for (var i = 0; i < components.Count; i++)
            World.Refresh(components[i]);

        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.Child(i).Owner.RefreshAll();
    }

    internal void DestroyNow(Component component)
    {
        if (component.IsDestroyed)
            return;

        component.Enabled = false;
        Routines.StopAll(component);
        DestroyComponent(component);
        components.Remove(component);
    }

    internal void DestroyNow()
    {
        if (IsDestroyed)
            return;

        SetActive(false);
        DestroyAll();
        Transform.Detach();
        Scene?.Roots.Remove(this);
    }

    void DestroyAll()
    {
        foreach (var child in Transform.Children)
            child.Owner.DestroyAll();

        foreach (var component in components)
            DestroyComponent(component);

        IsDestroyed = true;
        Transform.IsDestroyed = true;
    }

    static void DestroyComponent(Component component)
    {
        if (component.WasCreated)
            World.Guard(component.WhenDestroyed,
                component.GetType().Name + " on " + component.Owner.Name + ", destroyed");

        component.IsDestroyed = true;
    }

    public override string ToString() => Name;
}
