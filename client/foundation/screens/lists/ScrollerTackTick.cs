using System.Collections;

namespace Ironveil.Client;

/// <summary>Lets the content of a scroll view rest only at equally spaced stops.</summary>
public sealed class ScrollerTackTick : Component
{
    /// <summary>What moves.</summary>
    public SceneObject contents = null!;
    public ScrollView scroll = null!;

    /// <summary>Position of the first stop.</summary>
    public float startPosition;

    /// <summary>From one stop to the next; negative where the content moves left or down.</summary>
    public float interval = 1;

    /// <summary>Moves sideways, else up and down.</summary>
    public bool isX = true;

    [NotStored] public int currentPosotionCount;

    /// <summary>The last stop.</summary>
    public int MaxPositionCount;

    float Position
    {
        get => isX ? contents.Transform.LocalPosition.X : contents.Transform.LocalPosition.Y;
        set
        {
            var place = contents.Transform.LocalPosition;
            contents.Transform.LocalPosition = isX ? place with { X = value } : place with { Y = value };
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

    /// <summary>The finger was lifted: goes to the nearest stop.</summary>
    public void TouchUpEvent() => StartRoutine(Snap());

    IEnumerator Snap()
    {
        scroll.Elastic = scroll.Inertia = false;
        yield return null;
        var nearest = (int)((Math.Abs(Position - startPosition) + Math.Abs(interval) / 2) / Math.Abs(interval));
        yield return null;
        TargetPosition(nearest);
        yield return null;
        scroll.Elastic = scroll.Inertia = true;
    }
}
