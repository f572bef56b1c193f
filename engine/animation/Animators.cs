namespace Ironveil.Engine;

/// <summary>All active animators. They are evaluated once per frame, after the routines.</summary>
static class Animators
{
    static readonly List<Animator> Playing = [];

    public static void Add(Animator animator) => Playing.Add(animator);

    public static void Remove(Animator animator) => Playing.Remove(animator);

    public static void Evaluate()
    {
        // A method called by an animation may enable or disable other animators.
        for (var i = 0; i < Playing.Count; i++)
            Playing[i].EvaluateGuarded(Clock.Delta);
    }
}
