using System.Numerics;

namespace Ironveil.Client;

// A driver has no body: shots and blasts meet his vehicle.
public partial class Character
{
    /// <summary>What boarding has hidden.</summary>
    readonly List<SceneObject> OffRideCarObject = [];

    /// <summary>The vehicle that it drives.</summary>
    public SurvivorCar? Vehicle => isRideCar ? PoolingManager.SurvivorCar.GetList().Find(c => c.MyCharacter == this) : null;

    /// <summary>Whose capsule or bone a collider is.</summary>
    public static Character? Of(Collider collider) => collider.Get<Character>() ?? collider.Get<HitBox>()?.Owner as Character;

    /// <summary>The spot that something looks at; null unless one can stand there.</summary>
    public static Vector3? GroundAhead(Transform pointer)
    {
        const float reach = 100;
        return Physics.Ray(pointer.Position, pointer.Forward, out var hit, reach, AttackLayer)
            && (Layers.Mask(LayerName.Ground, LayerName.Wood, LayerName.Metal, LayerName.Stone) >> hit.Layer & 1) != 0 ? hit.Point : null;
    }

    /// <summary>The server says that it has got in.</summary>
    public void Ride_Car(SurvivorCar car)
    {
        if (car.MyCharacter == this || !Status.IsAlive)
            return;

        // News of getting out may have been lost.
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
        }

        OffRideCarObject.Clear();
        OffRideCarObject.AddRange(Transform.Children.Select(c => c.Owner).Where(c => c.Active));
        OffRideCarObject.ForEach(child => child.SetActive(false));
        isRideCar = true;
    }

    /// <summary>Its vehicle lets it out. It looks where that was going.</summary>
    public void Ride_off_car(Vector3 place)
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
        SetPosition(place, new Vector3(0, Transform.Euler.Y, 0));
        if (IsMine)
            InGameSend.CharacterMove(place, Transform.Euler, default, _PlayerCamera.OrNull()?.GetAimAngle ?? 0);
        else
            Move.OrNull()?.OtherTick(place, Transform.Euler, default);

        AnimatorManager?.Init(null, m_animator);
        AnimatorManager?.Set(PlayerAnimator.Parameters.Gender, (int)_Gender);
        Inven?.DrawAgain();
    }

    /// <summary>Without a word of the server: it has died or gone.</summary>
    void LeaveVehicle()
    {
        if (Vehicle is { } car)
            car.Ride_off_Car(car.WayOut);
    }

    /// <summary>A driver goes where his vehicle goes.</summary>
    void RideAlong()
    {
        if (Vehicle is { } car)
            (Transform.Position, Transform.Euler) = (car.Transform.Position, Transform.Euler with { Y = car.Transform.Euler.Y });
    }
}
