using System.Text;

namespace Ironveil.Engine;

/// <summary>
/// Reads the shaders from the folder GLSL. A line <c>#include "Air"</c> inserts the file Air.glsl, so that each formula
/// is written once.
/// </summary>
static class ShaderFile
{
    const string Folder = "GLSL/";
    const string Include = "#include \"";

    /// <param name="extension">".vert" or ".frag"; ".glsl" is for files that others include.</param>
    /// <returns>The whole text; null when a file is missing, which is logged as an error.</returns>
    public static string? Read(string name, string extension, params ReadOnlySpan<string> defines)
    {
        var text = new StringBuilder("#version 330\n");
        foreach (var define in defines)
            text.Append("#define ").Append(define).Append('\n');

        var fileCount = 0;
        return Append(text, name, extension, ref fileCount) ? text.ToString() : null;
    }

    static bool Append(StringBuilder text, string name, string extension, ref int fileCount)
    {
        if (Assets.BuiltIn.Find(Folder + name, extension) is not { } file)
        {
            Log.Error($"the shader {Folder}{name}{extension} is missing");
            return false;
        }

        // The driver reports errors as "file:line". The shader itself is file 0, followed by its includes in order.
        var fileNumber = fileCount++;
        var lineNumber = 0;
        text.Append($"#line 1 {fileNumber}\n");
        foreach (var line in file.ReadText().ReplaceLineEndings("\n").Split('\n'))
        {
            lineNumber++;
            if (!line.StartsWith(Include, StringComparison.Ordinal))
            {
                text.Append(line).Append('\n');
                continue;
            }

            if (!Append(text, line[Include.Length..].TrimEnd(' ', '"'), ".glsl", ref fileCount))
                return false;

            text.Append($"#line {lineNumber + 1} {fileNumber}\n");
        }

        return true;
    }
}
