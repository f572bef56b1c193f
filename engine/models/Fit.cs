using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Adapts pieces to a body with other proportions. Each line has the name of a bone and factors for width, length and
/// depth, so that one helmet fits every head.
/// </summary>
public sealed class Fit
{
    readonly Dictionary<string, Vector3> sizes = [];

    Fit(string name) => Name = name;

    public string Name { get; }

    internal Vector3 this[string bone] => sizes.GetValueOrDefault(bone, Vector3.One);

    internal static Fit Read(AssetFile file)
    {
        var fit = new Fit(file.Path);
        foreach (var line in TextLine.Read(file))
        {
            // Names of bones can consist of several words.
            var nameLength = line.FirstNumber(0);
            var bone = string.Join(' ', Enumerable.Range(0, nameLength).Select(line.Text));
            fit.sizes[bone] = line.Point(nameLength);
        }

        return fit;
    }
}
