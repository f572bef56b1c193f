using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The player's hands in first person, and what they hold. The animator's object has the children Gun, RightArm and
/// LeftArm (the sleeves, from the wrist up) and the two hands. The gun's children Grip and Fore mark where the hands
/// hold it, and Grab where the left hand takes the magazine.
/// <code>
/// gun, aim      offset and rotation of the gun relative to its rest position
/// grab          x: how far the left hand is at the magazine (0 to 1)
/// off, twist    offset and rotation of the left hand on the gun     offR, twistR  the same for the right hand
/// free          x, y: how far the left and the right hand have moved from the gun to their free positions (0 to 1)
/// left, right   the free positions of the two hands
/// gunL, aimL    offset and rotation of a second gun in the left hand: the object LeftGun, which has its own Grip
/// kickL, twitchL  added to gunL and aimL
/// </code>
/// Other channels move objects by name, such as "Magazine.shift".
/// </summary>
sealed class HandsRig : AnimationRig
{
    enum Channel
    {
        Gun, Aim, Grab, Off, Twist, OffR, TwistR, Free, Left, Right, GunL, AimL, KickL, TwitchL,
    }

    /// <summary>The index of each <see cref="Channel"/> in a pose; -1 if the pose doesn't have it.</summary>
    readonly int[] channels;

    /// <summary>Moves the objects that channels refer to by name.</summary>
    readonly ObjectRig others;
    readonly Transform gun;

    /// <summary>The second gun. Without one, the left hand supports the first.</summary>
    readonly Transform? leftGun;
    readonly Vector3 gunRestPosition, leftGunRestPosition;
    readonly Quaternion gunRestRotation, leftGunRestRotation;
    readonly Side left, right;

    public HandsRig(List<string> channels, Transform root)
    {
        var names = NamesOf<Channel>();
        this.channels = Array.ConvertAll(names, n => channels.IndexOf(n));
        others = new ObjectRig(channels, root, names);
        gun = Find(root, "Gun");
        gunRestPosition = gun.LocalPosition;
        gunRestRotation = gun.LocalRotation;
        right = new Side(Find(root, "KX_B_coupling_hand_right_14"), Find(root, "RightArm"),
            ModelRenderer.FindBelow(gun, "Grip"), grab: null, gun);
        var leftHand = Find(root, "KX_B_hand_left_14");
        var leftArm = Find(root, "LeftArm");
        leftGun = ModelRenderer.FindBelow(root, "LeftGun");
        if (leftGun is null)
        {
            left = new Side(leftHand, leftArm, ModelRenderer.FindBelow(gun, "Fore"),
                ModelRenderer.FindBelow(gun, "Grab"), gun);
            return;
        }

        leftGunRestPosition = leftGun.LocalPosition;
        leftGunRestRotation = leftGun.LocalRotation;
        left = new Side(leftHand, leftArm, ModelRenderer.FindBelow(leftGun, "Grip"), grab: null, leftGun);
    }

    static Transform Find(Transform root, string name) =>
        ModelRenderer.FindBelow(root, name)
            ?? throw new InvalidOperationException($"{root.Owner.Name} has no object {name}");

    /// <summary>
    /// A hand with its sleeve. The template places the sleeve at the elbow. Each pose moves it to the wrist, where its
    /// model starts.
    /// </summary>
    sealed class Side(Transform hand, Transform arm, Transform? hold, Transform? grab, Transform gun)
    {
        public readonly Transform Hand = hand, Arm = arm;

        /// <summary>Where the hand holds the gun; null if it is always free.</summary>
        public readonly Transform? Hold = hold;

        /// <summary>Distance from where the hand holds the gun to its magazine.</summary>
        public readonly Vector3 MagazineOffset = grab is null || hold is null
            ? Vector3.Zero
            : grab.LocalPosition - hold.LocalPosition;
        public readonly Vector3 ElbowRestPosition = arm.LocalPosition;
        public readonly Vector3 WristRestPosition = gun.LocalPosition
            + Vector3.Transform(hold?.LocalPosition ?? Vector3.Zero, gun.LocalRotation);
    }

    Vector3 Value(ReadOnlySpan<Vector3> pose, Channel channel) =>
        channels[(int)channel] is var index and >= 0 ? pose[index] : Vector3.Zero;

    public override void Apply(ReadOnlySpan<Vector3> pose)
    {
        others.Apply(pose);
        var position = gunRestPosition + Value(pose, Channel.Gun);
        var rotation = gunRestRotation * Angles.ToRotation(Value(pose, Channel.Aim));
        gun.LocalPosition = position;
        gun.LocalRotation = rotation;
        var free = Value(pose, Channel.Free);
        var rightTwist = Angles.ToRotation(Value(pose, Channel.TwistR));
        PoseHand(right, position, rotation, Value(pose, Channel.OffR), rightTwist, free.Y, Value(pose, Channel.Right));
        // The left hand holds its own gun, or else supports the first one.
        if (leftGun is not null)
        {
            position = leftGunRestPosition + Value(pose, Channel.GunL) + Value(pose, Channel.KickL);
            rotation = leftGunRestRotation
                * Angles.ToRotation(Value(pose, Channel.AimL) + Value(pose, Channel.TwitchL));
            leftGun.LocalPosition = position;
            leftGun.LocalRotation = rotation;
        }

        var leftOffset = Value(pose, Channel.Off) + left.MagazineOffset * Value(pose, Channel.Grab).X;
        var leftTwist = Angles.ToRotation(Value(pose, Channel.Twist));
        PoseHand(left, position, rotation, leftOffset, leftTwist, free.X, Value(pose, Channel.Left));
    }

    /// <summary>Places a hand and its sleeve.</summary>
    /// <param name="offset">The offset of the hand from where it holds the gun.</param>
    /// <param name="twist">The rotation of the hand from how it holds the gun.</param>
    /// <param name="freeWeight">How far it has moved from the gun to its free position, from 0 to 1.</param>
    static void PoseHand(Side side, Vector3 gunPosition, Quaternion gunRotation, Vector3 offset, Quaternion twist,
        float freeWeight, Vector3 freePosition)
    {
        var wrist = freePosition;
        var rotation = Quaternion.Identity;
        if (side.Hold is { } hold)
        {
            wrist = gunPosition + Vector3.Transform(hold.LocalPosition + offset, gunRotation);
            rotation = gunRotation * hold.LocalRotation * twist;
            if (freeWeight > 0)
                wrist = Vector3.Lerp(wrist, freePosition, freeWeight);
        }
        else
        {
            freeWeight = 1;
        }

        // The elbow follows the hand a little, as if it hung on a shoulder.
        var elbow = side.ElbowRestPosition + (wrist - side.WristRestPosition) * 0.35f;
        var forearmRotation = TwoBoneIk.BoneRotation(elbow - wrist, Vector3.UnitY);
        side.Arm.LocalPosition = wrist;
        side.Arm.LocalRotation = forearmRotation;
        side.Hand.LocalPosition = wrist;
        // A free hand continues straight from the forearm.
        side.Hand.LocalRotation = freeWeight > 0
            ? Quaternion.Slerp(rotation, forearmRotation, freeWeight)
            : rotation;
    }
}
