using System.Collections;

namespace Ironveil.Client;

/// <summary>A panel with log lines on the screen, for those who work on signing in. Switched off in its template.</summary>
public sealed class SocialLoginManager : MonoSingleTon<SocialLoginManager>
{
    /// <summary>Template of a line.</summary>
    public Text result_text = null!;
    public SceneObject content = null!;
    public ScrollBar scrollBar = null!;
    public SceneObject scrollview = null!;
    public Toggle Toggle = null!;

    public void WriteLog(string msg, Color color)
    {
        var line = SceneObject.Copy(result_text, content.Transform);
        line.Owner.SetActive(true);
        line.Transform.LocalScale = System.Numerics.Vector3.One;
        line.Color = color;
        line.Value = msg;
        ShowNewest();
    }

    public void LogViewOnOff()
    {
        scrollview.SetActive(Toggle.IsOn);
        if (Toggle.IsOn)
            ShowNewest();
    }

    void ShowNewest()
    {
        if (scrollBar.Owner.Shown)
            StartRoutine(ScrollUp());
    }

    /// <summary>The new line gets its place first.</summary>
    IEnumerator ScrollUp()
    {
        yield return Wait.Seconds(0.1);
        if (scrollBar.View is { } view)
            view.VerticalPosition = 0;
    }
}
