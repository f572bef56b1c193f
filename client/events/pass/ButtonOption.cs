using System.Collections;

namespace Ironveil.Client;

/// <summary>The tab of a battle pass. The selected one slides towards its page.</summary>
public sealed class ButtonOption : Component
{
    const float OutX = 259, InX = 323.5f;

    /// <summary>In design units per second.</summary>
    const float SlotMoveSpeed = 1000;

    public Button button = null!;

    /// <summary>The page that it opens.</summary>
    public SceneObject select_Pages = null!;

    /// <summary>The button that takes the pass, and the mark of an owned pass.</summary>
    public SceneObject[] purchaseButton = [];

    public bool IsSliding { get; private set; }

    public void ShowOwned(bool isOwned) => Rows.ShowOnly(purchaseButton, isOwned ? 1 : 0);

    public void Choose(bool isChosen, bool atOnce)
    {
        button.IsSelected = isChosen;
        select_Pages.SetActive(isChosen);
        var target = isChosen ? InX : OutX;
        if (atOnce)
            PutAt(target);
        else if (Transform.LocalPosition.X != target)
            StartRoutine(Slide(target));
    }

    IEnumerator Slide(float target)
    {
        IsSliding = true;
        yield return null;
        while (Transform.LocalPosition.X is var x && x != target)
        {
            yield return null;
            PutAt(Math.Clamp(target, x - SlotMoveSpeed * Clock.Delta, x + SlotMoveSpeed * Clock.Delta));
        }

        IsSliding = false;
    }

    protected override void WhenDisabled() => IsSliding = false;

    void PutAt(float x) => Transform.LocalPosition = Transform.LocalPosition with { X = x };
}
