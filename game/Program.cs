using System.Globalization;

namespace Ironveil.Game;

static class Program
{
    static int Main()
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (!WindowHost.HasDisplay)
        {
            Console.Error.WriteLine("There is no display to open a window on.");
            return 1;
        }

        var host = new WindowHost("Ironveil", 1280, 720);
        host.Run();
        return 0;
    }
}
