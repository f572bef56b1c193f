using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// Shows the publisher plugin's messages about a login. With a camera it also tests the projection functions: four
/// markers form a box in front of the camera, and the text says whether this object's forward axis points into that
/// box. No scene of the game contains this component.
/// </summary>
public sealed class paxidSDKPlugin : Component
{
    const float ProbeDistance = 3;

    public Text ShowText = null!;
    [Optional] public Transform? mainCamera;

    /// <summary>A marker that shows this object's forward axis, starting at the camera.</summary>
    [Optional] public Transform? CheckObject;

    /// <summary>The corners of the box, anticlockwise from the bottom left.</summary>
    [Optional] public Transform? ChowObject, ChowObject2, ChowObject3, ChowObject4;

    /// <summary>The angle at each corner, and its difference from 180 degrees.</summary>
    [Optional] public Text? Check1, Check2, Check3, Check4;

    /// <summary>The distance of the box.</summary>
    public float correction = ProbeDistance;

    /// <summary>Half the width of the box.</summary>
    public float correction2 = 1;

    /// <summary>Half the height of the box.</summary>
    public float correction3 = 1;

    static KXO_Math Maths => KXO_Math.instance;

    public void loginSucced(string call) => ShowText.Value = "loginSucced" + call;

    public void loginFailed(string call) => ShowText.Value = "loginFailed" + call;

    public Vector3 deletez(Vector3 vector) => Maths.deletez(vector);

    public bool crossingPosintOtBox(Vector2 point, Vector2 bottomLeft, Vector2 topRight) =>
        Maths.crossingPosintOtBox(point, bottomLeft, topRight);

    public Vector3 changeBasisVecter(Vector3 vector, Vector3 x, Vector3 y, Vector3 z) =>
        Maths.ChangeBasicVecter(vector, x, y, z);

    protected override void EveryFrame()
    {
        if (mainCamera.OrNull() is not { } camera)
            return;

        Vector2 Place(Transform? marker, Vector3 offset)
        {
            marker?.Position = camera.Position + offset;
            return deletez(changeBasisVecter(offset, camera.Right, camera.Up, camera.Forward)).AsVector2();
        }

        Vector2 Corner(Transform? marker, int right, int up) =>
            Place(marker,
                camera.Forward * correction + camera.Right * (right * correction2) + camera.Up * (up * correction3));

        Vector2[] box =
        [
            Corner(ChowObject, -1, -1), Corner(ChowObject2, 1, -1), Corner(ChowObject3, 1, 1),
            Corner(ChowObject4, -1, 1),
        ];
        Text?[] labels = [Check1, Check2, Check3, Check4];
        for (var i = 0; i < box.Length; i++)
        {
            var angle = Maths.GetAngleByTwoVector(box[(i + 1) % 4] - box[i], box[(i + 3) % 4] - box[i]);
            labels[i]?.Value = $"{angle:0.#} : {180 - angle:0.#}";
        }

        var isInside = crossingPosintOtBox(Place(CheckObject, Transform.Forward * ProbeDistance), box[0], box[2]);
        ShowText.Value = isInside ? "InTarget" : "OutTarget";
        ShowText.Color = isInside ? new Color(1, 0, 0) : Color.White;
    }
}
