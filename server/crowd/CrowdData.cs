using System.Text.Json;

namespace Ironveil.Server;

/// <summary>What computer players are called, and their rooms: content/Server/ComputerPlayers.json.</summary>
public sealed class CrowdData
{
    public string[] Names { get; set; } = [];

    public string[] Rooms { get; set; } = [];

    public static CrowdData Read() =>
        Assets.Load<TextAsset>("Server/ComputerPlayers") is { } file ? JsonSerializer.Deserialize<CrowdData>(file.Text)! : new CrowdData();
}
