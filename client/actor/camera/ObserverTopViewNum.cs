using System.Numerics;

namespace Ironveil.Client;

/// <summary>The number above a player in the view from above.</summary>
public class ObserverTopViewNum : Component
{
    /// <summary>The direction of that view.</summary>
    static readonly Vector3 SeeTop = -Vector3.UnitY;

    static readonly Color Red = new(1, 0.29f, 0.18f);
    static readonly Color Blue = new(0.18f, 0.545f, 1);

    /// <summary>Distance from the camera in metres, so that nothing hides the number.</summary>
    const float Distance = 5;

    public WorldPicture num = null!;
    public WorldPicture num2 = null!;

    /// <summary>The digits 0 to 9.</summary>
    public Sprite[] numSprites = [];

    /// <summary>The position of a single digit.</summary>
    public float num0Position;

    /// <summary>Half the distance between two digits.</summary>
    public float num2Position = 0.2f;

    /// <summary>The slot in the room, starting at 1.</summary>
    int Reatpos;

    /// <summary>Shows the player's position in the team, or in the room if there are no teams.</summary>
    public void SetNumber(byte pos)
    {
        if (Reatpos == pos + 1)
            return;

        Reatpos = pos + 1;
        var number = Reatpos;
        if (Ingame.Instance is { isIndividualMode: false })
        {
            number = pos / 2 + 1;
            num.Color = num2.Color = GameModes.TeamOfSlot(pos) == eTEAMFLAG.BLUETEAM ? Blue : Red;
        }

        var hasTwoDigits = number > 9;
        num.Sprite = numSprites[hasTwoDigits ? number / 10 % 10 : number];
        num2.Sprite = numSprites[number % 10];
        num2.Owner.SetActive(hasTwoDigits);
        num.Transform.LocalPosition = new Vector3(hasTwoDigits ? -num2Position : num0Position, 0, -0.1f);
        num2.Transform.LocalPosition = new Vector3(num2Position, 0, -0.1f);
    }

    public void SetPosition(Vector3 target)
    {
        if (Character.MyPlayer.OrNull()?._PlayerCamera.OrNull() is not { } camera)
            return;

        Transform.Position = KXO_Math.instance.UseCameraPlaneProjectionObjectPos(
            SeeTop, camera.Transform.Position, target, Distance);
    }

    public void SelfRemove() => SceneObject.Destroy(Owner);
}
