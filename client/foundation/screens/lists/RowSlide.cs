namespace Ironveil.Client;

/// <summary>A row of cards, longer than its view, that arrows move card by card. It rests at x 0.</summary>
public sealed class RowSlide : Component
{
    /// <summary>Design units a second.</summary>
    public float moveSpeed = 100;

    /// <summary>So many cards can be seen at once.</summary>
    public int inView = 1;

    /// <summary>The first card in view, once the row has come to rest.</summary>
    [NotStored] public int nextMoveNum;

    public int maxMoveNum => Math.Max(0, Transform.Children.Count(card => card.Owner.Active) - inView);

    public float slotWidthSize => Get<GridLayout>() is { } grid ? grid.Cell.X + grid.Spacing.X : 0;

    float targetPosX => -slotWidthSize * nextMoveNum;

    public void Move(bool isOnwards) => nextMoveNum = Math.Clamp(nextMoveNum + (isOnwards ? 1 : -1), 0, maxMoveNum);

    public void GoTargetSlotPos() => PutAt(targetPosX);

    public void Rewind()
    {
        nextMoveNum = 0;
        GoTargetSlotPos();
    }

    protected override void EveryFrame()
    {
        var (x, step) = (Transform.LocalPosition.X, moveSpeed * Clock.Delta);
        if (x != targetPosX)
            PutAt(Math.Clamp(targetPosX, x - step, x + step));
    }

    void PutAt(float x) => Transform.LocalPosition = Transform.LocalPosition with { X = x };
}
