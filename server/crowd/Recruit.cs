namespace Ironveil.Server;

/// <summary>A computer player in the lobby, and when he does something next.</summary>
public sealed class Recruit(Player player)
{
    public Player Player => player;

    public DateTimeOffset Next { get; set; }
}
