using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>A label in the world that shows its distance. Its size increases with the distance.</summary>
public class TargetPosition : Component
{
    /// <summary>Subtracted from the displayed distance, in metres.</summary>
    const int DistanceOffset = 2;

    /// <summary>How much the scale grows per metre.</summary>
    const float Growth = 0.01f;

    public SceneObject TargetDistanceText = null!;

    /// <summary>The text of <see cref="TargetDistanceText"/>.</summary>
    WorldText? TM;
    Vector3 LocalScaleOri;

    /// <summary>The displayed distance in metres.</summary>
    int? UItext;

    protected override void WhenStarted()
    {
        TM = TargetDistanceText.Get<WorldText>();
        LocalScaleOri = Transform.LocalScale;
    }

    protected override void EveryFrame()
    {
        if (Character.MyPlayer.OrNull()?._PlayerCamera.OrNull() is not { } camera)
            return;

        var distance = (int)Vector3.Distance(Transform.Position, camera.Transform.Position) - DistanceOffset;
        var growth = Growth * distance;
        Transform.LocalScale = new Vector3(LocalScaleOri.X + growth, LocalScaleOri.Y + growth, 1);
        Transform.LookAt(camera.Transform.Position);
        if (UItext == distance || TM is null)
            return;

        UItext = distance;
        TM.Text = Math.Max(distance, 0).ToString(CultureInfo.InvariantCulture) + "M";
    }
}
