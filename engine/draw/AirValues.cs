/*
 * Copies the eye's position and the day's light values into a shader program.
 */
namespace Ironveil.Engine;

/// <summary>Sets the shader values for sky, sun and air.</summary>
static class AirValues
{
    public static void Set(ShaderProgram program, in Eye eye, Daylight day)
    {
        program.Set("eye", eye.Position);
        program.Set("toSun", day.ToSun);
        program.Set("sun", day.Sun);
        program.Set("zenith", day.Zenith);
        program.Set("horizon", day.Horizon);
        program.Set("glow", day.Glow);
        // Written even without fog, as 0, so that no earlier value remains.
        program.Set("fog", Quality.Fog ? day.Fog : 0);
        program.Set("exposure", day.Exposure);
    }
}
