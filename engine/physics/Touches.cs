using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Two colliders, in any order.</summary>
readonly record struct ColliderPair
{
    public readonly Collider One, Other;

    public ColliderPair(Collider one, Collider other)
    {
        var isOrdered = one.Sequence <= other.Sequence;
        One = isOrdered ? one : other;
        Other = isOrdered ? other : one;
    }
}

/// <summary>
/// Finds out in each step which colliders touch, and calls the hooks on both objects and on the bodies they belong
/// to. Only contacts with a listener are checked.
/// </summary>
static class Touches
{
    struct TouchState
    {
        public bool IsTrigger;

        /// <summary>The steps in which the contact was first and last found.</summary>
        public int FirstSeen, LastSeen;
        public Vector3 Point;

        /// <summary>Points from the second collider to the first.</summary>
        public Vector3 Normal;
    }

    static readonly Dictionary<ColliderPair, TouchState> States = [];

    /// <summary>A copy of the states to go through, because hooks can change them.</summary>
    static readonly List<(ColliderPair Pair, TouchState State)> Snapshot = [];
    static readonly List<Collider> Near = [];
    static int step;

    /// <summary>Records a contact of solid colliders in this step. The normal points to the first one.</summary>
    public static void Record(Collider one, Collider other, Vector3 point, Vector3 normal)
    {
        var areActive = one.Slot >= 0 && other.Slot >= 0;
        var hasListener = ((HooksOf(one) | HooksOf(other)) & HookKinds.Touch) != 0;
        if (!areActive || !hasListener)
            return;

        var pair = new ColliderPair(one, other);
        Update(pair, isTrigger: false, point, ReferenceEquals(pair.One, one) ? normal : -normal);
    }

    static void Update(ColliderPair pair, bool isTrigger, Vector3 point, Vector3 normal)
    {
        if (!States.TryGetValue(pair, out var state) || state.IsTrigger != isTrigger)
            state = new TouchState { IsTrigger = isTrigger, FirstSeen = step };

        state.LastSeen = step;
        state.Point = point;
        state.Normal = normal;
        States[pair] = state;
    }

    /// <summary>The hooks that the components of a collider's object and body override.</summary>
    static HookKinds HooksOf(Collider collider) => collider.Owner.Uses | (collider.Body?.Owner.Uses ?? HookKinds.None);

    public static void Begin() => step++;

    /// <summary>Reports all changes since the last step.</summary>
    public static void Finish()
    {
        FindTriggers();
        Snapshot.Clear();
        foreach (var (pair, state) in States)
            Snapshot.Add((pair, state));

        for (var i = 0; i < Snapshot.Count; i++)
        {
            var (pair, state) = Snapshot[i];
            if (state.LastSeen != step)
                States.Remove(pair);

            Notify(pair.One, pair.Other, state, state.Normal);
            Notify(pair.Other, pair.One, state, -state.Normal);
        }
    }

    static void FindTriggers()
    {
        var all = Colliders.All;
        for (var i = 0; i < all.Length; i++)
        {
            var listener = all[i];
            if ((HooksOf(listener) & HookKinds.Trigger) == 0)
                continue;

            Near.Clear();
            var (low, high) = Colliders.BoundsOf(listener);
            Colliders.Collect(low, high, Near);
            foreach (var other in Near)
            {
                var hasTrigger = listener.IsTrigger || other.IsTrigger;
                var canMove = listener.IsMover || other.IsMover;
                if (hasTrigger && canMove && !BelongTogether(listener, other) && Overlap(listener, other))
                    Update(new ColliderPair(listener, other), isTrigger: true, point: default, normal: default);
            }
        }
    }

    /// <summary>
    /// Everything below an object belongs to it: a character doesn't touch its own bones, nor a body its own parts.
    /// </summary>
    static bool BelongTogether(Collider one, Collider other)
    {
        if (ReferenceEquals(one.Owner, other.Owner))
            return true;

        if (one.Transform.IsBelow(other.Transform) || other.Transform.IsBelow(one.Transform))
            return true;

        return one.Body is not null && ReferenceEquals(one.Body, other.Body);
    }

    static bool Overlap(Collider one, Collider other)
    {
        if (one is MeshCollider mesh)
            return other is not MeshCollider && mesh.Overlaps(Colliders.SolidOf(other));

        return other is MeshCollider otherMesh
            ? otherMesh.Overlaps(Colliders.SolidOf(one))
            : Colliders.SolidOf(one).Overlaps(Colliders.SolidOf(other));
    }

    static void Notify(Collider receiver, Collider other, in TouchState state, Vector3 normal)
    {
        Notify(receiver.Owner, other, state, normal);
        if (receiver.Body is { } body && !ReferenceEquals(body.Owner, receiver.Owner))
            Notify(body.Owner, other, state, normal);
    }

    static void Notify(SceneObject receiver, Collider other, in TouchState state, Vector3 normal)
    {
        var kind = state.IsTrigger ? HookKinds.Trigger : HookKinds.Touch;
        var components = receiver.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.IsLive || (component.Hooks.Uses & kind) == 0)
                continue;

            try
            {
                Notify(component, other, state, normal);
            }
            catch (Exception e)
            {
                Log.Error(e, $"{component.GetType().Name} on {receiver.Name}, contact with {other.Name}");
            }
        }
    }

    static void Notify(Component component, Collider other, in TouchState state, Vector3 normal)
    {
        var isNew = state.FirstSeen == step;
        var isOver = state.LastSeen != step;
        if (state.IsTrigger)
        {
            if (isOver)
                component.WhenTriggerLeft(other);
            else if (isNew)
                component.WhenTriggerEntered(other);
            else
                component.WhileTriggered(other);

            return;
        }

        var contact = new Contact(other, state.Point, normal);
        if (isOver)
            component.WhenTouchEnded(contact);
        else if (isNew)
            component.WhenTouched(contact);
        else
            component.WhileTouched(contact);
    }

    public static void Reset()
    {
        States.Clear();
        Snapshot.Clear();
        Near.Clear();
    }
}
