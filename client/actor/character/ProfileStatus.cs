namespace Ironveil.Client;

/// <summary>The local player's hits in a match.</summary>
[TemplateData]
public class ProfileStatus
{
    /// <summary>Shots that hit the head or the body.</summary>
    public int HitHeadBody;

    /// <summary>Shots that hit any part.</summary>
    public int HitAll;

    /// <summary>Enemies hit by the local player and then killed by others.</summary>
    public int Assist;
}
