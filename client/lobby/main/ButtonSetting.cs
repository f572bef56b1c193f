namespace Ironveil.Client;

/// <summary>A switch with two buttons in the popup for creating a room. One of them is selected.</summary>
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
