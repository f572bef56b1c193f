namespace Ironveil.Client;

/// <summary>What the busy popup waits for.</summary>
public enum LoadingType
{
    Network = 0,

    /// <summary>An answer that must come in time.</summary>
    Loading = 1,
    Login = 2,
}

/// <summary>The busy popup: covers the screens while an answer is awaited.</summary>
public sealed class Popup_LoadingUI : UIBase
{
    public Image LoadingImage = null!;
    public Text info = null!;

    public void SetText(int idx)
    {
    }

    public void SetText(string text)
    {
    }
}
