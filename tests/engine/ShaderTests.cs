namespace Ironveil.Tests;

/// <summary>How shaders include other files.</summary>
public sealed class ShaderTests : EngineFixture
{
    readonly AssetSource shipped = Assets.BuiltIn;

    public override void Dispose()
    {
        Assets.BuiltIn = shipped;
        base.Dispose();
    }

    [Fact]
    public void Each_shader_finds_the_files_that_it_includes()
    {
        var shaders = shipped.Files.Where(file => file.Extension is ".vert" or ".frag").ToArray();

        Assert.NotEmpty(shaders);
        Assert.All(shaders, file => Assert.NotNull(ShaderFile.Read(Path.GetFileName(file.Path), file.Extension)));
    }

    [Fact]
    public void An_included_file_keeps_its_own_line_numbers()
    {
        Write("Wall.frag", "// A wall.\n#include \"Light\"\nvoid main() { }");
        Write("Light.glsl", "float light;");

        var lines = ShaderFile.Read("Wall", ".frag", "HARD")!.Split('\n', StringSplitOptions.RemoveEmptyEntries);

        // After "#line" come the number of the next line and the number of its file.
        Assert.Equal(
            ["#version 330", "#define HARD", "#line 1 0", "// A wall.", "#line 1 1", "float light;",
                "#line 3 0", "void main() { }"],
            lines);
    }

    [Fact]
    public void A_missing_file_is_reported()
    {
        Write("Wall.frag", "#include \"Light\"");

        Assert.Null(ShaderFile.Read("Wall", ".frag"));
        ExpectError("GLSL/Light.glsl is missing");
    }

    /// <summary>Writes a shader file that the game reads instead of the one in its content.</summary>
    void Write(string name, string text)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Data, "GLSL")).FullName;
        File.WriteAllText(Path.Combine(folder, name), text);
        Assets.BuiltIn = new AssetSource(Data);
    }
}
