namespace Ironveil.Client;

/// <summary>A bar of ten cells.</summary>
[TemplateData]
public class ShowGauageInfo
{
    /// <summary>A bar with the style "figure", which has the cells.</summary>
    public Image GauageImage = null!;

    /// <param name="value">From 0 to 1; 0.35 fills three and a half cells.</param>
    public void Show(float value) => GauageImage.FillAmount = float.IsNaN(value) ? 0 : value;
}
