using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The player's hands in first person, and what they hold. The animator's object has the children Gun, RightArm and
/// LeftArm (the sleeves, from the wrist up) and the two hands. The gun's children Grip and Fore mark where the hands
/// hold it, and Grab where the left hand takes the magazine. <code>
/// gun, aim      offset and rotation of the gun relative to its rest position
/// grab          x: how far the left hand is at the magazine (0 to 1)
/// off, twist    offset and rotation of the left hand on the gun     offR, twistR  the same for the right hand
/// free          x, y: how far the left and the right hand move from the gun to the positions left and right (0 to 1)
/// gunL, aimL    offset and rotation of a second gun in the left hand: the object LeftGun, which has its own Grip
/// kickL, twitchL  added to both
/// </code>
/// Other channels move objects by name, such as "Magazine.shift".
/// </summary>
sealed class HandsRig : AnimationRig
{
    static readonly string[] Names =
    [
        "gun", "aim", "grab", "off", "twist", "offR", "twistR", "free", "left", "right", "gunL", "aimL", "kickL",
        "twitchL",
    ];

    readonly int[] channels;
    readonly ObjectRig others;
    readonly Transform gun;
    readonly Transform? leftGun;
    readonly Vector3 gunHome, leftHome;
    readonly Quaternion gunTurn, leftTurn;
    readonly Side left, right;

    public HandsRig(List<string> channels, Transform root)
    {
        this.channels = Array.ConvertAll(Names, n => channels.IndexOf(n));
        others = new ObjectRig(channels, root, Names);
        gun = Find(root, "Gun");
        gunHome = gun.LocalPosition;
        gunTurn = gun.LocalRotation;
        right = new Side(Find(root, "KX_B_coupling_hand_right_14"), Find(root, "RightArm"),
            ModelRenderer.FindBelow(gun, "Grip"), null, gun);
        var leftHand = Find(root, "KX_B_hand_left_14");
        var leftArm = Find(root, "LeftArm");
        leftGun = ModelRenderer.FindBelow(root, "LeftGun");
        if (leftGun is null)
        {
            left = new Side(leftHand, leftArm, ModelRenderer.FindBelow(gun, "Fore"),
                ModelRenderer.FindBelow(gun, "Grab"), gun);
            return;
        }

        leftHome = leftGun.LocalPosition;
        leftTurn = leftGun.LocalRotation;
        left = new Side(leftHand, leftArm, ModelRenderer.FindBelow(leftGun, "Grip"), null, leftGun);
    }

    static Transform Find(Transform root, string name) =>
        ModelRenderer.FindBelow(root, name)
            ?? throw new InvalidOperationException($"{root.Owner.Name} has no object {name}");

    /// <summary>A hand with its sleeve. The sleeve's position in the template is that of the elbow.</summary>
    sealed class Side(Transform hand, Transform arm, Transform? hold, Transform? grab, Transform gun)
    {
        public readonly Transform Hand = hand, Arm = arm;
        public readonly Transform? Hold = hold;

        /// <summary>Distance from where the hand holds the gun to its magazine.</summary>
        public readonly Vector3 ToGrab = grab is null || hold is null
            ? Vector3.Zero
            : grab.LocalPosition - hold.LocalPosition;
        public readonly Vector3 Elbow = arm.LocalPosition;
        public readonly Vector3 Home = gun.LocalPosition
            + Vector3.Transform(hold?.LocalPosition ?? Vector3.Zero, gun.LocalRotation);
    }

    Vector3 Value(ReadOnlySpan<Vector3> pose, int name) =>
        channels[name] is var channel and >= 0 ? pose[channel] : Vector3.Zero;

    public override void Apply(ReadOnlySpan<Vector3> pose)
    {
        others.Apply(pose);
        var position = gunHome + Value(pose, 0);
        var rotation = gunTurn * Angles.ToRotation(Value(pose, 1));
        gun.LocalPosition = position;
        gun.LocalRotation = rotation;
        var free = Value(pose, 7);
        PoseHand(right, position, rotation, Value(pose, 5), Angles.ToRotation(Value(pose, 6)), free.Y, Value(pose, 9));
        if (leftGun is not null)
        {
            position = leftHome + Value(pose, 10) + Value(pose, 12);
            rotation = leftTurn * Angles.ToRotation(Value(pose, 11) + Value(pose, 13));
            leftGun.LocalPosition = position;
            leftGun.LocalRotation = rotation;
        }

        var leftOffset = Value(pose, 3) + left.ToGrab * Value(pose, 2).X;
        PoseHand(left, position, rotation, leftOffset, Angles.ToRotation(Value(pose, 4)), free.X, Value(pose, 8));
    }

    static void PoseHand(Side side, Vector3 gunPosition, Quaternion gunTurn, Vector3 offset, Quaternion twist,
        float free, Vector3 freePosition)
    {
        var (wrist, rotation) = (freePosition, Quaternion.Identity);
        if (side.Hold is { } hold)
        {
            wrist = gunPosition + Vector3.Transform(hold.LocalPosition + offset, gunTurn);
            rotation = gunTurn * hold.LocalRotation * twist;
            if (free > 0)
                wrist = Vector3.Lerp(wrist, freePosition, free);
        }

        // The elbow follows the hand a little, as if it hung on a shoulder.
        var elbow = side.Elbow + (wrist - side.Home) * 0.35f;
        var forearmRotation = Reach.Hanging(elbow - wrist, Vector3.UnitY);
        side.Arm.LocalPosition = wrist;
        side.Arm.LocalRotation = forearmRotation;
        side.Hand.LocalPosition = wrist;
        side.Hand.LocalRotation = free > 0 || side.Hold is null
            ? Quaternion.Slerp(rotation, forearmRotation, side.Hold is null ? 1 : free)
            : rotation;
    }
}
