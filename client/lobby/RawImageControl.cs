using System.Numerics;

namespace Ironveil.Client;

/// <summary>Lets the player turn the character in the lobby; let go, it turns back to face him.</summary>
public class RawImageControl : Component
{
    [NotStored] public SceneObject? character;
    public float rotationSpeed = 2.5f;

    // Half the width and height of the place to drag in, as shares of the screen.
    public float widthInterval = 300f / 1920;
    public float heightInterval = 500f / 1080;

    /// <summary>How far the place lies to the right beside the inventory.</summary>
    [NotStored] public float interval = DesignView.Width * 680 / 1920;
    [NotStored] public float shopIntervalX = DesignView.Width * 623 / 1920;
    [NotStored] public float shopIntervalY = DesignView.Height * 150 / 1080;
    [NotStored] public float profileIntervalX = DesignView.Width * -500 / 1920;
    [NotStored] public float profileIntervalY = DesignView.Height * 200 / 1080;

    /// <summary>Right edge on the main page.</summary>
    [NotStored] public float centerx;

    /// <summary>Left edge.</summary>
    [NotStored] public float centerx2;

    /// <summary>Top edge.</summary>
    [NotStored] public float centery;

    /// <summary>Bottom edge.</summary>
    [NotStored] public float centery2;
    [NotStored] public bool isInven;
    [NotStored] public bool isShop;
    [NotStored] public bool isProfile;
    [NotStored] public bool isDrag;
    [NotStored] public Vector3 startPos;
    [NotStored] public Quaternion center;

    /// <summary>Takes the character that the open page shows.</summary>
    public void CharacterSetting()
    {
    }

    /// <summary>Forgets which page is open.</summary>
    public void StateReset() => isInven = isShop = isProfile = false;
}
