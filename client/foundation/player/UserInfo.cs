namespace Ironveil.Client;

/// <summary>The one record of the signed-in player. Its parts are never replaced: everybody may keep a reference.</summary>
public class UserInfo : Singleton<UserInfo>
{
    /// <summary>The parts as they were made; only a source of copies.</summary>
    public CharacterStat Set = null!;

    /// <summary>The parts in use; none before <see cref="Init"/>.</summary>
    public CharacterStat myStats = null!;

    /// <summary>The player's member id in the current match.</summary>
    public ushort GameID;

    /// <summary>Once, when the objects that outlive scenes are made.</summary>
    public void Init()
    {
        Set = new CharacterStat();
        myStats = Util.SerializableDeepClone(Set);
    }
}
