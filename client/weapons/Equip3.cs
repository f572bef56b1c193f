namespace Ironveil.Client;

/// <summary>A body that can be dressed.</summary>
[Later]
public class Equip3 : Component
{
    /// <summary>The animations outside matches.</summary>
    public AnimatorController Lobby = null!;

    /// <summary>The slots.</summary>
    public SkinnedRenderer[] SMRs { get; set; } = [];

    public Transform[] Bones { get; set; } = [];

    public Character.Gender _Gender { get; set; }

    /// <summary>In the hand, in the lobby.</summary>
    public Weapon? _Weapon { get; set; }

    /// <summary>Whose head it wears, in lower case.</summary>
    public string _Name { get; set; } = "";

    public void SetAni(Weapon? weapon)
    {
    }

    public void EnableHead(bool value)
    {
    }

    public void EnableFace(bool value)
    {
    }
}
