using System.Collections;

namespace Ironveil.Client;

/// <summary>Fills a drop-down with entries in the current language.</summary>
public class DropdownOptionSetting : Component
{
    /// <summary>The drop-down on the same object, unless the template names another.</summary>
    [Optional] public DropDown? targetDropdown;

    /// <summary>The text number of each entry.</summary>
    public List<int> languageNum = [];

    /// <summary>The prefix of each entry; empty for none.</summary>
    public List<string> addText = [];

    /// <summary>
    /// Whether the drop-down is only for display. It is then enabled while it is filled, and disabled one frame later.
    /// No template sets this at the moment.
    /// </summary>
    public bool offCheck;

    /// <summary>
    /// Shows the selected entry. Uses the label of the drop-down, unless the template names another text.
    /// </summary>
    [Optional] public Text? targetText;

    protected override void WhenStarted() => SetUp();

    protected override void WhenEnabled() => StartSetting();

    /// <summary>
    /// Finds the objects that the template doesn't name, and updates all texts. Also called after a change of
    /// language.
    /// </summary>
    public void SetUp()
    {
        if (targetDropdown == null)
            targetDropdown = Get<DropDown>();

        if (targetText == null)
            targetText = targetDropdown.OrNull()?.Transform.Find("Label")?.Owner.Get<Text>();

        StartSetting();
    }

    public void StartSetting()
    {
        if (targetDropdown == null)
            return;

        if (offCheck)
            targetDropdown.Interactable = true;

        for (var i = 0; i < targetDropdown.Options.Count; i++)
            targetDropdown.Options[i].Text = GetValueText(i);

        if (targetText != null)
            targetText.Value = GetValueText(targetDropdown.Value);

        targetDropdown.RefreshShownValue();
        // Run it on the lobby, because this object may be hidden again within the same frame.
        if (offCheck && Owner.IsShown)
            Lobby_MainUI.Instance.OrNull()?.StartRoutine(DisableNextFrame(targetDropdown));
    }

    /// <summary>The text of an entry; empty if it has none.</summary>
    public string GetValueText(int n)
    {
        var lacksPrefix = addText.Count > 0 && n >= addText.Count;
        if (n < 0 || n >= languageNum.Count || lacksPrefix)
            return "";

        var text = UIUtil.GetLanguageText(languageNum[n]);
        return addText.Count > 0 ? addText[n] + " " + text : text;
    }

    IEnumerator DisableNextFrame(DropDown shown)
    {
        yield return null;
        shown.Interactable = false;
        // Filling it again, for example in another language, must not enable it again.
        offCheck = false;
    }
}
