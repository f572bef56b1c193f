/*
 * Builds one program from the two texts that ShaderFile reads, and passes parameters to it by
 * name. The setters find their target through LocationOf, which asks the driver once for each name
 * and then answers from a dictionary. OpenGL writes parameters into the program in use, so Use
 * must come before the setters, and again after another program was used.
 */
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>A compiled shader program and its parameters.</summary>
sealed unsafe class ShaderProgram
{
    /// <summary>The values of raylib for the types of parameters.</summary>
    const int FloatType = 0, Vector2Type = 1, Vector3Type = 2, Vector4Type = 3, IntType = 4;

    readonly uint id;
    readonly Dictionary<string, int> locations = [];

    /// <param name="vertex">The name of a .vert file in the folder GLSL.</param>
    /// <param name="fragment">The name of a .frag file there.</param>
    /// <param name="defines">Switches and values for the fragment shader.</param>
    public ShaderProgram(string vertex, string fragment, params ReadOnlySpan<string> defines)
    {
        var vertexText = ShaderFile.Read(vertex, ".vert");
        var fragmentText = ShaderFile.Read(fragment, ".frag", defines);
        // Set before the early return, so that a missing file leaves raylib's default program in
        // place instead of id 0.
        id = Rlgl.GetShaderIdDefault();
        if (vertexText is null || fragmentText is null)
            return;

        id = Raylib.LoadShaderFromMemory(vertexText, fragmentText).Id;
        if (id == Rlgl.GetShaderIdDefault())
            Log.Error($"the shaders {vertex}.vert and {fragment}.frag do not compile on this graphics driver");
    }

    public void Use() => Rlgl.EnableShader(id);

    /// <summary>
    /// System.Numerics keeps the translation in the last row, raylib in the last column, hence the
    /// transposition.
    /// </summary>
    public void Set(string name, in Matrix4x4 value) =>
        Rlgl.SetUniformMatrix(LocationOf(name), Matrix4x4.Transpose(value));

    public void Set(string name, Vector4 value) => Rlgl.SetUniform(LocationOf(name), &value, Vector4Type, 1);

    public void Set(string name, Vector3 value) => Rlgl.SetUniform(LocationOf(name), &value, Vector3Type, 1);

    public void Set(string name, Vector2 value) => Rlgl.SetUniform(LocationOf(name), &value, Vector2Type, 1);

    public void Set(string name, float value) => Rlgl.SetUniform(LocationOf(name), &value, FloatType, 1);

    /// <summary>
    /// Fills an array parameter from its first element on. The count is in vectors, so a bone of
    /// three rows takes three.
    /// </summary>
    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values)
            Rlgl.SetUniform(LocationOf(name), first, Vector4Type, values.Length);
    }

    public void SetTexture(string name, int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        Rlgl.SetUniform(LocationOf(name), &slot, IntType, 1);
    }

    /// <summary>The same for a texture with several layers.</summary>
    public void SetLayers(string name, int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        DriverCalls.EnableLayers(texture);
        Rlgl.SetUniform(LocationOf(name), &slot, IntType, 1);
    }

    int LocationOf(string name)
    {
        if (locations.TryGetValue(name, out var location))
            return location;

        // The driver expects text that ends with a zero byte. A name it doesn't know gives -1,
        // which is remembered too; OpenGL ignores values set there.
        fixed (byte* text = Encoding.ASCII.GetBytes(name + "\0"))
            return locations[name] = Rlgl.GetLocationUniform(id, (sbyte*)text);
    }
}
