namespace Ironveil.Client;

/// <summary>The local player's hits in a match.</summary>
[TemplateData]
public class ProfileStatus
{
    public int HitHeadBody;
    public int HitAll;

    /// <summary>Enemies hit by the local player and then killed by others.</summary>
    public int Assist;
}
