/*
 * Ties a tab to one conversation by the partner's name, which each click passes back to the chat
 * system. Init must run before a click, since both click handlers need cSystem. Ending a
 * conversation hides the tab and empties its name.
 */
namespace Ironveil.Client;

/// <summary>A partner in the list of conversations.</summary>
public sealed class WhisperObj : Component
{
    public Text idText = null!;

    /// <summary>Marked as selected while the conversation is shown.</summary>
    public Button selectImage = null!;

    /// <summary>Marks unread messages.</summary>
    public SceneObject alamImage = null!;
    public Icon endIcon = null!;

    /// <summary>Empty while the tab is unused.</summary>
    [NotStored] public string nick = "";
    [NotStored] public ChattingSystem? cSystem;

    public void Init(ChattingSystem chatSystem, string _nick)
    {
        cSystem = chatSystem;
        NameSetting(_nick);
    }

    public void NameSetting(string _nick)
    {
        nick = _nick;
        idText.Value = PlayerText.OneLine(_nick);
    }

    public void Select(bool isSelected)
    {
        selectImage.IsSelected = isSelected;
        endIcon.Color = Theme.Color(isSelected ? "onBone" : "text2");
        if (isSelected)
            alamImage.SetActive(false);
    }

    public void OnClick_WhisperUserSelect() => cSystem!.SelectWhisperUser(nick);

    public void OnClick_WhisperEnd()
    {
        Owner.SetActive(false);
        Transform.SetAsLastSibling();
        Select(false);
        // The chat system finds the conversation by name, so this must come before the name is
        // emptied below.
        cSystem!.WhisperScrollOff(nick);
        NameSetting("");
    }
}
