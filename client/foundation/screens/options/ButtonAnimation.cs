using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Makes a control's label or icon bounce when it is clicked.</summary>
public class ButtonAnimation : Component, IPointerClick
{
    const float MaxSize = 1.2f;
    const float Step = 0.04f;

    /// <summary>The object that bounces.</summary>
    [NotStored] public Transform? tr;

    /// <summary>Bounces instead of the button's content.</summary>
    [Optional] public UiRect? targetRect;
    public bool isAnim = true;

    /// <summary>The running bounce.</summary>
    Routine? cor;

    /// <summary>Only the label or icon of a button bounces, not its plate.</summary>
    protected override void WhenStarted()
    {
        var hasContent = Get<Interactive>() is Button or Toggle && Transform.ChildCount > 0;
        tr = targetRect.OrNull() ?? (hasContent ? Transform.Child(0) : Transform);
        if (tr != Transform && tr is UiRect label)
            MovePivotToEdge(label);
    }

    /// <summary>
    /// A label at one side of the button grows from that side. If it grew from its centre, it would leave the button.
    /// </summary>
    static void MovePivotToEdge(UiRect label)
    {
        var align = label.Owner.Get<ListLayout>() is { Horizontal: true } row
            ? row.Align
            : label.Owner.Get<Text>()?.Align;
        if (align is not (TextAlign.Left or TextAlign.Right))
            return;

        var edge = label.Pivot with { X = align == TextAlign.Left ? 0 : 1 };
        label.AnchoredPosition += (edge - label.Pivot) * label.SizeDelta;
        label.Pivot = edge;
    }

    protected override void WhenEnabled() => SetScale(1);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!IsActive || !isAnim || Get<Interactive>() is { Interactable: false })
            return;

        cor?.Stop();
        SetScale(1);
        cor = StartRoutine(Bounce());
    }

    /// <summary>Every control of the lobby clicks.</summary>
    public static void OnControlUsed()
    {
        if (LoadSceneManager.instance is { currentScene: eSceneType.Lobby })
            PlayButtonSound();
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
        while (size <= MaxSize)
        {
            size += Step;
            SetScale(size);
            yield return Wait.Seconds(0.01);
        }

        size = MaxSize;
        SetScale(size);
        while (size >= 1)
        {
            size -= Step;
            SetScale(size);
            yield return Wait.Seconds(0.01);
        }

        SetScale(1);
    }

    void SetScale(float size)
    {
        if (tr != null)
            tr.LocalScale = new Vector3(size);
    }
}
