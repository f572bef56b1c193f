namespace Ironveil.Engine;

/// <summary>An error in a data file.</summary>
public readonly record struct TemplateFault(string File, int Line, string What)
{
    public override string ToString() => $"{File}({Line}): {What}";
}

/// <summary>
/// Reads all templates, drawings, models, materials and animations of a folder and lists their errors.
/// </summary>
public static class TemplateCheck
{
    /// <summary>The errors in a fixed order, with file names relative to the folder.</summary>
    public static IReadOnlyList<TemplateFault> Run(AssetSource source)
    {
        var faults = new SortedSet<TemplateFault>(Comparer<TemplateFault>.Create(Compare));
        void Collect(string file, int line, string what) =>
            faults.Add(new TemplateFault(Path.GetRelativePath(source.Folder, file).Replace('\\', '/'), line, what));

        source.Forget();
        TemplateReader.Fault += Collect;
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
            TemplateReader.Fault -= Collect;
        }

        return faults.ToArray();
    }

    static int Compare(TemplateFault a, TemplateFault b)
    {
        var byFile = string.CompareOrdinal(a.File, b.File);
        return byFile != 0 ? byFile : a.Line != b.Line ? a.Line - b.Line : string.CompareOrdinal(a.What, b.What);
    }
}
