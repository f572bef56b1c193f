using System.Globalization;

namespace Ironveil.Tools;

/// <summary>
/// Draws a screen template into a PNG file, without a window: snapshot UI/Components out.png [width height]. A look at
/// a change takes a second.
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

        // Templates name classes of the client.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(Client.UIBase).TypeHandle);
        var host = new HeadlessHost();
        Client.ClientSetup.Prepare();
        if (Assets.Load<SceneObject>(args[0]) is not { } template)
        {
            Console.Error.WriteLine($"there is no template {args[0]}");
            return 1;
        }

        var made = SceneObject.Copy(template, Canvas.Create("Canvas").Transform);
        // A piece that is no screen stands in the middle.
        made.Transform.LocalPosition = System.Numerics.Vector3.Zero;
        // Layouts, motion and what starts with the first frame come to rest.
        host.Run(1);
        var size = args.Length > 3 ? args[2..4].Select(n => int.Parse(n, CultureInfo.InvariantCulture)).ToArray() : [1920, 1080];
        File.WriteAllBytes(args[1], ScreenPainter.TakePicture(size[0], size[1]));
        return 0;
    }
}
