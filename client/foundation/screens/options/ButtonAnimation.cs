using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Lets a control answer a tap: its label or icon bounces, and in the lobby it clicks.</summary>
public class ButtonAnimation : Component, IPointerClick
{
    const float Largest = 1.2f;
    const float Step = 0.04f;

    /// <summary>What bounces.</summary>
    [NotStored] public Transform? tr;

    /// <summary>Bounces in place of what is on the button.</summary>
    [Optional] public UiRect? targetRect;
    public bool isAnim = true;

    Routine? cor;

    /// <summary>The plate of a button rests: its label or icon bounces.</summary>
    protected override void WhenStarted()
    {
        tr = targetRect.OrNull() ?? (Get<Interactive>() is Button or Toggle && Transform.ChildCount > 0 ? Transform.Child(0) : Transform);
        if (tr != Transform && tr is UiRect label)
            HoldAtItsEdge(label);
    }

    /// <summary>A label at one side of its plate grows from that side: about its middle it would leave the plate.</summary>
    static void HoldAtItsEdge(UiRect label)
    {
        var align = label.Owner.Get<ListLayout>() is { Horizontal: true } row ? row.Align : label.Owner.Get<Text>()?.Align;
        if (align is not (TextAlign.Left or TextAlign.Right))
            return;

        var edge = label.Pivot with { X = align == TextAlign.Left ? 0 : 1 };
        label.AnchoredPosition += (edge - label.Pivot) * label.SizeDelta;
        label.Pivot = edge;
    }

    protected override void WhenEnabled() => Grow(1);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Get<Interactive>() is { Interactable: false })
            return;

        if (LoadSceneManager.instance.OrNull()?.currentScene == eSceneType.Lobby)
            PlayButtonSound();

        if (!IsActive || !isAnim)
            return;

        cor?.Stop();
        Grow(1);
        cor = StartRoutine(Bounce());
    }

    public static void PlayButtonSound()
    {
        var found = SceneObject.Find("ButtonSound");
        if (found is null && ResourceManager.Instance.Load<SceneObject>("Effect/ButtonSound") is { } template)
        {
            found = SceneObject.Copy(template);
            found.Name = "ButtonSound";
        }

        found?.Get<SoundSource>()?.Play();
    }

    IEnumerator Bounce()
    {
        var size = 1f;
        while (size <= Largest)
        {
            Grow(size += Step);
            yield return Wait.Seconds(0.01);
        }

        Grow(size = Largest);
        while (size >= 1)
        {
            Grow(size -= Step);
            yield return Wait.Seconds(0.01);
        }

        Grow(1);
    }

    void Grow(float size)
    {
        if (tr != null)
            tr.LocalScale = new Vector3(size);
    }
}
