/*
 * Each frame starts a fade or colour routine if its switch is on and none is running, so cycles
 * repeat. Switching off lets the current cycle finish, back at full opacity or the starting
 * colour. Both routines can run together, since each keeps the other's part of the colour.
 */
using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Fades an image out and in, or between two colours, while that is switched on.</summary>
[Unused]
public sealed class UIImage : Component
{
    public bool IsAlpha, IsColor;

    /// <summary>Change per second.</summary>
    public float AlphaSpeed = 1, ColorSpeed = 1;
    public Color Goal;

    Image m_image = null!;
    Color m_startColor;
    bool isFading, isColouring;

    protected override void WhenStarted()
    {
        m_image = Get<Image>()!;
        m_startColor = m_image.Color;
    }

    /// <summary>
    /// A routine cut off midway never clears its own flag, which would block the next start.
    /// </summary>
    protected override void WhenDisabled() => isFading = isColouring = false;

    protected override void EveryFrame()
    {
        if (IsAlpha && !isFading)
            StartRoutine(Fade());

        if (IsColor && !isColouring)
            StartRoutine(Colour());
    }

    IEnumerator Fade()
    {
        isFading = true;
        foreach (var goal in (float[])[0, 1])
        {
            while (m_image.Color.A != goal)
            {
                yield return null;
                var step = AlphaSpeed * Clock.Delta;
                // Clamping lands exactly on 0 or 1, so the loop's exact comparison can end: 0.01
                // minus a step of 0.02 gives 0.
                m_image.Color = m_image.Color.WithAlpha(Math.Clamp(m_image.Color.A + (goal > 0 ? step : -step), 0, 1));
            }
        }

        isFading = false;
    }

    IEnumerator Colour()
    {
        isColouring = true;
        foreach (var goal in (Vector3[])[Rgb(Goal), Rgb(m_startColor)])
        {
            // Compares squares: 1e-10 means a distance of 0.00001.
            while (Vector3.DistanceSquared(Rgb(m_image.Color), goal) >= 1e-10f)
            {
                yield return null;
                var now = Rgb(m_image.Color);
                var distance = Vector3.Distance(now, goal);
                var step = ColorSpeed * Clock.Delta;
                // Jumping to the goal within one step prevents overshooting and division by zero.
                var next = distance <= step ? goal : Vector3.Lerp(now, goal, step / distance);
                m_image.Color = new Color(next.X, next.Y, next.Z, m_image.Color.A);
            }
        }

        isColouring = false;
    }

    static Vector3 Rgb(Color color) => new(color.R, color.G, color.B);
}
