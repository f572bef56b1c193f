/*
 * Run subscribes to the static TemplateReader.ErrorFound event, has each file of the source read
 * by the reader for its extension, and gathers what is raised meanwhile. The results of the
 * readers are dropped; only the errors count. Compare gives them their order and decides which are
 * duplicates.
 */
namespace Ironveil.Engine;

/// <summary>An error in a data file.</summary>
public readonly record struct TemplateError(string File, int Line, string Message)
{
    public override string ToString() => $"{File}({Line}): {Message}";
}

/// <summary>
/// Reads all templates, drawings, models, materials and animations of a folder and lists their errors.
/// </summary>
public static class TemplateCheck
{
    /// <summary>The errors in a fixed order, with file names relative to the folder.</summary>
    public static IReadOnlyList<TemplateError> Run(AssetSource source)
    {
        // A kind of scene is read again with every scene that uses it, so the same error can
        // arrive repeatedly; the set keeps one.
        var errors = new SortedSet<TemplateError>(Comparer<TemplateError>.Create(Compare));
        void Collect(string file, int line, string message) =>
            errors.Add(new TemplateError(Path.GetRelativePath(source.Folder, file).Replace('\\', '/'), line, message));

        // Errors are raised only while a file is being read, so cached results must go first.
        source.ClearCache();
        TemplateReader.ErrorFound += Collect;
        try
        {
            foreach (var path in source.Paths.ToArray())
            {
                if (source.Find(path, ".xml") is { } file)
                    TemplateReader.Check(file);

                if (source.Find(path, ".model") is { } model)
                    ModelReader.Check(model);

                if (source.Find(path, ".animator") is { } animator)
                    AnimatorController.Read(animator);

                if (source.Find(path, ".material") is { } material)
                    Material.Read(material);

                if (source.Find(path, ".svg") is { } drawing)
                    VectorPicture.Check(drawing);
            }
        }
        finally
        {
            // The event is static: without this, Collect would stay subscribed after an exception.
            TemplateReader.ErrorFound -= Collect;
        }

        return errors.ToArray();
    }

    static int Compare(TemplateError a, TemplateError b)
    {
        var byFile = string.CompareOrdinal(a.File, b.File);
        if (byFile != 0)
            return byFile;

        return a.Line != b.Line ? a.Line - b.Line : string.CompareOrdinal(a.Message, b.Message);
    }
}
