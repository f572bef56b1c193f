namespace Ironveil.Tools;

/// <summary>The real game in a window, played by the lines that come in on standard input.</summary>
static class Player
{
    /// <summary>Begins the answer to each line; what follows says what went wrong, and nothing means that it worked.</summary>
    public const string Answer = "@@";

    public static int Run(string[] args) => Game.Launcher.Run(1280, 720);
}
