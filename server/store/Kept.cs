using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ironveil.Server;

/// <summary>Base of everything that is saved: fields that another version of the server wrote stay as they are.</summary>
public abstract class Kept
{
    [JsonExtensionData]
    public Dictionary<string, JsonElement>? Unknown { get; set; }
}
