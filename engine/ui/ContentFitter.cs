namespace Ironveil.Engine;

/// <summary>Makes its rectangle as large as its text or its layout needs.</summary>
public class ContentFitter : Layout
{
    public bool FitWidth;
    public bool FitHeight = true;
}
