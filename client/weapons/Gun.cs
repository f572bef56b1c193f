using System.Numerics;

namespace Ironveil.Client;

/// <summary>Every weapon that fires bullets.</summary>
[Later]
public class Gun : Weapon
{
    /// <summary>The muzzle; found when the template is read.</summary>
    public Transform FirePos = null!;

    /// <summary>Where shells come out; found when the template is read.</summary>
    public Transform CartridgePos = null!;

    /// <summary>Where the model lies when the player aims.</summary>
    public Vector3 Assist_Pos;
    public Vector3 Assist_Rotation;

    /// <summary>Degrees, while the player aims.</summary>
    public float Assits_filedOfview = 40;

    /// <summary>Aimed shots before the model kicks back.</summary>
    public int BackCount;
    public float BackLength = -0.1f;
    public Vector3 BackWidth = new(0, 0, -0.1f);
    public float backSpeed = 24;

    public string MuzzleName { get; set; } = "";

    /// <summary>The player aims.</summary>
    public bool isAssist { get; protected set; }

    /// <summary>The model is on its way between both places.</summary>
    public bool DoAssist { get; protected set; }

    /// <summary>Flash and sound of a shot.</summary>
    public virtual void Muzzle()
    {
    }

    protected void Muzzle(Transform pos, Transform cartridge, bool isLeft)
    {
    }

    /// <summary>Asks the server for a reload.</summary>
    protected void ReloadTry()
    {
    }

    /// <summary>Aims, or stops aiming.</summary>
    public void DoAimAssist()
    {
    }

    /// <summary>A shot is over: the gates open.</summary>
    public void FireEvent()
    {
    }
}
