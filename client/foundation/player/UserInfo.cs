namespace Ironveil.Client;

/// <summary>
/// The record of the signed-in player. Its parts are never replaced, so references to them stay valid.
/// </summary>
public class UserInfo : Singleton<UserInfo>
{
    /// <summary>The initial parts, used only to make copies.</summary>
    public CharacterStat Set = null!;

    /// <summary>The parts in use; null before <see cref="Init"/>.</summary>
    public CharacterStat myStats = null!;

    /// <summary>The player's id in the current match.</summary>
    public ushort GameID;

    /// <summary>Called once, when the objects that survive scene changes are created.</summary>
    public void Init()
    {
        Set = new CharacterStat();
        myStats = Util.SerializableDeepClone(Set);
    }
}
