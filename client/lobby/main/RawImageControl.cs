using System.Numerics;

namespace Ironveil.Client;

/// <summary>Lets the player rotate the character in the lobby. When released, it turns back to the front.</summary>
public class RawImageControl : Component
{
    /// <summary>The rotation in degrees at which the character faces the player.</summary>
    const float Facing = 180;

    [NotStored] public SceneObject? character;
    public float rotationSpeed = 2.5f;

    // Half the width and height of the area for dragging, as a fraction of the screen.
    public float widthInterval = 300f / 1920;
    public float heightInterval = 500f / 1080;

    /// <summary>How far to the right the area is while the inventory is open.</summary>
    [NotStored] public float interval = DesignView.Width * 680 / 1920;

    /// <summary>How far to the right the area is while the shop is open.</summary>
    [NotStored] public float shopIntervalX = DesignView.Width * 623 / 1920;

    /// <summary>
    /// How much lower the top edge and how much higher the bottom edge is in the inventory and the shop.
    /// </summary>
    [NotStored] public float shopIntervalY = DesignView.Height * 150 / 1080;

    /// <summary>How far to the right the area is in a profile. Negative, so it is on the left.</summary>
    [NotStored] public float profileIntervalX = DesignView.Width * -500 / 1920;

    /// <summary>How much lower the top edge and how much higher the bottom edge is in a profile.</summary>
    [NotStored] public float profileIntervalY = DesignView.Height * 200 / 1080;

    /// <summary>The right edge on the main page.</summary>
    [NotStored] public float centerx;

    /// <summary>The left edge.</summary>
    [NotStored] public float centerx2;

    /// <summary>The top edge.</summary>
    [NotStored] public float centery;

    /// <summary>The bottom edge.</summary>
    [NotStored] public float centery2;

    /// <summary>Whether the inventory is open.</summary>
    [NotStored] public bool isInven;

    /// <summary>Whether the shop is open.</summary>
    [NotStored] public bool isShop;

    /// <summary>Whether a profile is open.</summary>
    [NotStored] public bool isProfile;
    [NotStored] public bool isDrag;

    /// <summary>Where the drag began.</summary>
    [NotStored] public Vector3 startPos;

    /// <summary>The rotation in which the character faces the player.</summary>
    [NotStored] public Quaternion center;

    protected override void WhenStarted()
    {
        CharacterSetting();
        const int width = (int)DesignView.Width, height = (int)DesignView.Height;
        centerx = width / 2 + widthInterval * width;
        centerx2 = width / 2 - widthInterval * width;
        centery = height / 2 + heightInterval * height;
        centery2 = height / 2 - heightInterval * height;
        center = Angles.ToRotation(new Vector3(0, Facing, 0));
    }

    protected override void EveryFrame()
    {
        if (character == null || !character.IsShown)
            return;

        if (Util.IsMobile)
            FollowFinger();
        else
            FollowMouse();

        if (!isDrag)
            ReturnRotation();
    }

    void FollowFinger()
    {
        if (Input.Touches.Count == 0)
            return;

        var finger = Input.Touches[0];
        if (finger.Phase == TouchPhase.Began)
            Begin(finger.Position);
        else if (finger.Phase == TouchPhase.Moved && isDrag)
            Drag(finger.Position.X - startPos.X);
        else if (finger.Phase == TouchPhase.Ended)
            isDrag = false;
    }

    void FollowMouse()
    {
        if (!Input.IsHeld(Key.MouseLeft))
        {
            isDrag = false;
            return;
        }

        if (Input.WasPressed(Key.MouseLeft))
            Begin(Input.Pointer);

        if (isDrag && Input.Pointer != new Vector2(startPos.X, startPos.Y))
            Drag(Input.Pointer.X - startPos.X);
    }

    void Begin(Vector2 position)
    {
        if (!IsInside(position))
            return;

        isDrag = true;
        startPos = new Vector3(position, 0);
    }

    bool IsInside(Vector2 point)
    {
        float shift = 0, shrink = 0;
        if (isInven)
        {
            shift = interval;
            shrink = shopIntervalY;
        }
        else if (isShop)
        {
            shift = shopIntervalX;
            shrink = shopIntervalY;
        }
        else if (isProfile)
        {
            shift = profileIntervalX;
            shrink = profileIntervalY;
        }

        var isBetweenSides = point.X > centerx2 + shift && point.X < centerx + shift;
        return isBetweenSides && point.Y > centery2 + shrink && point.Y < centery - shrink;
    }

    /// <summary>Rotates from the front position, by one degree for each design unit.</summary>
    void Drag(float distance) => character!.Transform.LocalEuler = new Vector3(0, -(distance + Facing), 0);

    void ReturnRotation()
    {
        var transform = character!.Transform;
        var isNearFront = transform.LocalEuler.Y is >= 173 and <= 183;
        if (isNearFront)
            return;

        var fraction = Math.Min(1, Clock.Delta * rotationSpeed);
        transform.LocalRotation = Quaternion.Slerp(transform.LocalRotation, center, fraction);
    }

    /// <summary>Uses the character of the open page.</summary>
    public void CharacterSetting()
    {
        if (UIManager.instance.GetUI<Lobby_MainUI>(false) is not { } lobby)
            return;

        var isOther = UIManager.instance.IsOpen<Popup_UserProfileUI>()
            && !UIManager.instance.GetUI<Popup_UserProfileUI>(false)!.isMyProfileCheck;
        character = (isOther ? lobby.profileCharObj : lobby.characterObj).OrNull() ?? character;
    }

    /// <summary>Resets the flags for the open page.</summary>
    public void StateReset() => isInven = isShop = isProfile = false;
}
