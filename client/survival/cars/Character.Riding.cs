using System.Numerics;

namespace Ironveil.Client;

// Driving. A driver has no body, so shots and explosions hit the vehicle.
public partial class Character
{
    /// <summary>The objects that were hidden when getting in.</summary>
    readonly List<SceneObject> OffRideCarObject = [];

    /// <summary>The vehicle that it drives.</summary>
    public SurvivorCar? Vehicle =>
        isRideCar ? PoolingManager.SurvivorCar.GetList().Find(c => c.MyCharacter == this) : null;

    /// <summary>The character that a capsule or bone collider belongs to.</summary>
    public static Character? Of(Collider collider) =>
        collider.Get<Character>() ?? collider.Get<HitBox>()?.Owner as Character;

    /// <summary>The ground in front of an object; null if nobody can stand there.</summary>
    public static Vector3? GroundAhead(Transform pointer)
    {
        const float maxDistance = 100;
        if (!Physics.Ray(pointer.Position, pointer.Forward, out var hit, maxDistance, AttackLayer))
            return null;

        var solidGround = Layers.Mask(LayerName.Ground, LayerName.Wood, LayerName.Metal, LayerName.Stone);
        var isSolid = (solidGround >> hit.Layer & 1) != 0;
        return isSolid ? hit.Point : null;
    }

    /// <summary>Called when the server reports that the character has got in.</summary>
    public void Ride_Car(SurvivorCar car)
    {
        if (car.MyCharacter == this || !Status.IsAlive)
            return;

        // The message about getting out may have been lost.
        LeaveVehicle();
        car.MyCharacter.OrNull()?.LeaveVehicle();

        m_controller.OrNull()?.Enabled = false;
        Move.OrNull()?.Init();
        car.MyCharacter = this;
        car.RideCarCheck(true);
        if (IsMine && _PlayerCamera.OrNull() is { } camera)
        {
            (Inven?.CurrentWeapon.OrNull() as Sniper)?.Zoom(false);
            LowerGun();
            camera.OnCarRideSet();
            camera.Enabled = false;
            m_InGameUI.OrNull()?.RideCar();
            SurvivalDisplay?.ClosePanels();
        }

        OffRideCarObject.Clear();
        OffRideCarObject.AddRange(Transform.Children.Select(c => c.Owner).Where(c => c.Active));
        OffRideCarObject.ForEach(child => child.SetActive(false));
        isRideCar = true;
    }

    /// <summary>
    /// Called when the character gets out. It looks in the direction in which the vehicle was moving.
    /// </summary>
    public void Ride_off_car(Vector3 position)
    {
        isRideCar = false;
        if (IsMine && _PlayerCamera.OrNull() is { } camera)
        {
            camera.Enabled = true;
            camera.OffCarRideSet();
            m_InGameUI.OrNull()?.RideOffCar();
        }

        OffRideCarObject.ForEach(child => child.OrNull()?.SetActive(true));
        BuffManager.ShowEffects();
        // This also enables the body again.
        SetPosition(position, new Vector3(0, Transform.Euler.Y, 0));
        if (IsMine)
            InGameSend.CharacterMove(
                position, Transform.Euler, dir: default, _PlayerCamera.OrNull()?.GetAimAngle ?? 0);
        else
            Move.OrNull()?.OtherTick(position, Transform.Euler, dir: default);

        AnimatorManager?.Init(first: null, m_animator);
        AnimatorManager?.Set(PlayerAnimator.Parameters.Gender, (int)_Gender);
        Inven?.DrawAgain();
    }

    /// <summary>Gets out without the server's message, which was lost.</summary>
    void LeaveVehicle()
    {
        if (Vehicle is { } car)
            car.Ride_off_Car(car.ExitPosition);
    }

    /// <summary>Moves the driver with the vehicle.</summary>
    void RideAlong()
    {
        if (Vehicle is not { } car)
            return;

        Transform.Position = car.Transform.Position;
        Transform.Euler = Transform.Euler with { Y = car.Transform.Euler.Y };
    }
}
