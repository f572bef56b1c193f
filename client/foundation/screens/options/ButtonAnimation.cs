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

    /// <summary>Bounces in place of the whole control.</summary>
    [Optional] public UiRect? targetRect;
    public bool isAnim = true;

    Routine? cor;

    protected override void WhenStarted() => tr = targetRect.OrNull() ?? Transform;

    protected override void WhenEnabled() => Grow(1);

    public void OnPointerClick(PointerEvent pointer)
    {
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
