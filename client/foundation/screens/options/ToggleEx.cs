namespace Ironveil.Client;

/// <summary>A toggle that shows some objects while it is on, and others while it is off.</summary>
public class ToggleEx : Toggle
{
    public List<SceneObject> go_On = [];
    public List<SceneObject> go_Off = [];
    public bool isDefaultOn;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Changed.Listeners += SetActive_OnOffGroup;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        Init();
    }

    public void Init() => ToggleImmediate(isDefaultOn);

    /// <summary>Switches it without raising an event and without a transition.</summary>
    public void ToggleImmediate(bool bOnOff)
    {
        SetWithoutNotify(bOnOff);
        SetActive_OnOffGroup(bOnOff);
        if (CheckGraphic != null)
            CheckGraphic.Rect.Opacity = bOnOff ? 1 : 0;
    }

    public void SetActive_OnOffGroup(bool bOnOff)
    {
        foreach (var shown in go_On)
            shown.OrNull()?.SetActive(bOnOff);

        foreach (var hidden in go_Off)
            hidden.OrNull()?.SetActive(!bOnOff);
    }
}

/// <summary>A toggle group that can be reset to its initial state.</summary>
[Unused]
public class ToggleGroupEx : ToggleGroup
{
    public void InitAllToggles()
    {
        foreach (var toggle in Toggles)
            (toggle as ToggleEx)?.Init();
    }
}
