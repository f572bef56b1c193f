namespace Ironveil.Client;

/// <summary>The status of a character: what the template gives, what the player's things add, and the current life.</summary>
[TemplateData]
public class StatusManager
{
    public StatusCharacter Default = new();

    [NotStored] public StatusCharacter Item = new();
    [NotStored] public StatusCharacter Current = new();

    public ProfileStatus Profile = new();

    /// <summary>The server has named the player in a list of those who enter.</summary>
    [NotStored] public bool CheckForIntrusion;

    /// <summary>Came late and only watches until the server lets it in.</summary>
    public bool IsWatch { get; set; }

    public bool IsAlive => Current.HP > 0;

    public bool IsDeath => Current.HP <= 0;

    /// <summary>Takes over what a member of the room brings along.</summary>
    public void Set(KX_GAMEROOM_USERINFO info)
    {
    }

    /// <summary>A new life.</summary>
    public void Init()
    {
    }

    public void Init(int hp)
    {
    }

    public void Damage(int value)
    {
    }
}
