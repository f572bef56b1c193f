using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Switches between pages that are side by side.</summary>
[Unused]
public sealed class ScrollMove : Component
{
    public UiRect content = null!;

    /// <summary>The number of pages.</summary>
    public int count = 1;

    /// <summary>The position of the content, or the one that it is moving to.</summary>
    [NotStored] public float pos;

    /// <summary>
    /// The position for the first page until the first movement. From then on the same as <see cref="pos"/>.
    /// </summary>
    [NotStored] public float movepos;
    [NotStored] public bool isScroll;

    Routine? moving;

    /// <summary>Half the width of a page. The content's pivot is its middle, so MaxX is half its width.</summary>
    float HalfPage => content.MaxX / count;

    /// <summary>The position of the content while the first page is visible.</summary>
    float FirstPage => content.MaxX - HalfPage;

    /// <summary>The position of the content while the last page is visible.</summary>
    float LastPage => content.MinX + HalfPage;

    protected override void WhenStarted()
    {
        pos = content.LocalPosition.X;
        movepos = FirstPage;
    }

    public void Right()
    {
        if (!IsAt(LastPage))
            MoveBy(-content.Width / count);
    }

    public void Left()
    {
        if (!IsAt(FirstPage))
            MoveBy(content.Width / count);
    }

    bool IsAt(float page) => Math.Abs(page - movepos) < 0.01f;

    void MoveBy(float distance)
    {
        pos += distance;
        movepos = pos;
        isScroll = true;
        moving?.Stop();
        moving = StartRoutine(Move());
    }

    /// <summary>Moves quickly at first, then more and more slowly.</summary>
    IEnumerator Move()
    {
        const float speed = 5, closeEnough = 0.1f;
        while (isScroll)
        {
            var fraction = Math.Clamp(Clock.Delta * speed, 0, 1);
            var position = content.LocalPosition;
            var next = new Vector2(position.X + (movepos - position.X) * fraction, position.Y - position.Y * fraction);
            content.LocalPosition = new Vector3(next, 0);
            isScroll = Vector2.Distance(next, new Vector2(movepos, 0)) >= closeEnough;
            yield return null;
        }
    }
}
