using System.Collections;

namespace Ironveil.Client;

/// <summary>Makes the content of a scroll view stop only at equally spaced positions.</summary>
[Unused]
public sealed class ScrollerTackTick : Component
{
    /// <summary>The part that moves.</summary>
    public SceneObject contents = null!;
    public ScrollView scroll = null!;

    /// <summary>The position of the first stop.</summary>
    public float startPosition;

    /// <summary>Distance between two stops; negative if the content moves left or down.</summary>
    public float interval = 1;

    /// <summary>Whether it scrolls horizontally.</summary>
    public bool isX = true;

    [NotStored] public int currentPosotionCount;

    /// <summary>The index of the last stop.</summary>
    public int MaxPositionCount;

    float Position
    {
        get => isX ? contents.Transform.LocalPosition.X : contents.Transform.LocalPosition.Y;
        set
        {
            var position = contents.Transform.LocalPosition;
            contents.Transform.LocalPosition = isX ? position with { X = value } : position with { Y = value };
        }
    }

    protected override void WhenEnabled() => TargetPosition(0);

    /// <summary>Jumps to a stop.</summary>
    public void TargetPosition(int a)
    {
        Position = startPosition + interval * a;
        currentPosotionCount = a;
    }

    public void AddPosition()
    {
        if (currentPosotionCount < MaxPositionCount)
            TargetPosition(currentPosotionCount + 1);
    }

    public void subtractionPosition()
    {
        if (currentPosotionCount > 0)
            TargetPosition(currentPosotionCount - 1);
    }

    /// <summary>Called when the pointer is released: moves to the nearest stop.</summary>
    public void TouchUpEvent() => StartRoutine(Snap());

    IEnumerator Snap()
    {
        // Otherwise the scroll view would continue its own movement.
        scroll.Elastic = scroll.Inertia = false;
        yield return null;
        var nearest = (int)((Math.Abs(Position - startPosition) + Math.Abs(interval) / 2) / Math.Abs(interval));
        yield return null;
        TargetPosition(nearest);
        yield return null;
        scroll.Elastic = scroll.Inertia = true;
    }
}
