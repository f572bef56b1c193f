using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws figures, weapons and other moving objects.</summary>
sealed class ModelPainter
{
    /// <summary>The distance in metres at which the cloth starts to take the team colour.</summary>
    const float TeamColorStart = 6;

    /// <summary>The distance in metres at which the cloth has taken the team colour fully.</summary>
    const float TeamColorEnd = 25;

    /// <summary>The dark outline fades out between these distances.</summary>
    const float OutlineFadeStart = 6, OutlineFadeEnd = 24;

    /// <summary>The values of raylib for the faces that are not drawn.</summary>
    const int FrontFaces = 0, BackFaces = 1;

    readonly ShaderProgram program = new("Model", "Model");
    readonly ShaderProgram preview = new("Show", "Model");
    readonly ShaderProgram hidden = new("Shadow", "Hidden");
    readonly Dictionary<Sprite, uint> patterns = [];
    readonly List<DrawnModel> special = [];

    public static void SetBones(ShaderProgram program, DrawnModel model) =>
        SetRows(program, "bones", model.Bones.AsSpan(0, model.BoneCount));

    /// <summary>Sends matrices as three rows each. The fourth one is always 0, 0, 0, 1.</summary>
    static void SetRows(ShaderProgram program, string name, Span<Matrix4x4> bones)
    {
        Span<Vector4> rows = stackalloc Vector4[bones.Length * 3];
        for (var i = 0; i < bones.Length; i++)
        {
            ref var bone = ref bones[i];
            rows[i * 3] = new Vector4(bone.M11, bone.M21, bone.M31, bone.M41);
            rows[i * 3 + 1] = new Vector4(bone.M12, bone.M22, bone.M32, bone.M42);
            rows[i * 3 + 2] = new Vector4(bone.M13, bone.M23, bone.M33, bone.M43);
        }

        program.Set(name, rows);
    }

    /// <summary>
    /// Draws the solid models and returns the number of triangles. The others are drawn by <see cref="DrawSpecial"/>.
    /// </summary>
    public int Draw(List<DrawnModel> models, in Eye eye, int mask, SceneLight light, bool isOverlay)
    {
        Begin(eye, light, isOverlay);
        var triangles = 0;
        foreach (var model in models)
        {
            if (!IsSpecial(model) && IsShown(model, eye, mask, isOverlay))
                triangles += Draw(model, eye, light, isOverlay);
        }

        return triangles;
    }

    /// <summary>Draws models that are transparent or show through walls, after everything solid.</summary>
    public void DrawSpecial(List<DrawnModel> models, in Eye eye, int mask, SceneLight light, bool isOverlay)
    {
        special.Clear();
        foreach (var model in models)
        {
            if (IsSpecial(model) && IsShown(model, eye, mask, isOverlay))
                special.Add(model);
        }

        if (special.Count == 0)
            return;

        Begin(eye, light, isOverlay);
        // Draw all shapes in front of everything, then the models themselves over them where they are really visible.
        // Otherwise, the shape of a weapon would cover the figure that holds it.
        foreach (var model in special)
        {
            if (model.ThroughWalls is { } look)
                DrawHidden(model, look, eye);
        }

        program.Use();
        foreach (var model in special)
        {
            if (model.ThroughWalls is not null)
                Draw(model, eye, light, isOverlay);
        }

        foreach (var model in special)
        {
            if (model.Opacity is >= 1 or <= 0)
                continue;

            // Draw the depth first, so that only the outermost surface is blended.
            program.Use();
            Rlgl.ColorMask(false, false, false, false);
            Draw(model, eye, light, isOverlay);
            Rlgl.ColorMask(true, true, true, true);
            // Changing the blending mode leaves no shader program active.
            Blending.Begin();
            program.Use();
            Draw(model, eye, light, isOverlay, model.Opacity);
            Blending.End();
        }
    }

    /// <summary>Draws the shape of a model in front of everything.</summary>
    void DrawHidden(DrawnModel model, HiddenLook look, in Eye eye)
    {
        Blending.Begin();
        Rlgl.DisableDepthMask();
        hidden.Use();
        hidden.Set("viewProjection", eye.InFront);
        hidden.Set("color", new Vector4(look.Color, 0.7f));
        hidden.Set("ground", look.Ground);
        hidden.SetTexture("pattern", 0, PatternOf(look.Pattern));
        SetBones(hidden, model);
        model.Far?.Draw();
        Rlgl.EnableDepthMask();
        Blending.End();
    }

    void Begin(in Eye eye, SceneLight light, bool isOverlay)
    {
        Rlgl.EnableBackfaceCulling();
        program.Use();
        AirValues.Set(program, eye, light.Day);
        // The shader subtracts the eye's position first. Otherwise, numbers would be rounded too much far from the
        // centre of a large map, and thin layers on weapons would flicker.
        program.Set("viewProjection",
            Matrix4x4.CreateTranslation(eye.Position) * (isOverlay ? eye.InFront : eye.ViewProjection));
    }

    /// <summary>Uses the sprite at its original size. Without one, the whole shape is filled.</summary>
    uint PatternOf(Sprite? sprite)
    {
        if (sprite is null)
            return Rlgl.GetTextureIdDefault();

        if (patterns.TryGetValue(sprite, out var cached))
            return cached;

        using var image = sprite.Render((int)sprite.Size.X, (int)sprite.Size.Y, mask: false);
        return patterns[sprite] = image is null
            ? Rlgl.GetTextureIdDefault()
            : TextureSampling.Load(image, repeats: true);
    }

    static bool IsSpecial(DrawnModel model) => model.Opacity < 1 || model.ThroughWalls is not null;

    static bool IsShown(DrawnModel model, in Eye eye, int mask, bool isOverlay) =>
        model.IsVisible && (mask >> model.Layer & 1) != 0 && (isOverlay || IsSeen(model, eye));

    /// <summary>Whether any of it can be in the picture.</summary>
    internal static bool IsSeen(DrawnModel model, in Eye eye)
    {
        // A vehicle may lie on its roof.
        var margin = new Vector3(model.Reach);
        return eye.Sees(model.Foot - margin, model.Foot + margin with { Y = MathF.Max(model.Height, model.Reach) });
    }

    int Draw(DrawnModel model, in Eye eye, SceneLight light, bool isOverlay, float opacity = 1)
    {
        // A weapon is lit like the figure that holds it.
        var lit = model.LightingSource ?? model;
        if (lit.IsPreview)
            return DrawPreview(model, eye, opacity);

        var distance = eye.ApparentDistance(model.Foot);
        if (isOverlay)
            LightOverlay(eye, light);
        else
            LightModel(lit, light);

        // How much of the team colour a figure takes, from 0 nearby to 1 far away, with a smooth start and end.
        var tint = lit.IsFigure ? Math.Clamp((distance - TeamColorStart) / (TeamColorEnd - TeamColorStart), 0, 1) : 0;
        tint *= tint * (3 - 2 * tint);
        var accent = model.SlotColors[ModelShape.AccentSlot];
        program.Set("accent", accent);
        var cloth = model.SlotColors[ModelShape.ClothSlot];
        if (!model.HasColors)
            cloth = new Vector3(Vector3.Dot(cloth, new Vector3(0.3f, 0.59f, 0.11f)));

        program.Set("cloth", Vector3.Lerp(cloth, accent * 0.85f, tint * 0.68f));
        // How much of the team colour other surfaces take, and how much light is added to them.
        program.Set("team", new Vector2(model.IsFigure ? 0.3f * tint : 0, 0.3f * tint));
        // The light that is added to the team colour itself.
        program.Set("lift", isOverlay ? 0.1f : 0.2f + 0.3f * tint);
        // On a figure that is only a few pixels wide, the pale rim would hide the team colour.
        program.Set("rim", isOverlay ? 0.3f : 0.4f * (1 - 0.8f * tint));
        program.Set("limbs", model.IsFigure ? 1 : 0);
        program.Set("ownGlow", model.Glow);
        program.Set("kept", new Vector2(model.HasGloss ? 1 : 0, model.HasColors ? 1 : 0));
        program.Set("alpha", AlphaOf(lit, distance, isOverlay, opacity));
        SetBones(program, model);
        return DrawMesh(model, isOverlay || distance < model.NearDistance ? model.Near : model.Far);
    }

    /// <summary>The alpha of a solid figure tells the last shader pass how faint its outline is.</summary>
    static float AlphaOf(DrawnModel model, float distance, bool isOverlay, float opacity)
    {
        if (opacity < 1)
            return opacity;

        var hasOutline = model.IsFigure && !isOverlay;
        return hasOutline ? Math.Clamp((distance - OutlineFadeStart) / (OutlineFadeEnd - OutlineFadeStart), 0, 1) : 1;
    }

    int DrawPreview(DrawnModel model, in Eye eye, float opacity)
    {
        const float exposure = 1.05f;
        // The lamps stand around the model as seen from the camera.
        var toCamera = Vector3.Normalize((eye.Position - model.Foot) with { Y = 0 });
        preview.Use();
        preview.Set("viewProjection", eye.ViewProjection);
        preview.Set("eye", eye.Position);
        preview.Set("back", toCamera);
        preview.Set("right", Vector3.Cross(toCamera, Vector3.UnitY));
        preview.Set("exposure", exposure);
        preview.Set("accent", model.SlotColors[ModelShape.AccentSlot]);
        preview.Set("cloth", model.SlotColors[ModelShape.ClothSlot]);
        preview.Set("ownGlow", model.Glow);
        preview.Set("alpha", opacity);
        SetBones(preview, model);
        if (model.Links.Length > 0)
            SetRows(preview, "links", model.Links);

        var triangles = DrawMesh(model, model.Near);
        program.Use();
        return triangles;
    }

    static int DrawMesh(DrawnModel model, DrawMesh? mesh)
    {
        if (model.IsMirrored)
            Rlgl.SetCullFace(FrontFaces);

        mesh?.Draw();
        if (model.IsMirrored)
            Rlgl.SetCullFace(BackFaces);

        return mesh?.TriangleCount ?? 0;
    }

    void LightModel(DrawnModel model, SceneLight light)
    {
        var heightStep = model.Height / 4;
        if (model.LitFrame != Clock.Frame)
        {
            model.LitFrame = Clock.Frame;
            (model.Above, model.Below) = light.OnFigure(model.Foot + new Vector3(0, model.Height / 2, 0));
            model.SunAt = light.SunAt(model.Foot, heightStep);
        }

        program.Set("above", model.Above);
        program.Set("below", model.Below);
        program.Set("sunAt", model.SunAt);
        // The height of the lowest of the four sun values, as SceneLight.SunAt measures them.
        program.Set("foot", model.Foot.Y + heightStep * 0.2f);
        program.Set("heightStep", heightStep);
    }

    /// <summary>Hands and weapon of the first-person view are lit evenly, with the light at the camera.</summary>
    void LightOverlay(in Eye eye, SceneLight light)
    {
        var (above, below) = light.OnFigure(eye.Position);
        var sun = light.SunAt(eye.Position - new Vector3(0, 0.5f, 0), 0.3f);
        program.Set("above", above);
        program.Set("below", below);
        program.Set("sunAt", new Vector4((sun.X + sun.Y + sun.Z + sun.W) / 4));
    }
}
