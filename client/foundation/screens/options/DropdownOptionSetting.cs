using System.Collections;

namespace Ironveil.Client;

/// <summary>Writes the entries of a drop-down in the current language.</summary>
public class DropdownOptionSetting : Component
{
    /// <summary>The one on the same object, unless the template names another.</summary>
    [Optional] public DropDown? targetDropdown;

    /// <summary>Number of the text of each entry.</summary>
    public List<int> languageNum = [];

    /// <summary>What stands before each entry; empty for nothing.</summary>
    public List<string> addText = [];

    /// <summary>The drop-down only shows something: it is disabled once it is written.</summary>
    public bool offCheck;

    /// <summary>Shows the chosen entry; the drop-down's own label, unless the template names another.</summary>
    [Optional] public Text? targetText;

    protected override void WhenStarted() => SetUp();

    protected override void WhenEnabled() => StartSetting();

    /// <summary>Finds what the template does not name and writes everything; also after a change of language.</summary>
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
        // The lobby stays when this is hidden again within the frame.
        if (offCheck && Owner.Shown)
            Lobby_MainUI.Instance.OrNull()?.StartRoutine(DisableNextFrame(targetDropdown));
    }

    /// <summary>The text of an entry; empty for one that has none.</summary>
    public string GetValueText(int n)
    {
        if (n < 0 || n >= languageNum.Count || addText.Count > 0 && n >= addText.Count)
            return "";

        var text = UIUtil.GetLanguageText(languageNum[n]);
        return addText.Count > 0 ? addText[n] + " " + text : text;
    }

    IEnumerator DisableNextFrame(DropDown shown)
    {
        yield return null;
        shown.Interactable = false;
        offCheck = false;
    }
}
