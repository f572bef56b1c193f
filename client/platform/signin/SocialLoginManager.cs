using System.Collections;

namespace Ironveil.Client;

/// <summary>Shows log lines on the screen while working on the sign-in. Disabled in its template.</summary>
public sealed class SocialLoginManager : MonoSingleTon<SocialLoginManager>
{
    /// <summary>The template of a line.</summary>
    public Text result_text = null!;
    public SceneObject content = null!;
    public ScrollBar scrollBar = null!;
    public SceneObject scrollview = null!;
    public Toggle Toggle = null!;

    [Unused]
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
        if (scrollBar.Owner.IsShown)
            StartRoutine(ScrollUp());
    }

    /// <summary>Scrolls down to the newest line, once it has its position.</summary>
    IEnumerator ScrollUp()
    {
        yield return Wait.Seconds(0.1);
        if (scrollBar.View is { } view)
            view.VerticalPosition = 0;
    }
}
