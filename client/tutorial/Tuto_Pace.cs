namespace Ironveil.Client;

/// <summary>The pages' animations count their way in sixtieths of a second, however long a frame takes.</summary>
static class Tuto_Pace
{
    /// <summary>The share of a way of so many steps that falls to this frame.</summary>
    public static float ShareOf(float steps) => Clock.Delta * 60 / steps;
}
