using System.Numerics;

namespace Ironveil.Client;

/// <summary>What shots and moves do to the own player's aim.</summary>
[Later]
public class Recoil
{
    /// <summary>A row of the table Recoil.</summary>
    public class Data
    {
        public float Move;
        public float MoveValueIncrease;
        public float AddRun;
        public float AddJump;
        public float AddWalk;
        public float CrossMax;
        public float CrossIncrease;
        public float CrossDecrease;
        public float CrossDiffer;
        public float Incline;
        public float ImpactLimitWidth;
        public float ImpactMax;
        public float ImpactDefault;
        public float ImpactIncrease;
        public float ImpactDecrease;
        public float ImpactForce;
    }

    /// <summary>A value on its way.</summary>
    public struct Pair<T>
    {
        public T current;
        public T goal;
    }

    /// <summary>The held weapon's.</summary>
    public Data Current = new();

    /// <summary>Kick of the camera: x to the side, y up and down.</summary>
    public Pair<Vector2> Rot;

    /// <summary>Spread, in hundredths.</summary>
    public Pair<float> Impact;
    public Pair<float> CrossFire;
    public Pair<float> CrossMove;

    /// <summary>One shot.</summary>
    public void Fire()
    {
    }

    /// <summary>Every frame, for a player.</summary>
    public void Update()
    {
    }

    /// <summary>Every frame, for a spectator.</summary>
    public void UpdateRot()
    {
    }

    public Vector2 GetRot() => Rot.current;

    /// <summary>A random way off the aim.</summary>
    public Vector3 GetImpact() => default;

    /// <summary>Size of the crosshair.</summary>
    public float GetCross() => 0;
}
