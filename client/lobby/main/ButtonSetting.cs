namespace Ironveil.Client;

/// <summary>The two sides of a switch in the making of a room, of which one is marked.</summary>
[TemplateData]
public class ButtonSetting
{
    /// <summary>Public, or on.</summary>
    public Button PublicBtn = null!;

    /// <summary>Private, or off.</summary>
    public Button PrivateBtn = null!;

    public void Show(bool isOn)
    {
        PublicBtn.IsSelected = isOn;
        PrivateBtn.IsSelected = !isOn;
    }
}
