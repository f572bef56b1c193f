namespace Ironveil.Client;

/// <summary>The row of one channel.</summary>
[Later]
public class ChannelOBJ : Component
{
    [NotStored] public int current_User_Count;
    [NotStored] public int max_User_Count;

    /// <summary>Free places.</summary>
    public int PersonnelCheck() => max_User_Count - current_User_Count;
}
