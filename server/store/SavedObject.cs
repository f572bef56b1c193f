using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ironveil.Server;

/// <summary>
/// Base class of everything that is saved. Fields written by other versions of the server are preserved.
/// </summary>
public abstract class SavedObject
{
    [JsonExtensionData]
    public Dictionary<string, JsonElement>? Unknown { get; set; }
}
