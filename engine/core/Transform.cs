using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Position, rotation and scale of a scene object, and its place in the object tree. Left-handed: x right, y up, z
/// forward. Angles are in degrees from 0 to 360. Euler angles (x, y, z) rotate by z (roll), then x (pitch, positive
/// looks down), then y (yaw, positive turns right).
/// </summary>
public class Transform : EngineObject
{
    readonly List<Transform> children = [];
    Transform? parent;
    [Stored] Vector3 localPosition;
    [Stored] Vector3 localEuler;
    [Stored] bool eulerIsStale;
    [Stored] Quaternion localRotation = Quaternion.Identity;
    [Stored] Vector3 localScale = Vector3.One;
    bool worldIsStale = true;
    Vector3 worldPosition;
    Quaternion worldRotation;
    Vector3 worldScale;

    /// <summary>Whether the physics must be told when this object moves.</summary>
    internal bool HasColliders;

    public SceneObject Owner { get; internal set; } = null!;

    public Transform? Parent => parent.OrNull();

    public int ChildCount => children.Count;

    public IReadOnlyList<Transform> Children => children;

    public Transform Child(int index) => children[index];

    /// <summary>Position relative to the parent's pivot.</summary>
    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            RequireNumber(value.X + value.Y + value.Z);
            if (localPosition == value)
                return;

            localPosition = value;
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            RequireNumber(value.X + value.Y + value.Z + value.W);
            if (localRotation == value)
                return;

            localRotation = Quaternion.Normalize(value);
            eulerIsStale = true;
            MarkMoved();
        }
    }

    /// <summary>Returns the angles that were last set, not others that mean the same rotation.</summary>
    public Vector3 LocalEuler
    {
        get
        {
            if (eulerIsStale)
                localEuler = Angles.FromRotation(localRotation);

            eulerIsStale = false;
            return localEuler;
        }

        set
        {
            RequireNumber(value.X + value.Y + value.Z);
            value = new Vector3(Angles.Wrap(value.X), Angles.Wrap(value.Y), Angles.Wrap(value.Z));
            if (LocalEuler == value)
                return;

            localEuler = value;
            localRotation = Angles.ToRotation(value);
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            RequireNumber(value.X + value.Y + value.Z);
            if (localScale == value)
                return;

            localScale = value;
            MarkMoved();
        }
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return worldPosition;
        }

        set => LocalPosition = parent == null ? value : parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return worldRotation;
        }

        set => LocalRotation = parent == null ? value : Quaternion.Inverse(parent.Rotation) * value;
    }

    public Vector3 Euler
    {
        get => parent == null ? LocalEuler : Angles.FromRotation(Rotation);
        set
        {
            if (parent == null)
                LocalEuler = value;
            else
                Rotation = Angles.ToRotation(value);
        }
    }

    /// <summary>The world scale: this object's scale multiplied by those of all its parents.</summary>
    public Vector3 Scale
    {
        get
        {
            Refresh();
            return worldScale;
        }
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Angles.RotationTowards(value, Vector3.UnitY);
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>Converts a point from this object's space to the world.</summary>
    public Vector3 ToWorld(Vector3 local)
    {
        Refresh();
        return worldPosition + Vector3.Transform(local * worldScale, worldRotation);
    }

    public Vector3 ToLocal(Vector3 world)
    {
        Refresh();
        var turned = Vector3.Transform(world - worldPosition, Quaternion.Inverse(worldRotation));
        return new Vector3(Divide(turned.X, worldScale.X), Divide(turned.Y, worldScale.Y),
            Divide(turned.Z, worldScale.Z));
    }

    public Matrix4x4 WorldMatrix
    {
        get
        {
            Refresh();
            return Matrix4x4.CreateScale(worldScale) * Matrix4x4.CreateFromQuaternion(worldRotation)
                * Matrix4x4.CreateTranslation(worldPosition);
        }
    }

    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);

    public void LookAt(Vector3 point, Vector3 up)
    {
        var direction = point - Position;
        if (direction.LengthSquared() > 1e-12f)
            Rotation = Angles.RotationTowards(direction, up);
    }

    /// <summary>Rotates about a world axis through this object's position.</summary>
    public void Rotate(Vector3 worldAxis, float degrees) =>
        Rotation = Quaternion.CreateFromAxisAngle(Vector3.Normalize(worldAxis), Angles.Radians(degrees)) * Rotation;

    /// <summary>Rotates about one of this object's axes.</summary>
    public void RotateLocal(Vector3 ownAxis, float degrees) =>
        LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(ownAxis), Angles.Radians(degrees));

    /// <summary>
    /// Moves the object below another one, or to the top level of its scene for null. With <paramref
    /// name="keepWorld"/> it keeps its place in the world, otherwise its local values.
    /// </summary>
    public void SetParent(Transform? newParent, bool keepWorld = true)
    {
        // A destroyed parent equals null, but the object must still be detached from it.
        if (parent == newParent && (parent is null) == (newParent is null))
            return;

        for (var ancestor = newParent; ancestor is not null; ancestor = ancestor.parent)
        {
            if (ReferenceEquals(ancestor, this))
                throw new InvalidOperationException($"{Owner.Name} can't be its own parent");
        }

        var position = Position;
        var rotation = Rotation;
        var scale = Scale;
        Detach();
        if (newParent is not null)
        {
            parent = newParent;
            newParent.children.Add(this);
            newParent.ChildrenChanged();
        }

        Owner.FollowParent();
        MarkMoved();
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            var parentScale = parent?.Scale ?? Vector3.One;
            LocalScale = new Vector3(
                Divide(scale.X, parentScale.X),
                Divide(scale.Y, parentScale.Y),
                Divide(scale.Z, parentScale.Z));
        }

        ParentChanged();
    }

    /// <summary>Position among the parent's children. Later ones are drawn above earlier ones.</summary>
    public int SiblingIndex
    {
        get => parent is null ? Owner.Scene?.RootIndex(Owner) ?? 0 : parent.children.IndexOf(this);
        set
        {
            if (parent is null)
                return;

            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.ChildrenChanged();
        }
    }

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    public void SetAsFirstSibling() => SiblingIndex = 0;

    /// <summary>Whether this object lies below the other one, at any depth.</summary>
    public bool IsBelow(Transform other)
    {
        for (var ancestor = parent; ancestor is not null; ancestor = ancestor.parent)
        {
            if (ReferenceEquals(ancestor, other))
                return true;
        }

        return false;
    }

    /// <summary>Finds a descendant by its path of names, separated by slashes. Hidden objects are found too.</summary>
    public Transform? Find(string path)
    {
        var current = this;
        var remaining = path.AsSpan();
        while (true)
        {
            var end = remaining.IndexOf('/');
            var name = end < 0 ? remaining : remaining[..end];
            Transform? next = null;
            for (var i = 0; i < current.children.Count && next is null; i++)
            {
                if (name.SequenceEqual(current.children[i].Owner.Name))
                    next = current.children[i];
            }

            if (next is null || end < 0)
                return next;

            current = next;
            remaining = remaining[(end + 1)..];
        }
    }

    internal void Detach()
    {
        if (parent is null)
            return;

        parent.children.Remove(this);
        parent.ChildrenChanged();
        parent = null;
    }

    /// <summary>Connects two objects that are still being built, without calling any change hook.</summary>
    internal void AttachTo(Transform newParent)
    {
        parent = newParent;
        newParent.children.Add(this);
    }

    /// <summary>Calls the change hooks that <see cref="AttachTo"/> left out.</summary>
    internal void Settle()
    {
        MarkMoved();
        ParentChanged();
        parent?.ChildrenChanged();
    }

    /// <summary>Called when this object's local position, rotation or scale changed.</summary>
    protected virtual void Moved()
    {
    }

    protected virtual void ParentChanged()
    {
    }

    protected virtual void ChildrenChanged()
    {
    }

    /// <summary>Called when this object's own active flag changed.</summary>
    protected internal virtual void ActiveChanged()
    {
    }

    /// <summary>
    /// Sets the position without going through <see cref="LocalPosition"/>, for layouts that compute it.
    /// </summary>
    protected void PlaceAt(Vector3 position)
    {
        if (localPosition == position)
            return;

        localPosition = position;
        MarkMoved();
    }

    internal void MarkMoved()
    {
        MarkStale();
        Moved();
    }

    void MarkStale()
    {
        // Everything below is stale then too, because refreshing a child refreshes its parents first.
        if (worldIsStale)
            return;

        worldIsStale = true;
        if (HasColliders)
            Colliders.MarkMoved(this);

        foreach (var child in children)
            child.MarkStale();
    }

    void Refresh()
    {
        if (!worldIsStale)
            return;

        if (parent is null)
        {
            worldPosition = localPosition;
            worldRotation = localRotation;
            worldScale = localScale;
        }
        else
        {
            parent.Refresh();
            worldPosition = parent.worldPosition
                + Vector3.Transform(localPosition * parent.worldScale, parent.worldRotation);
            worldRotation = Quaternion.Normalize(parent.worldRotation * localRotation);
            worldScale = parent.worldScale * localScale;
        }

        worldIsStale = false;
    }

    static float Divide(float value, float by) => by == 0 ? 0 : value / by;

    void RequireNumber(float sum)
    {
        if (float.IsNaN(sum))
            throw new ArgumentException($"{Owner?.Name}: position, rotation and scale must be numbers");
    }
}
