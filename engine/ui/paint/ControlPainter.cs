/*
 * Draws one control with a pen, in the way its type calls for. Paint chooses the painter; most
 * painters find a Look in the theme, let StateOf pick the state and draw in its colours, which
 * ColorsOf blends through the motion kept on the control. The ink passes through Paint by
 * reference: a plate may change it, and texts and icons painted later with the same variable take
 * it, so a plate has to be painted before its content. Transitions and spinners are reported to
 * the ScreenPicture at each paint while they move.
 */
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Draws each kind of control from its public state and its look.</summary>
static class ControlPainter
{
    /// <param name="ink">
    /// The colour of texts and icons that don't set one. A plate sets it for everything on top of it.
    /// </param>
    public static void Paint(Pen pen, ScreenPicture picture, Control control, SKRect area, ref Color ink)
    {
        if (control is Graphic { FillsWindow: true })
            area = ExtendToWindow(pen, area);

        // The first matching case wins, so special controls have to stay above the general Panel
        // or Interactive case, which would otherwise draw them as bare plates.
        switch (control)
        {
            case Text text:
                PaintText(pen, text, area, ink);
                break;
            case Icon icon:
                // A symbol that the theme doesn't have draws nothing.
                if (Theme.Icon(icon.Symbol) is { } symbol)
                    pen.Picture(symbol, area, icon.HasOwnColor ? icon.Color : ink, Color.White);

                break;
            case Image image:
                ImagePainter.Paint(pen, picture, image, area);
                break;
            case Backdrop { Picture: { } behind } backdrop:
                pen.Enlarged(behind, area, backdrop.Color);
                break;
            case Spinner spinner:
                PaintSpinner(pen, picture, spinner, area);
                break;
            case Slider slider:
                PaintSlider(pen, picture, slider, area);
                break;
            case ScrollBar bar:
                PaintScrollBar(pen, picture, bar, area);
                break;
            // Only these two looks draw a switch. A toggle with another look goes on to the cases
            // below.
            case Toggle { Look: "" or "switch" } toggle:
                PaintSwitch(pen, picture, toggle, area);
                break;
            case DropDown choice:
                PaintPlate(pen, picture, choice, area, ref ink);
                PaintArrow(pen, choice, area);
                break;
            case InputField field:
                PaintPlate(pen, picture, field, area, ref ink);
                PaintCaret(pen, field, area);
                break;
            case Panel or Interactive:
                PaintPlate(pen, picture, control, area, ref ink);
                break;
        }
    }

    /// <summary>Extends an area that ends at the edge of the design to the edge of the window.</summary>
    static SKRect ExtendToWindow(Pen pen, SKRect area)
    {
        // Each edge is judged alone. If the view starts at -100, a left edge at 0 moves to -100,
        // but one at 20 stays. Min and Max keep an area that already reaches beyond the view from
        // shrinking.
        var view = pen.View;
        return new SKRect(
            area.Left <= 0 ? Math.Min(area.Left, view.Left) : area.Left,
            area.Top <= 0 ? Math.Min(area.Top, view.Top) : area.Top,
            area.Right >= DesignView.Width ? Math.Max(area.Right, view.Right) : area.Right,
            area.Bottom >= DesignView.Height ? Math.Max(area.Bottom, view.Bottom) : area.Bottom);
    }

    /// <summary>
    /// The state in which a control is drawn. Only the page that displays all looks sets a <see cref="ShownState"/>.
    /// </summary>
    static LookState StateOf(Control control)
    {
        // The order of these checks is the priority of the states: a disabled field that is also
        // wrong shows as disabled.
        if (control is Interactive { Interactable: false })
            return control.IsSelected ? LookState.Fixed : LookState.Disabled;

        if (control is InputField { IsWrong: true })
            return LookState.Wrong;

        if (control.IsSelected
            || control is Toggle { IsOn: true } or DropDown { IsOpen: true } or InputField { HasFocus: true })
            return LookState.On;

        if (control.IsPressed)
            return LookState.Pressed;

        // A panel isn't redrawn when the pointer enters or leaves it.
        var showsHover = control is { IsHovered: true, ShowsPointer: true };
        // A ShownState is asked last, so it can't hide a state that the control really has.
        return showsHover ? LookState.Hover : ShownState.Of(control)?.State ?? LookState.Normal;
    }

    /// <summary>Marks the control with the keyboard focus.</summary>
    static void PaintRing(Pen pen, Control control, SKRect area, float radius)
    {
        if (HasRing(control))
            pen.Ring(area, Theme.Color("text1"), width: 3, distance: 3, radius);
    }

    /// <summary>
    /// The &amp;&amp; binds before the ||, so a ShownState can show the ring even on a field or an
    /// open list. Those get none from real focus, as they already show the On state.
    /// </summary>
    static bool HasRing(Control control) =>
        control.HasFocus && Focus.ShowsRing && control is not (InputField or DropDown { IsOpen: true })
            || ShownState.Of(control)?.HasFocus == true;

    /// <summary>
    /// A part, such as "knob", replaces the control's own look name. Classes derived from a listed
    /// kind share its looks; other controls are looked up by their class name. The result is null
    /// if the theme has no such look.
    /// </summary>
    static Look? LookOf(Control control, string part = "")
    {
        var kind = control switch
        {
            Panel => "Panel",
            Button => "Button",
            Toggle => "Toggle",
            DropDown => "DropDown",
            InputField => "InputField",
            Slider => "Slider",
            ScrollBar => "ScrollBar",
            _ => control.GetType().Name,
        };
        return Theme.FindLook(kind, part.Length > 0 ? part : control.Look);
    }

    /// <summary>The current colours of a control, including the running transition to its new state.</summary>
    static PlateColors ColorsOf(ScreenPicture picture, Control control, Look look, LookState state)
    {
        // Other controls, such as panels, take the colours of a new state at once and have no
        // motion.
        if (control is not (Interactive or ScrollBar))
            return look.States[(int)state];

        // A control has a single motion, made at its first paint. A painter that draws two parts
        // may therefore pass only one of their looks through here, and reads the colours of the
        // other directly from its States.
        var motion = control.Motion ??= new LookMotion(state, look.States[(int)state]);
        var colors = motion.Show(state, look.States[(int)state]);
        if (motion.IsMoving)
            picture.KeepMoving(control.Rect);

        return colors;
    }

    static void PaintPlate(Pen pen, ScreenPicture picture, Control control, SKRect area, ref Color ink)
    {
        // Without a look, only a colour of its own is drawn. The ink stays as it was, and there is
        // no focus ring.
        if (LookOf(control) is not { } look)
        {
            if (control is Graphic { HasOwnColor: true } plain)
                pen.Fill(area, plain.Color);

            return;
        }

        var colors = ColorsOf(picture, control, look, StateOf(control));
        // Its own colour replaces the fill after blending, so the fill is the same in all states
        // while line and ink still change.
        if (control is Graphic { HasOwnColor: true } graphic)
            colors = colors with { Fill = graphic.Color };

        PaintPlate(pen, look, colors, area);
        // Both values are distances from the left edge, and a positive TipX wins. With an area
        // starting at 100 and a Tip of 24, the tip is at 124, or at 160 if TipX is 60.
        if (look.Tip > 0 && control is Panel panel)
            pen.Tip(area, area.Left + (panel.TipX > 0 ? panel.TipX : look.Tip), panel.TipIsUp, colors.Fill);

        PaintRing(pen, control, area, look.Radius);
        // A look without ink leaves the colour of the plate further below in force.
        if (colors.Ink is { } ownInk)
            ink = ownInk;
    }

    static void PaintPlate(Pen pen, Look look, in PlateColors colors, SKRect area)
    {
        // Each step covers the one before: the shadow lies lowest, gradients tint the fill, and
        // the frame stays visible on top.
        if (look.Shadow is { } shadow)
            pen.Shadow(area, shadow, look.Radius);

        if (look.IsLeftEdge)
            pen.LeftEdge(area, colors.Fill, look.Radius);
        else
            pen.Fill(area, colors.Fill, look.Radius);

        foreach (var gradient in look.Gradients)
            pen.Gradient(area, gradient, look.Radius);

        pen.Frame(area, colors.Line, colors.LineWidth, look.Radius);
    }

    static void PaintText(Pen pen, Text text, SKRect area, Color ink)
    {
        if (text.Value.Length == 0)
            return;

        var layout = text.Layout();
        // The text's own colour comes first, then that of its style, then the ink of the plate.
        var color = text.HasOwnColor ? text.Color : layout.Request.Style.Color ?? ink;
        // This is negative if the text is higher than its area. Centred text then sticks out at
        // both ends, and bottom text only at the top. Rounding down keeps centred text on whole
        // steps: 13 free gives 6.
        var freeHeight = area.Height - layout.Size.Y;
        var top = area.Top + text.Place switch
        {
            TextPlace.Middle => MathF.Floor(freeHeight / 2),
            TextPlace.Bottom => freeHeight,
            _ => 0,
        };
        var align = text.Align switch
        {
            TextAlign.Centre => 0.5f,
            TextAlign.Right => 1,
            _ => 0,
        };
        pen.Text(layout, area, top, align, color);
    }

    /// <summary>A plate with a knob at the end that shows whether it is on.</summary>
    static void PaintSwitch(Pen pen, ScreenPicture picture, Toggle toggle, SKRect area)
    {
        // Both looks are needed, or nothing is drawn.
        if (LookOf(toggle, "switch") is not { } look || LookOf(toggle, "knob") is not { } knob)
            return;

        var state = StateOf(toggle);
        var colors = ColorsOf(picture, toggle, look, state);
        // Plate and knob fade together as one layer. EndLayer needs the value returned here, and
        // the ring is drawn after it so that it keeps its full strength.
        var fades = pen.BeginLayer(colors.Opacity);
        PaintPlate(pen, look, colors, area);
        const float inset = 4;
        var size = area.Height - inset * 2;
        // With a height of 40 the knob is 32 wide and starts 4 from the left edge when off, or 36
        // before the right edge when on.
        var left = toggle.IsOn ? area.Right - inset - size : area.Left + inset;
        // The toggle's motion already belongs to the plate, so the knob changes its colours at
        // once.
        PaintPlate(pen, knob, knob.States[(int)state], SKRect.Create(left, area.Top + inset, size, size));
        pen.EndLayer(fades);
        PaintRing(pen, toggle, area, look.Radius);
    }

    static void PaintSlider(Pen pen, ScreenPicture picture, Slider slider, SKRect area)
    {
        // A slider with a style of its own is a gauge: it has no knob, because only code moves it.
        var isGauge = slider.Look.Length > 0;
        if (LookOf(slider, isGauge ? slider.Look : "track") is not { } track)
            return;

        const float height = 6;
        const float width = 16;
        var state = StateOf(slider);
        var trackColors = track.States[(int)state];
        var groove = SKRect.Create(area.Left, area.MidY - height / 2, area.Width, height);
        var fades = pen.BeginLayer(trackColors.Opacity);
        // The value as a position: a fraction of 0.25 in a width of 400 lies 100 from the left.
        var middle = area.Left + area.Width * slider.Fraction;
        pen.Fill(groove, trackColors.Fill, track.Radius);
        // The part before the knob has the colour of the track's line.
        pen.Fill(SKRect.Create(groove.Left, groove.Top, middle - groove.Left, height), trackColors.Line, track.Radius);
        if (isGauge || LookOf(slider, "knob") is not { } knob)
        {
            // This early way out has to close the layer too.
            pen.EndLayer(fades);
            return;
        }

        var length = state is LookState.Hover or LookState.Pressed ? 40 : 32;
        // The knob is centred on the value, so at a fraction of 0 half of its width lies outside
        // the area.
        var handle = SKRect.Create(middle - width / 2, area.MidY - length / 2f, width, length);
        PaintPlate(pen, knob, ColorsOf(picture, slider, knob, state), handle);
        pen.EndLayer(fades);
        PaintRing(pen, slider, handle, knob.Radius);
    }

    static void PaintScrollBar(Pen pen, ScreenPicture picture, ScrollBar bar, SKRect area)
    {
        if (!bar.IsNeeded || LookOf(bar, "track") is not { } track || LookOf(bar, "handle") is not { } handle)
            return;

        // The bar is drawn thin until the pointer is near. Its whole rectangle can be grabbed.
        var state = StateOf(bar);
        var thickness = state == LookState.Normal ? 6f : 10;
        var groove = bar.Horizontal
            ? SKRect.Create(area.Left, area.Bottom - thickness, area.Width, thickness)
            : SKRect.Create(area.Right - thickness, area.Top, thickness, area.Height);
        pen.Fill(groove, track.States[(int)state].Fill, thickness / 2);
        // Start and length are fractions of the groove. In a groove of 600, a start of 0.5 and a
        // length of 0.25 give a handle of 150 that begins at 300.
        var start = (bar.Horizontal ? groove.Width : groove.Height) * bar.HandleStart;
        var length = (bar.Horizontal ? groove.Width : groove.Height) * bar.HandleLength;
        var part = bar.Horizontal
            ? SKRect.Create(groove.Left + start, groove.Top, length, thickness)
            : SKRect.Create(groove.Left, groove.Top + start, thickness, length);
        // Only the handle's colours are blended. The groove above takes those of its state
        // directly.
        pen.Fill(part, ColorsOf(picture, bar, handle, state).Fill, thickness / 2);
    }

    static void PaintArrow(Pen pen, DropDown choice, SKRect area)
    {
        const float size = 24;
        const float right = 16;
        var state = StateOf(choice);
        // A disabled list shows no arrow.
        if (state != LookState.Disabled && Theme.Icon(state == LookState.On ? "up" : "down") is { } arrow)
            pen.Picture(arrow, SKRect.Create(area.Right - right - size, area.MidY - size / 2, size, size),
                Theme.Color("text2"), Color.White);
    }

    static void PaintCaret(Pen pen, InputField field, SKRect area)
    {
        // After typed text, but before the hint.
        var gap = field.Text == "" ? -5 : 3;
        // Half the height of the field, but at most 36: a field of 60 gets a caret of 30.
        var height = Math.Min(area.Height / 2, 36);
        var (from, to) = field.SelectionX;
        // Equal ends mean that nothing is selected. Both are measured from the left edge of the
        // field, as is CaretX.
        if (to > from)
            pen.Fill(SKRect.Create(area.Left + from, area.MidY - height / 2, to - from, height),
                Theme.Color("signal").WithAlpha(0.3f));

        if (field.HasFocus || ShownState.Of(field)?.State == LookState.On)
            pen.Fill(SKRect.Create(area.Left + field.CaretX + gap, area.MidY - height / 2, 3, height),
                Theme.Color("signal"));
    }

    static void PaintSpinner(Pen pen, ScreenPicture picture, Spinner spinner, SKRect area)
    {
        const float width = 6;
        const float turnsPerSecond = 1;
        // Only the fraction of the current turn counts, so the angle stays below 360: a time of
        // 2.25 gives 90.
        var start = (float)(Clock.Now * turnsPerSecond % 1) * 360;
        pen.Arc(area, start, sweep: 270, width, spinner.HasOwnColor ? spinner.Color : Theme.Color("bone"));
        // The angle depends on the clock and not on a change of the control, so each paint has to
        // report the movement again.
        picture.KeepMoving(spinner.Rect);
    }
}
