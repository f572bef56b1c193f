/*
 * Writes a generated screen to a temporary folder, then times opening it with an empty cache and
 * with a filled one.
 */
using System.Text;

namespace Ironveil.Tools;

static class TemplatesBench
{
    /// <summary>
    /// A screen of 300 controls: loading it from its file and showing it for the first time, and copying it again.
    /// </summary>
    public static void Run()
    {
        _ = new HeadlessHost();
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        File.WriteAllText(Path.Combine(folder, "Screen.xml"), LargeScreen());
        var source = new AssetSource(folder);
        var canvas = Canvas.Create("Canvas");
        void Open()
        {
            var screen = SceneObject.Copy(source.Load<SceneObject>("Screen")!, canvas.Transform);
            SceneObject.Destroy(screen);
            // Destroy only marks the screen. Removing it here keeps old screens from piling up on
            // the canvas, and makes the removal part of the measured time.
            World.DestroyMarked();
        }

        Print("template, first time", Median(51, () =>
        {
            source.ClearCache();
            Open();
        }), "ms", 30);
        // The cache still holds the screen from the last run above, so this measures copying
        // without reading the file.
        Print("template, copy", Median(51, Open), "ms", limit: 5);
        Scenes.StartEmpty("");
        Directory.Delete(folder, true);
    }

    static string LargeScreen()
    {
        var text = new StringBuilder("<Screen>");
        for (var i = 0; i < 75; i++)
        {
            // Each panel with its three children makes 4 controls, so 75 give 300. Ten fit in a
            // row: number 23 is at 570 260.
            text.Append($"""
                <Panel at="{i % 10 * 190} {i / 10 * 130}" size="180 120">
                  <Text text="Row {i}" style="label" at="8 8"/>
                  <Button text="Open" icon="back" size="80 40" at="8 60"/>
                  <Toggle at="96 60"/>
                </Panel>
                """);
        }

        return text.Append("</Screen>").ToString();
    }
}
