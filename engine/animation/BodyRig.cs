using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The rig of a character. A pose sets the positions of pelvis, feet and weapon and the rotation of the torso; arms and
/// legs follow by inverse kinematics. Positions are in metres and angles in degrees: x is right, y up, z forward.
/// <code>
/// pelvis        offset of the pelvis from its rest position
/// turn          rotation of the pelvis
/// chest, head   their rotations
/// lean          added to the rotation of the chest, and less to that of the head
/// footL, footR  positions of the feet
/// stepL, stepR  rotations of the feet
/// knee          x: how far the knees point outwards
/// gun, aim      position of the weapon relative to the chest, and its rotation
/// sway, swing   added to gun and aim
/// off           offset of the left hand on the weapon
/// free          x, y: how far the left and the right hand let go of the weapon, from 0 to 1
///               z above 0: the left hand mirrors the right one and holds a second gun
/// left, right   positions of the free hands relative to the chest
/// </code>
/// </summary>
sealed class BodyRig : AnimationRig
{
    /// <summary>How far the ankle rises when a foot stands on its toes.</summary>
    const float ToeLever = 0.1f;

    enum Channel
    {
        Pelvis, Turn, Lean, Chest, Head, FootL, FootR, StepL, StepR, Knee,
        Gun, Aim, Sway, Swing, Off, Free, Left, Right,
    }

    /// <summary>
    /// Converts the axes of bones that point up, such as the spine, to those of the figure. Their x axis points down and
    /// their y axis forward.
    /// </summary>
    static readonly Quaternion Standing = Axes(-Vector3.UnitY, Vector3.UnitZ);

    /// <summary>The same for bones that point down, such as arms and legs. Their x axis points up, their y axis back.</summary>
    static readonly Quaternion Hanging = Axes(Vector3.UnitY, -Vector3.UnitZ);

    /// <summary>The index of each <see cref="Channel"/> in a pose; -1 if the pose doesn't have it.</summary>
    readonly int[] channels;

    /// <summary>The length of the skeleton's unit in metres.</summary>
    readonly float unit;
    readonly Transform root, pelvis, spine, chest, neck, head, rightHand;
    readonly Vector3 pelvisRestPosition;
    readonly Arm left, right;
    readonly Leg leftLeg, rightLeg;

    /// <summary>
    /// Physics may have pulled the joints of a fallen body apart a little. They are reset when it stands again.
    /// </summary>
    readonly (Transform Bone, Vector3 Position)[] joints;

    readonly WallAvoidance? walls;
    readonly Locomotion? movement;
    readonly Footing? footing;

    /// <summary>The rotation of the chest in the last pose, relative to the figure.</summary>
    Quaternion? posedChest;

    /// <param name="ground">
    /// The layers on which the figure stands and into which weapons don't stick, as a mask; 0 for a figure on display.
    /// </param>
    public BodyRig(List<string> channels, Animator animator, int ground)
    {
        root = animator.Transform;
        this.channels = Array.ConvertAll(NamesOf<Channel>(), n => channels.IndexOf(n));
        var skeleton = Bone(root, "");
        unit = skeleton.LocalScale.X;
        pelvis = Bone(root, " Pelvis");
        spine = Bone(root, " Spine");
        chest = Bone(root, " Spine2");
        neck = Bone(root, " Neck");
        head = Bone(root, " Head");
        pelvisRestPosition = pelvis.LocalPosition * unit;
        left = new Arm(root, "L", unit);
        right = new Arm(root, "R", unit);
        leftLeg = new Leg(root, "L", unit);
        rightLeg = new Leg(root, "R", unit);
        rightHand = right.Hand;
        if (ground != 0)
        {
            walls = new WallAvoidance(root, chest, ground);
            movement = new Locomotion(animator, ground);
            footing = new Footing(root, movement);
        }

        Transform[] bones =
        [
            spine, chest, neck, head, left.Upper, left.Fore, left.Hand, right.Upper, right.Fore, right.Hand,
            leftLeg.Thigh, leftLeg.Calf, leftLeg.Foot, rightLeg.Thigh, rightLeg.Calf, rightLeg.Foot,
        ];
        joints = Array.ConvertAll(bones, b => (b, b.LocalPosition));
    }

    static Transform Bone(Transform root, string name) =>
        ModelRenderer.FindBelow(root, "Bip01" + name)
            ?? throw new InvalidOperationException($"{root.Owner.Name} has no bone Bip01{name}");

    /// <summary>The rotation that turns the x and y axes to these directions.</summary>
    static Quaternion Axes(Vector3 x, Vector3 y)
    {
        var z = Vector3.Cross(x, y);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z,
            0, 0, 0, 0, 1));
    }

    /// <summary>Converts a rotation relative to the figure to one relative to the parent bone.</summary>
    static Quaternion RelativeTo(Quaternion parentBone, Quaternion rotation) =>
        Quaternion.Conjugate(parentBone) * rotation;

    sealed class Arm(Transform root, string side, float unit)
    {
        public readonly Transform Upper = Bone(root, $" {side} UpperArm");
        public readonly Transform Fore = Bone(root, $" {side} Forearm");
        public readonly Transform Hand = Bone(root, $" {side} Hand");
        public readonly float UpperLength = Bone(root, $" {side} Forearm").LocalPosition.Length() * unit;
        public readonly float ForeLength = Bone(root, $" {side} Hand").LocalPosition.Length() * unit;

        /// <summary>The direction in which the elbow points, relative to the chest.</summary>
        public readonly Vector3 Pole = side == "L" ? new Vector3(-0.55f, -1, -0.1f) : new Vector3(0.75f, -0.8f, -0.35f);
    }

    sealed class Leg
    {
        public readonly Transform Thigh, Calf, Foot;
        public readonly float ThighLength, CalfLength;

        /// <summary>Height of the ankle above the ground.</summary>
        public readonly float Ankle;

        /// <summary>-1 for the left one.</summary>
        public readonly float Side;

        public Leg(Transform root, string side, float unit)
        {
            Thigh = Bone(root, $" {side} Thigh");
            Calf = Bone(root, $" {side} Calf");
            Foot = Bone(root, $" {side} Foot");
            ThighLength = Calf.LocalPosition.Length() * unit;
            CalfLength = Foot.LocalPosition.Length() * unit;
            // The x axis of the pelvis bone points down, so the thigh's X is how far the hip lies below the pelvis.
            Ankle = (Bone(root, " Pelvis").LocalPosition.Y - Thigh.LocalPosition.X) * unit - ThighLength - CalfLength;
            Side = side == "L" ? -1 : 1;
        }
    }

    Vector3 Value(ReadOnlySpan<Vector3> pose, Channel channel) =>
        channels[(int)channel] is var index and >= 0 ? pose[index] : Vector3.Zero;

    public override void Restart()
    {
        posedChest = null;
        movement?.Restart();
    }

    public override void Update(float delta)
    {
        // The upper body isn't turned like the figure, because the game turns the chest towards the aim after each pose.
        var aim = posedChest is { } posed ? chest.Rotation * Quaternion.Conjugate(posed) : root.Rotation;
        walls?.SetAim(aim);
        movement?.Update(delta, aim);
    }

    /// <summary>
    /// Finds all positions and rotations relative to the figure first, and then converts them for each bone. Names that
    /// end in Turn are rotations in the figure's axes, and those that end in Bone are in the axes of the bone.
    /// </summary>
    public override void Apply(ReadOnlySpan<Vector3> pose)
    {
        foreach (var (bone, position) in joints)
            bone.LocalPosition = position;

        // Chest and head keep their direction whatever the legs do. Spine and neck bend in between.
        var lean = Value(pose, Channel.Lean);
        var legs = PoseOfLegs(pose);
        var pelvisAngles = Value(pose, Channel.Turn);
        var pelvisTurn = Angles.ToRotation(pelvisAngles);
        var chestTurn = Angles.ToRotation(Value(pose, Channel.Chest) + lean);
        var headTurn = Angles.ToRotation(Value(pose, Channel.Head) + lean * 0.3f);
        var spineTurn = Quaternion.Slerp(pelvisTurn, chestTurn, 0.5f);
        var neckTurn = Quaternion.Slerp(chestTurn, headTurn, 0.4f);
        if (legs.Yaw != 0)
        {
            pelvisAngles.Y += legs.Yaw;
            pelvisTurn = YawRotation(legs.Yaw) * pelvisTurn;
            spineTurn = YawRotation(legs.Yaw / 2) * spineTurn;
        }

        var pelvisPosition = pelvisRestPosition + Value(pose, Channel.Pelvis);
        var pelvisBone = pelvisTurn * Standing;
        var spineBone = spineTurn * Standing;
        var chestBone = chestTurn * Standing;
        var spinePosition = pelvisPosition + Vector3.Transform(spine.LocalPosition * unit, pelvisBone);
        var chestPosition = spinePosition + Vector3.Transform(chest.LocalPosition * unit, spineBone);

        pelvis.LocalPosition = pelvisPosition / unit;
        pelvis.LocalRotation = pelvisBone;
        spine.LocalRotation = RelativeTo(pelvisBone, spineBone);
        chest.LocalRotation = RelativeTo(spineBone, chestBone);
        neck.LocalRotation = RelativeTo(chestBone, neckTurn) * Standing;
        head.LocalRotation = RelativeTo(neckTurn * Standing, headTurn) * Standing;

        var kneeSpread = Value(pose, Channel.Knee).X;
        PoseLeg(leftLeg, pelvisPosition, pelvisBone, pelvisAngles.Y, legs.FootL, legs.StepL, kneeSpread);
        PoseLeg(rightLeg, pelvisPosition, pelvisBone, pelvisAngles.Y, legs.FootR, legs.StepR, kneeSpread);

        PoseArms(pose, chestPosition, chestBone, chestTurn);
        posedChest = chestBone;
    }

    /// <summary>The feet of a pose, adapted to the figure's movement over the ground.</summary>
    (float Yaw, Vector3 FootL, Vector3 StepL, Vector3 FootR, Vector3 StepR) PoseOfLegs(ReadOnlySpan<Vector3> pose)
    {
        var footL = Value(pose, Channel.FootL);
        var stepL = Value(pose, Channel.StepL);
        var footR = Value(pose, Channel.FootR);
        var stepR = Value(pose, Channel.StepR);
        if (movement is null || movement.IsOnTheSpot)
            return (0, footL, stepL, footR, stepR);

        var turn = YawRotation(movement.LegYaw);
        var scale = new Vector3(1, 1, movement.StepLength);
        footL = Vector3.Transform(footL * scale, turn);
        footR = Vector3.Transform(footR * scale, turn);
        stepL.Y += movement.LegYaw;
        stepR.Y += movement.LegYaw;
        footing!.Place(ref footL, ref stepL, ref footR, ref stepR);
        return (movement.LegYaw, footL, stepL, footR, stepR);
    }

    static Quaternion YawRotation(float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, Angles.Radians(degrees));

    void PoseArms(ReadOnlySpan<Vector3> pose, Vector3 chestPosition, Quaternion chestBone, Quaternion chestTurn)
    {
        // The animation sets the position of the weapon. The weapon is a child of the right hand, so its local position
        // and rotation tell where the hand has to be.
        var gunOffset = Value(pose, Channel.Gun) + Value(pose, Channel.Sway);
        var gunPosition = chestPosition + Vector3.Transform(gunOffset, chestTurn);
        var gunTurn = Angles.ToRotation(Value(pose, Channel.Aim) + Value(pose, Channel.Swing));
        var held = FindHeld();
        var gripPosition = Vector3.Zero;
        var gripTurn = Quaternion.Identity;
        var free = Value(pose, Channel.Free);
        if (held is not null)
        {
            gripPosition = held.Transform.LocalPosition * unit;
            gripTurn = held.Transform.LocalRotation;
            // The left hand supports it, or holds a second gun.
            var canRaise = free.Z > 0 || (free.X == 0 && held.LeftHand.OrNull() is not null);
            walls?.Move(ref gunPosition, ref gunTurn, held.Length, canRaise, chestPosition, chestTurn);
        }

        var rightHandBone = gunTurn * Quaternion.Conjugate(gripTurn);
        var rightGoal = gunPosition - Vector3.Transform(gripPosition, rightHandBone);
        var rightFreeGoal = chestPosition + Vector3.Transform(Value(pose, Channel.Right), chestTurn);
        var rightFreeWeight = held is null ? 1 : free.Y;
        PoseArm(right, chestPosition, chestBone, chestTurn, rightGoal, rightHandBone, rightFreeWeight, rightFreeGoal);

        var leftOffset = Value(pose, Channel.Left);
        if (held is not null && walls is not null)
            leftOffset = walls.MoveLeftHand(leftOffset);

        var leftFreeGoal = chestPosition + Vector3.Transform(leftOffset, chestTurn);
        var holdsSecondGun = free.Z > 0;
        if (holdsSecondGun)
        {
            PoseArm(left, chestPosition, chestBone, chestTurn, leftFreeGoal, Mirrored(rightHandBone), freeWeight: 0,
                leftFreeGoal);
            return;
        }

        var leftGrip = held?.LeftHand.OrNull();
        var leftGripPosition = gunPosition;
        var leftGripTurn = gunTurn;
        if (leftGrip is not null)
        {
            // Already in metres, because the scale of a held item undoes that of the skeleton.
            var offset = leftGrip.LocalPosition + Value(pose, Channel.Off);
            leftGripPosition += Vector3.Transform(offset, gunTurn);
            leftGripTurn *= leftGrip.LocalRotation;
        }

        var leftFreeWeight = leftGrip is null ? 1 : free.X;
        PoseArm(left, chestPosition, chestBone, chestTurn, leftGripPosition, leftGripTurn, leftFreeWeight,
            leftFreeGoal);
    }

    /// <param name="foot">The position of the foot, relative to the figure.</param>
    /// <param name="step">Its rotation.</param>
    void PoseLeg(Leg leg, Vector3 pelvisPosition, Quaternion pelvisBone, float pelvisYaw, Vector3 foot,
        Vector3 step, float kneeSpread)
    {
        var footTurn = Angles.ToRotation(step);
        var ankle = foot + Vector3.Transform(new Vector3(0, leg.Ankle, 0), footTurn);
        // The foot rolls over its toes.
        if (step.X > 0)
            ankle.Y += ToeLever * MathF.Sin(Angles.Radians(step.X));

        var hip = pelvisPosition + Vector3.Transform(leg.Thigh.LocalPosition * unit, pelvisBone);
        // The knee points between the directions of pelvis and foot.
        var front = Vector3.Transform(new Vector3(leg.Side * kneeSpread, 0.15f, 1),
            Angles.ToRotation(new Vector3(0, (pelvisYaw + step.Y) / 2, 0)));
        // A knee is at the front of the leg (1), an elbow at the back of the arm (-1).
        var reach = TwoBoneIk.Solve(hip, ankle, leg.ThighLength, leg.CalfLength, front, jointSide: 1);
        var thighBone = reach.Upper * Hanging;
        var calfBone = reach.Lower * Hanging;
        leg.Thigh.LocalRotation = RelativeTo(pelvisBone, thighBone);
        leg.Calf.LocalRotation = RelativeTo(thighBone, calfBone);
        leg.Foot.LocalRotation = RelativeTo(calfBone, footTurn) * Hanging;
    }

    /// <summary>
    /// Moves the hand to a goal, usually on the weapon. A free weight above 0 moves it from there towards the free
    /// goal, which it reaches at 1.
    /// </summary>
    void PoseArm(Arm arm, Vector3 chestPosition, Quaternion chestBone, Quaternion chestTurn, Vector3 goal,
        Quaternion handBone, float freeWeight, Vector3 freeGoal)
    {
        var shoulder = chestPosition + Vector3.Transform(arm.Upper.LocalPosition * unit, chestBone);
        if (freeWeight > 0)
            goal = Vector3.Lerp(goal, freeGoal, freeWeight);

        var reach = TwoBoneIk.Solve(shoulder, goal, arm.UpperLength, arm.ForeLength,
            Vector3.Transform(arm.Pole, chestTurn), jointSide: -1);
        var upperBone = reach.Upper * Hanging;
        var foreBone = reach.Lower * Hanging;
        // A free hand continues straight from the forearm.
        if (freeWeight > 0)
            handBone = Quaternion.Slerp(handBone, foreBone, MathF.Min(freeWeight, 1));

        arm.Upper.LocalRotation = RelativeTo(chestBone, upperBone);
        arm.Fore.LocalRotation = RelativeTo(upperBone, foreBone);
        arm.Hand.LocalRotation = RelativeTo(foreBone, handBone);
    }

    /// <summary>The mirrored rotation of the other hand.</summary>
    static Quaternion Mirrored(Quaternion hand)
    {
        var flip = new Vector3(-1, 1, 1);
        return Axes(Vector3.Transform(Vector3.UnitX, hand) * flip, Vector3.Transform(Vector3.UnitY, hand) * flip);
    }

    /// <summary>The visible item in the right hand.</summary>
    HeldItem? FindHeld()
    {
        var children = rightHand.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].Owner.Active && children[i].Owner.Get<HeldItem>() is { } held)
                return held;
        }

        return null;
    }
}
