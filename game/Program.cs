namespace Ironveil.Game;

static class Program
{
    static int Main()
    {
        var hasWindow = false;
        try
        {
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
