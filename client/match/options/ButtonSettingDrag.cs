using System.Numerics;

namespace Ironveil.Client;

/// <summary>A button in the editor of the touch buttons: a click chooses it, a drag moves it.</summary>
public class ButtonSettingDrag : Component, IDrag, IPointerClick
{
    /// <summary>Shares of the screen from which the two at the top count their places: from its side, and from below.</summary>
    const float Side = 0.15f, Top = 0.9f;

    /// <summary>Share of the pointer's way that they lag behind it in the other half of the screen.</summary>
    const float Lag = 0.25f;

    public eGameButtonType type;

    /// <summary>Text with its name.</summary>
    public int nameIdx;

    SceneObject HiddenMark => Transform.Child(2).Owner;

    /// <summary>Takes effect with <see cref="ButtonSettingUI.SetOpacity"/>.</summary>
    [NotStored] public float opacity = 1;

    public UiRect Rect => (UiRect)Transform;

    /// <summary>It is hidden in the match; here it only bears a mark.</summary>
    public bool isHide
    {
        get => HiddenMark.Active;
        set => HiddenMark.SetActive(value);
    }

    public ButtonSettingData Setting
    {
        get => new() { isHide = isHide ? 1 : 0, btnScale = Transform.LocalScale.X, btnOpacity = opacity, btnPosition = Transform.LocalPosition };
        set => (isHide, Transform.LocalScale, opacity, Transform.LocalPosition) = (value.isHide == 1, new Vector3(value.btnScale), value.btnOpacity, value.btnPosition);
    }

    public void Mark(bool isChosen) => Transform.Child(1).Owner.SetActive(isChosen);

    void IPointerClick.OnPointerClick(PointerEvent pointer) => Owner.GetAbove<ButtonSettingUI>()!.ShowSelectButtons((int)type, this);

    void IDrag.OnDrag(PointerEvent pointer)
    {
        var (x, y) = (pointer.Position.X, pointer.Position.Y);
        var (width, height) = ((float)DesignView.Width, (float)DesignView.Height);
        var beyondMiddle = x - width / 2;
        Transform.LocalPosition = type switch
        {
            eGameButtonType.UseInfo => new Vector3(x - Side * width - Lag * MathF.Max(beyondMiddle, 0), y - Top * height, 0),
            eGameButtonType.Option => new Vector3(x - (1 - Side) * width - Lag * MathF.Min(beyondMiddle, 0), y - Top * height, 0),
            _ => new Vector3(beyondMiddle, y - height / 2, 0),
        };
    }
}
