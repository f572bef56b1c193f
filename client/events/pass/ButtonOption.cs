using System.Collections;

namespace Ironveil.Client;

/// <summary>The tab of a battle pass. The selected one slides towards its page.</summary>
public sealed class ButtonOption : Component
{
    const float NormalX = 259, SelectedX = 323.5f;

    /// <summary>In design units per second.</summary>
    const float SlotMoveSpeed = 1000;

    public Button button = null!;

    /// <summary>The page that it opens.</summary>
    public SceneObject select_Pages = null!;

    /// <summary>The button that takes the pass, and the mark of an owned pass.</summary>
    public SceneObject[] purchaseButton = [];

    public bool IsSliding { get; private set; }

    public void ShowOwned(bool isOwned) => Rows.ShowOnly(purchaseButton, isOwned ? 1 : 0);

    public void Select(bool isSelected, bool isImmediate)
    {
        button.IsSelected = isSelected;
        select_Pages.SetActive(isSelected);
        var target = isSelected ? SelectedX : NormalX;
        if (isImmediate)
            SetX(target);
        else if (Transform.LocalPosition.X != target)
            StartRoutine(Slide(target));
    }

    IEnumerator Slide(float target)
    {
        IsSliding = true;
        // The page opens first, and the tab follows two frames later.
        yield return null;
        while (Transform.LocalPosition.X != target)
        {
            yield return null;
            var x = Transform.LocalPosition.X;
            var step = SlotMoveSpeed * Clock.Delta;
            SetX(Math.Clamp(target, x - step, x + step));
        }

        IsSliding = false;
    }

    protected override void WhenDisabled() => IsSliding = false;

    void SetX(float x) => Transform.LocalPosition = Transform.LocalPosition with { X = x };
}
