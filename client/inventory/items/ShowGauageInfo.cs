namespace Ironveil.Client;

/// <summary>A gauge of ten cells.</summary>
[TemplateData]
public class ShowGauageInfo
{
    /// <summary>A bar of the style "figure", which has the cells.</summary>
    public Image GauageImage = null!;

    /// <param name="value">From 0 to 1; 0.35 fills three cells and a half.</param>
    public void Show(float value) => GauageImage.FillAmount = float.IsNaN(value) ? 0 : value;
}
