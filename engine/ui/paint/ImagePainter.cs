/*
 * Draws an Image in one of three ways, chosen by Paint: as a bar if the theme has its look, cut to
 * a part if it isn't completely filled, or whole. PaintPart only sets a clip or slice on the pen
 * and leaves the drawing to PaintWhole, so each one begun has to be ended afterwards. Camera views
 * that aren't still are reported to the ScreenPicture at each paint.
 */
using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Draws pictures, camera views and progress bars.</summary>
static class ImagePainter
{
    public static void Paint(Pen pen, ScreenPicture picture, Image image, SKRect area)
    {
        // An empty image is skipped, but one with a look goes on because its empty track must be
        // visible.
        if (image.FillAmount <= 0 && image.Look.Length == 0)
            return;

        // If the theme doesn't have the look, the image is drawn as a picture.
        if (image.Look.Length > 0 && Theme.FindLook("Image", image.Look) is { } look)
            PaintBar(pen, image, look, area);
        else if (image.FillAmount < 1)
            PaintPart(pen, picture, image, area);
        else
            PaintWhole(pen, picture, image, area);
    }

    static void PaintWhole(Pen pen, ScreenPicture picture, Image image, SKRect area)
    {
        if (image.View is { } view)
        {
            pen.Camera(view, TargetArea(image, new Vector2(view.Width, view.Height), area), image.Color);
            if (!view.IsStill)
                picture.KeepMoving(image.Rect);

            return;
        }

        // A camera view wins over a sprite. With neither, only a colour set on the image is drawn,
        // as a plain rectangle.
        if (image.Sprite is not { } sprite)
        {
            if (image.HasOwnColor)
                pen.Fill(area, image.Color);

            return;
        }

        var target = TargetArea(image, sprite.Size, area);
        // Only a covering picture reaches beyond its area. The half unit of tolerance avoids a
        // clip for mere rounding.
        var isClipped = target.Width > area.Width + 0.5f || target.Height > area.Height + 0.5f;
        var clip = isClipped ? pen.BeginClip(area) : default;
        pen.Picture(sprite, target, tint: null, image.Color);
        if (isClipped)
            pen.EndClip(clip);
    }

    /// <summary>The area that a picture of that size covers in a rectangle.</summary>
    static SKRect TargetArea(Image image, Vector2 size, SKRect area)
    {
        // A background that is extended to the edges of the window keeps its proportions.
        var fit = image is { FillsWindow: true, Fit: PictureFit.Stretch } ? PictureFit.Cover : image.Fit;
        // An empty size would divide by zero below.
        if (fit == PictureFit.Stretch || size.X <= 0 || size.Y <= 0)
            return area;

        var across = area.Width / size.X;
        var down = area.Height / size.Y;
        // A picture of 200 × 100 in an area of 400 × 300 could grow 2 or 3 times: Inside gives 400
        // × 200, and covering gives 600 × 300.
        size *= fit == PictureFit.Inside ? Math.Min(across, down) : Math.Max(across, down);
        return SKRect.Create(area.MidX - size.X / 2, area.MidY - size.Y / 2, size.X, size.Y);
    }

    static void PaintPart(Pen pen, ScreenPicture picture, Image image, SKRect area)
    {
        if (image.FillFrom == FillFrom.Clock)
        {
            pen.BeginSlice(area, image.FillAmount);
            PaintWhole(pen, picture, image, area);
            pen.EndSlice();
            return;
        }

        var part = Part(area, image.FillFrom, image.FillAmount);
        // Clipping the full area cuts the picture off instead of squeezing it into the part.
        var clip = pen.BeginClip(part);
        PaintWhole(pen, picture, image, area);
        pen.EndClip(clip);
    }

    /// <summary>
    /// The fill grows from the named edge: a quarter of a width of 200 from the right is the last
    /// 50. Values not listed fill from the left.
    /// </summary>
    static SKRect Part(SKRect area, FillFrom from, float amount) => from switch
    {
        FillFrom.Right => new SKRect(area.Right - area.Width * amount, area.Top, area.Right, area.Bottom),
        FillFrom.Bottom => new SKRect(area.Left, area.Bottom - area.Height * amount, area.Right, area.Bottom),
        FillFrom.Top => new SKRect(area.Left, area.Top, area.Right, area.Top + area.Height * amount),
        _ => new SKRect(area.Left, area.Top, area.Left + area.Width * amount, area.Bottom),
    };

    /// <summary>Draws a bar on its track, in one piece or in equal cells.</summary>
    static void PaintBar(Pen pen, Image image, Look look, SKRect area)
    {
        // Bars always use the normal state, with its line colour for the track.
        var colors = look.States[0];
        var color = image.HasOwnColor ? image.Color : colors.Fill;
        if (look.Cells == 0)
        {
            pen.Fill(area, colors.Line, look.Radius);
            if (image.FillAmount > 0)
                pen.Fill(Part(area, image.FillFrom, image.FillAmount), color, look.Radius);

            return;
        }

        // Gaps lie only between cells: 5 cells with gaps of 5 in a width of 220 are 40 wide each.
        var width = (area.Width - look.Gap * (look.Cells - 1)) / look.Cells;
        for (var i = 0; i < look.Cells; i++)
        {
            var cell = SKRect.Create(area.Left + i * (width + look.Gap), area.Top, width, area.Height);
            // The filled share of this cell. Half of 5 cells is 2.5, which gives 1, 1, 0.5, 0 and
            // 0; the third cell draws both its track and a half fill.
            var full = Math.Clamp(image.FillAmount * look.Cells - i, 0, 1);
            if (full < 1)
                pen.Fill(cell, colors.Line, look.Radius);

            if (full > 0)
                pen.Fill(SKRect.Create(cell.Left, cell.Top, width * full, cell.Height), color, look.Radius);
        }
    }
}
