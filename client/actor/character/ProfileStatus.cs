namespace Ironveil.Client;

/// <summary>What the own player hit during a match.</summary>
[TemplateData]
public class ProfileStatus
{
    public int HitHeadBody;
    public int HitAll;

    /// <summary>Others killed somebody whom the own player had hit.</summary>
    public int Assist;
}
