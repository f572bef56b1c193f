using System.Text.Json;

namespace Ironveil.Server;

/// <summary>
/// The names, rooms, clans and chat lines of bots, from content/Server/ComputerPlayers.json.
/// </summary>
public sealed class BotTexts
{
    public string[] Names { get; set; } = [];

    public string[] Rooms { get; set; } = [];

    public ClanPlan[] Clans { get; set; } = [];

    /// <summary>Possible first answers to a whisper.</summary>
    public string[] Greetings { get; set; } = [];

    /// <summary>Possible later answers.</summary>
    public string[] Answers { get; set; } = [];

    public string[] ClanLines { get; set; } = [];

    public string[] ChannelLines { get; set; } = [];

    /// <summary>Messages for invitations to a room.</summary>
    public string[] Invitations { get; set; } = [];

    /// <param name="Call">The advert for players who are looking for a clan.</param>
    public sealed record ClanPlan(string Name, int Limit, bool IsOpen, string Notice, string Call);

    public static BotTexts Read() =>
        Assets.Load<TextAsset>("Server/ComputerPlayers") is { } file
            ? JsonSerializer.Deserialize<BotTexts>(file.Text)!
            : new BotTexts();
}
