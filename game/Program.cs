/*
 * Picks the first language, then runs the game, and turns an exception from before the window is
 * ready into a message and exit code 1.
 */
namespace Ironveil.Game;

static class Program
{
    static int Main()
    {
        // Prepare sets this last, so a failure while fitting the window is still reported; later
        // exceptions pass the filter unhandled.
        var hasWindow = false;
        try
        {
            FirstLanguage.Choose();
            return Launcher.Run(1280, 720, Prepare, StartFault.ShowNoWindow);
        }
        catch (Exception e) when (!hasWindow)
        {
            Log.Error(e, "start");
            StartFault.Show(e);
            return 1;
        }

        void Prepare(WindowHost host)
        {
            host.FitToPlayer(Assets.Load<Sprite>("UI/icon"));
            hasWindow = true;
        }
    }
}
