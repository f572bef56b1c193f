/*
 * Tunes the bloom of the main camera in fixed steps. Each button handler passes a signed step to
 * one of three methods, which change the effect directly and then show the resulting value in its
 * label.
 */
using System.Globalization;

namespace Ironveil.Client;

// Development tool: changes how strongly the picture glows.
public partial class InGameUI
{
    public Text Gamma_value = null!;
    public Text Intensity_value = null!;
    public Text Radius_value = null!;

    /// <summary>All buttons and values of this tool.</summary>
    public SceneObject Group = null!;

    /// <summary>
    /// Searched again at each use, so it follows a change of the main camera. Null without one.
    /// </summary>
    static Bloom? bloom => Camera.Main?.Owner.GetBelow<Bloom>();

    public void OnClick_GammaUp() => ChangeThreshold(0.1f);

    public void OnClick_GammaDown() => ChangeThreshold(-0.1f);

    public void OnClick_Intensity_Up() => ChangeIntensity(0.05f);

    public void OnClick_Intensity_Down() => ChangeIntensity(-0.05f);

    public void OnClick_Radius_Up() => ChangeRadius(0.05f);

    public void OnClick_Raidus_Down() => ChangeRadius(-0.05f);

    /// <summary>
    /// From 0.05, a step down gives -0.05. The next step up starts at 0 and gives 0.1.
    /// </summary>
    void ChangeThreshold(float change)
    {
        if (bloom == null)
            return;

        // A negative value counts as 0, so further steps down change nothing.
        bloom.Threshold = MathF.Max(0, bloom.Threshold) + change;
        Write(Gamma_value, bloom.Threshold);
    }

    void ChangeIntensity(float change)
    {
        if (bloom == null)
            return;

        bloom.Intensity += change;
        Write(Intensity_value, bloom.Intensity);
    }

    void ChangeRadius(float change)
    {
        if (bloom == null)
            return;

        bloom.Radius += change;
        Write(Radius_value, bloom.Radius);
    }

    /// <summary>
    /// Writes a decimal point whatever the system's language.
    /// </summary>
    static void Write(Text text, float value) => text.Value = value.ToString(CultureInfo.InvariantCulture);
}
