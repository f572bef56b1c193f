using System.Numerics;

namespace Ironveil.Client;

/// <summary>A button in the layout editor. A click selects it, and dragging moves it.</summary>
public class ButtonSettingDrag : Component, IDrag, IPointerClick
{
    /// <summary>
    /// The player's panel belongs to the left half of the screen, and the options button to the right half. Each can
    /// be dragged into the other half, but there it lags behind the pointer by this share of the pointer's distance
    /// from the middle.
    /// </summary>
    const float Lag = 0.25f;

    public eGameButtonType type;

    /// <summary>The number of the text with its name.</summary>
    public int nameIdx;

    SceneObject HiddenMark => Transform.Child(2).Owner;

    /// <summary>Applied by <see cref="ButtonSettingUI.SetOpacity"/>.</summary>
    [NotStored] public float opacity = 1;

    public UiRect Rect => (UiRect)Transform;

    /// <summary>Whether it is hidden in matches. In the editor it only has a mark.</summary>
    public bool isHide
    {
        get => HiddenMark.Active;
        set => HiddenMark.SetActive(value);
    }

    public ButtonSettingData Setting
    {
        get => new()
        {
            isHide = isHide ? 1 : 0,
            btnScale = Transform.LocalScale.X,
            btnOpacity = opacity,
            btnPosition = Transform.LocalPosition,
        };
        set
        {
            isHide = value.isHide == 1;
            opacity = value.btnOpacity;
            Transform.LocalScale = new Vector3(value.btnScale);
            Transform.LocalPosition = value.btnPosition;
        }
    }

    public void Mark(bool isSelected) => Transform.Child(1).Owner.SetActive(isSelected);

    void IPointerClick.OnPointerClick(PointerEvent pointer) =>
        Owner.GetAbove<ButtonSettingUI>()!.ShowSelectButtons((int)type, this);

    void IDrag.OnDrag(PointerEvent pointer)
    {
        var position = ((UiRect)Transform.Parent!).FromScreen(pointer.Position);
        var beyondMiddle = pointer.Position.X - DesignView.Width / 2;
        var lag = type switch
        {
            eGameButtonType.UseInfo => Lag * MathF.Max(beyondMiddle, 0),
            eGameButtonType.Option => Lag * MathF.Min(beyondMiddle, 0),
            _ => 0,
        };
        Transform.LocalPosition = new Vector3(position.X - lag, position.Y, 0);
    }
}
