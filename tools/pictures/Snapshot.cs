using System.Globalization;

namespace Ironveil.Tools;

/// <summary>
/// Renders a screen template to a PNG file without a window: snapshot UI/Components out.png [width height]. This
/// shows the result of a change within a second.
/// </summary>
static class Snapshot
{
    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("snapshot TEMPLATE FILE.png [WIDTH HEIGHT]");
            return 2;
        }

        var host = new HeadlessHost();
        Client.ClientSetup.Prepare();
        if (Assets.Load<SceneObject>(args[0]) is not { } template)
        {
            Console.Error.WriteLine($"unknown template {args[0]}");
            return 1;
        }

        var screen = SceneObject.Copy(template, Canvas.Create("Canvas").Transform);
        // Centre a template that isn't a whole screen.
        screen.Transform.LocalPosition = System.Numerics.Vector3.Zero;
        // Wait for layouts, transitions and everything that starts with the first frame.
        host.Run(1);
        var size = args.Length > 3
            ? args[2..4].Select(n => int.Parse(n, CultureInfo.InvariantCulture)).ToArray()
            : [1920, 1080];
        File.WriteAllBytes(args[1], ScreenPainter.TakePicture(size[0], size[1]));
        return 0;
    }
}
