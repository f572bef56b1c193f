using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Two colliders, in any order.</summary>
readonly record struct ColliderPair
{
    public readonly Collider One, Other;

    public ColliderPair(Collider one, Collider other) =>
        (One, Other) = one.Sequence <= other.Sequence ? (one, other) : (other, one);
}

/// <summary>
/// Finds out in each step which colliders touch, and calls the hooks on both objects and on the bodies they belong
/// to. Only contacts with a listener are checked.
/// </summary>
static class Touches
{
    struct Meeting
    {
        public bool IsTrigger;
        public int FirstSeen, LastSeen;
        public Vector3 Point;

        /// <summary>Points from the second collider to the first.</summary>
        public Vector3 Normal;
    }

    static readonly Dictionary<ColliderPair, Meeting> Meetings = [];
    static readonly List<(ColliderPair Pair, Meeting Meeting)> News = [];
    static readonly List<Collider> Near = [];
    static int step;

    /// <summary>Records a contact of solid colliders in this step. The normal points to the first one.</summary>
    public static void Note(Collider one, Collider other, Vector3 point, Vector3 normal)
    {
        if (one.Slot < 0 || other.Slot < 0 || ((ListensOn(one) | ListensOn(other)) & Kinds.Touch) == 0)
            return;

        var pair = new ColliderPair(one, other);
        See(pair, false, point, ReferenceEquals(pair.One, one) ? normal : -normal);
    }

    static void See(ColliderPair pair, bool isTrigger, Vector3 point, Vector3 normal)
    {
        if (!Meetings.TryGetValue(pair, out var meeting) || meeting.IsTrigger != isTrigger)
            meeting = new Meeting { IsTrigger = isTrigger, FirstSeen = step };

        meeting.LastSeen = step;
        meeting.Point = point;
        meeting.Normal = normal;
        Meetings[pair] = meeting;
    }

    /// <summary>The hooks that the components of a collider's object and body override.</summary>
    static Kinds ListensOn(Collider collider) => collider.Owner.Uses | (collider.Body?.Owner.Uses ?? Kinds.None);

    public static void Begin() => step++;

    /// <summary>Reports all changes since the last step.</summary>
    public static void Finish()
    {
        FindTriggers();
        News.Clear();
        foreach (var (pair, meeting) in Meetings)
            News.Add((pair, meeting));

        for (var i = 0; i < News.Count; i++)
        {
            var (pair, meeting) = News[i];
            if (meeting.LastSeen != step)
                Meetings.Remove(pair);

            Tell(pair.One, pair.Other, meeting, meeting.Normal);
            Tell(pair.Other, pair.One, meeting, -meeting.Normal);
        }
    }

    static void FindTriggers()
    {
        var all = Colliders.All;
        for (var i = 0; i < all.Length; i++)
        {
            var listener = all[i];
            if ((ListensOn(listener) & Kinds.Trigger) == 0)
                continue;

            Near.Clear();
            var (low, high) = Colliders.BoundsOf(listener);
            Colliders.Collect(low, high, Near);
            foreach (var other in Near)
            {
                if ((listener.IsTrigger || other.IsTrigger) && (listener.IsMover || other.IsMover)
                    && !AreOne(listener, other)
                    && Overlap(listener, other))
                    See(new ColliderPair(listener, other), true, default, default);
            }
        }
    }

    /// <summary>
    /// Everything below an object belongs to it: a character doesn't touch its own bones, nor a body its own parts.
    /// </summary>
    static bool AreOne(Collider one, Collider other) =>
        ReferenceEquals(one.Owner, other.Owner) || one.Transform.IsBelow(other.Transform)
            || other.Transform.IsBelow(one.Transform)
        || one.Body is not null && ReferenceEquals(one.Body, other.Body);

    static bool Overlap(Collider one, Collider other)
    {
        if (one is MeshCollider mesh)
            return other is not MeshCollider && mesh.Overlaps(Colliders.SolidOf(other));

        return other is MeshCollider otherMesh ? otherMesh.Overlaps(Colliders.SolidOf(one))
            : Colliders.SolidOf(one).Overlaps(Colliders.SolidOf(other));
    }

    static void Tell(Collider to, Collider about, in Meeting meeting, Vector3 normal)
    {
        Tell(to.Owner, about, meeting, normal);
        if (to.Body is { } body && !ReferenceEquals(body.Owner, to.Owner))
            Tell(body.Owner, about, meeting, normal);
    }

    static void Tell(SceneObject to, Collider about, in Meeting meeting, Vector3 normal)
    {
        var kind = meeting.IsTrigger ? Kinds.Trigger : Kinds.Touch;
        var components = to.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.IsLive || (component.Hooks.Uses & kind) == 0)
                continue;

            try
            {
                Tell(component, about, meeting, normal);
            }
            catch (Exception e)
            {
                Log.Error(e, $"{component.GetType().Name} on {to.Name}, contact with {about.Name}");
            }
        }
    }

    static void Tell(Component component, Collider about, in Meeting meeting, Vector3 normal)
    {
        var isNew = meeting.FirstSeen == step;
        var isOver = meeting.LastSeen != step;
        if (meeting.IsTrigger)
        {
            if (isOver)
                component.WhenTriggerLeft(about);
            else if (isNew)
                component.WhenTriggerEntered(about);
            else
                component.WhileTriggered(about);

            return;
        }

        var contact = new Contact(about, meeting.Point, normal);
        if (isOver)
            component.WhenTouchEnded(contact);
        else if (isNew)
            component.WhenTouched(contact);
        else
            component.WhileTouched(contact);
    }

    public static void Reset()
    {
        Meetings.Clear();
        News.Clear();
        Near.Clear();
    }
}
