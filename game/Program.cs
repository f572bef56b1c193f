namespace Ironveil.Game;

static class Program
{
    static int Main() => Launcher.Run(1280, 720, host => host.FitToPlayer(Assets.Load<Sprite>("UI/icon")));
}
