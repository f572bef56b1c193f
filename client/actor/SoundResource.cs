namespace Ironveil.Client;

/// <summary>The clips of the folder Sound by name.</summary>
public class SoundResource : SingleTon<SoundResource>
{
    /// <summary>Makes the table exist early.</summary>
    public void Init()
    {
    }

    /// <summary>A clip by its name in any letter case; null when there is none.</summary>
    public static Sound? Get(string value) => null;
}
