using System.Collections;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Shows a short text beside a control when the pointer stays on it for a moment.</summary>
public class Tooltip : Component, IPointerEnter, IPointerExit, IPointerDown
{
    const double Delay = 0.4;
    const float Gap = 12;

    /// <summary>Minimum distance between the tip of the plate and its corners.</summary>
    const float MinTipDistance = 16;

    /// <summary>Horizontal and vertical space around the text.</summary>
    static readonly Vector2 Padding = new(16, 12);

    Routine? showing;
    SceneObject? tooltip;

    /// <summary>A text, or the number of one.</summary>
    public string Value = "";

    void IPointerEnter.OnPointerEnter(PointerEvent pointer)
    {
        Hide();
        showing = StartRoutine(ShowLater());
    }

    void IPointerExit.OnPointerExit(PointerEvent pointer) => Hide();

    void IPointerDown.OnPointerDown(PointerEvent pointer) => Hide();

    protected internal override void WhenDisabled() => Hide();

    IEnumerator ShowLater()
    {
        yield return Wait.Seconds(Delay);
        var (plate, text) = CreateTooltip();
        // Texts given by number are available one frame later.
        yield return null;
        Place(plate, text.PreferredSize + 2 * Padding);
        plate.Rect.Opacity = 1;
    }

    (Panel Plate, Text Text) CreateTooltip()
    {
        tooltip = SceneObject.Create("Tooltip", Transform);
        tooltip.Add<Overlay>().IsAboveAll = true;
        var plate = tooltip.Add<Panel>();
        plate.Look = "tooltip";
        plate.TakesPointer = false;
        plate.Rect.Opacity = 0;

        var label = SceneObject.Create("Text", tooltip.Transform);
        var text = label.Add<Text>();
        text.Style = "small";
        text.SetFromTemplate(Value);
        text.Rect.Fill(Padding.X, Padding.Y, Padding.X, Padding.Y);
        return (plate, text);
    }

    /// <summary>
    /// Places it above the control, or below where there is no space, and never beyond the sides of the screen.
    /// </summary>
    void Place(Panel plate, Vector2 size)
    {
        // ToScreen measures upwards from the bottom of the screen, PlaceFromTopLeft downwards from the control's top.
        var rect = (UiRect)Transform;
        var corner = rect.ToScreen(new Vector2(rect.MinX, rect.MaxY));
        var left = Math.Clamp(corner.X, 0, Math.Max(0, DesignView.Width - size.X)) - corner.X;
        var fitsAbove = corner.Y + Gap + size.Y <= DesignView.Height;
        plate.TipIsUp = !fitsAbove;
        plate.TipX = Math.Clamp(rect.Width / 2 - left, MinTipDistance, size.X - MinTipDistance);
        plate.Rect.PlaceFromTopLeft(new Vector2(left, fitsAbove ? -Gap - size.Y : rect.Height + Gap), size);
    }

    void Hide()
    {
        showing?.Stop();
        showing = null;
        if (tooltip is not { } old)
            return;

        tooltip = null;
        old.SetActive(false);
        SceneObject.Destroy(old);
    }
}
