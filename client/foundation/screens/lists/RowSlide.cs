namespace Ironveil.Client;

/// <summary>
/// A row of cards that is longer than its view. Arrow buttons move it card by card. Its rest position is x 0.
/// </summary>
public sealed class RowSlide : Component
{
    /// <summary>In design units per second.</summary>
    public float moveSpeed = 100;

    /// <summary>The number of cards visible at once.</summary>
    public int inView = 1;

    /// <summary>The first visible card when the movement has ended.</summary>
    [NotStored] public int nextMoveNum;

    public int maxMoveNum => Math.Max(0, Transform.Children.Count(card => card.Owner.Active) - inView);

    public float slotWidthSize => Get<GridLayout>() is { } grid ? grid.Cell.X + grid.Spacing.X : 0;

    float targetPosX => -slotWidthSize * nextMoveNum;

    public void Move(bool isOnwards) => nextMoveNum = Math.Clamp(nextMoveNum + (isOnwards ? 1 : -1), 0, maxMoveNum);

    /// <summary>Disables the button that can't move the row any further.</summary>
    public void ShowArrows(Button[] arrows) => Rows.ShowArrows(arrows, nextMoveNum, maxMoveNum + 1);

    public void GoTargetSlotPos() => PutAt(targetPosX);

    public void Rewind()
    {
        nextMoveNum = 0;
        GoTargetSlotPos();
    }

    protected override void EveryFrame()
    {
        var x = Transform.LocalPosition.X;
        var step = moveSpeed * Clock.Delta;
        if (x != targetPosX)
            PutAt(Math.Clamp(targetPosX, x - step, x + step));
    }

    void PutAt(float x) => Transform.LocalPosition = Transform.LocalPosition with { X = x };
}
