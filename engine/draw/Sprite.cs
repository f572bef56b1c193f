using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// A picture for screens: an SVG, PNG or JPEG file, or one of several pictures in an SVG file. It is drawn at the
/// resolution of the window. The file is only read when the picture is first needed.
/// </summary>
public sealed class Sprite
{
    /// <summary>The pictures of each SVG file, by their ids. The empty id stands for the whole file.</summary>
    static readonly Dictionary<AssetFile, Dictionary<string, Lazy<VectorPicture>>> Drawings = [];

    readonly AssetFile file;

    /// <summary>The content of an SVG file; null for PNG and JPEG.</summary>
    readonly Lazy<VectorPicture>? drawing;
    readonly Lazy<Vector2> size;

    Sprite(AssetFile file, string name, Lazy<VectorPicture>? drawing)
    {
        this.file = file;
        this.drawing = drawing;
        Name = name;
        size = new Lazy<Vector2>(() => drawing?.Value.Size ?? ReadSize(file));
    }

    public string Name { get; }

    /// <summary>In design pixels.</summary>
    public Vector2 Size => size.Value;

    internal static Sprite? Read(AssetFile file) =>
        new(file, file.Path,
            file.Extension == ".svg" ? new Lazy<VectorPicture>(() => DrawingsOf(file)[""].Value) : null);

    /// <summary>
    /// Reads a picture with an id from an SVG file. A size in front of the id, as in "80x80_emblem_7", is ignored,
    /// since a drawing fits every size.
    /// </summary>
    internal static Sprite? ReadPart(AssetFile file, string id)
    {
        var end = id.IndexOf('_');
        var startsWithSize = end > 0 && id.AsSpan(0, end).IndexOfAnyExcept("0123456789x") < 0;
        var pictureId = startsWithSize ? id[(end + 1)..] : id;
        return file.Extension == ".svg" && DrawingsOf(file).TryGetValue(pictureId, out var drawing)
            ? new Sprite(file, file.Path + "/" + id, drawing)
            : null;
    }

    static Dictionary<string, Lazy<VectorPicture>> DrawingsOf(AssetFile file)
    {
        lock (Drawings)
        {
            if (!Drawings.TryGetValue(file, out var pictures))
                Drawings[file] = pictures = VectorPicture.Read(file);

            return pictures;
        }
    }

    static Vector2 ReadSize(AssetFile file)
    {
        using var codec = SKCodec.Create(file.FullName);
        return codec is null ? Vector2.One : new Vector2(codec.Info.Width, codec.Info.Height);
    }

    /// <summary>Renders the whole picture at a size in pixels. The caller owns the result.</summary>
    /// <param name="mask">Whether only its shape is needed, to be drawn in one colour.</param>
    internal SKImage? Render(int width, int height, bool mask)
    {
        if (drawing is null)
            return RenderPhoto(width, height);

        var info = mask
            ? new SKImageInfo(width, height, SKColorType.Alpha8)
            : new SKImageInfo(width, height, SKColorType.Rgba8888);
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear();
        drawing.Value.Draw(surface.Canvas, SKRect.Create(0, 0, width, height), mask);
        return surface.Snapshot();
    }

    SKImage? RenderPhoto(int width, int height)
    {
        using var codec = SKCodec.Create(file.FullName);
        var photo = codec is null ? null : ReadPhoto(codec, width, height);
        // Halving first is as smooth as using mipmaps, and much faster.
        while (photo is not null && photo.Width >= 2 * width && photo.Height >= 2 * height)
            photo = Resize(photo, photo.Width / 2, photo.Height / 2);

        if (photo is not null && (photo.Width != width || photo.Height != height))
            photo = Resize(photo, width, height);

        if (photo is null)
            return null;

        // The image shares the pixels of a bitmap that can't change any more, instead of copying them.
        using (photo)
        {
            photo.SetImmutable();
            return SKImage.FromBitmap(photo);
        }
    }

    /// <summary>Reads at least as many pixels as needed. A JPEG file can be read at a smaller size, which is faster.</summary>
    static SKBitmap? ReadPhoto(SKCodec codec, int width, int height)
    {
        var whole = codec.Info;
        var scale = MathF.Max((float)width / whole.Width, (float)height / whole.Height);
        // The sizes of JPEG are eighths.
        var size = scale < 1 ? codec.GetScaledDimensions(MathF.Ceiling(scale * 8) / 8) : whole.Size;
        var alpha = whole.IsOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul;
        return SKBitmap.Decode(codec, new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, alpha));
    }

    static SKBitmap? Resize(SKBitmap photo, int width, int height)
    {
        using (photo)
            return photo.Resize(new SKImageInfo(width, height), new SKSamplingOptions(SKFilterMode.Linear));
    }
}
