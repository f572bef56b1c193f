namespace Ironveil.Client;

/// <summary>Shows an emblem or title that the player has earned.</summary>
public sealed class Popup_Emblem_TItle_RewardUI : UIBase
{
    /// <summary>The title and text for an emblem. Those for a title follow.</summary>
    const int FirstText = 2033;

    public Text title_text = null!;
    public Text item_name_text = null!;
    public Text item_result_text = null!;
    public Image Emblem_ImageObj = null!;
    public Image Title_ImageObj = null!;
    public Image ground = null!;

    /// <returns>False if it has no name. The popup then stays unchanged.</returns>
    public bool Init(EmblemType type, int index)
    {
        // "EandT" gives the instructor of the tutorial other texts. Nothing reads the first preference.
        if (Tutorial.IsTutorial())
        {
            Preferences.Set(type + "Index", index);
            Preferences.Set("EandT", 1);
        }

        if (type.Cell(index, "NAME") is not { Length: > 0 } name)
            return false;

        Emblem_ImageObj.Owner.SetActive(type == EmblemType.Emblem);
        Title_ImageObj.Owner.SetActive(type == EmblemType.Title);
        var image = type == EmblemType.Emblem ? Emblem_ImageObj : Title_ImageObj;
        image.Sprite = type.Picture(index, this);
        ground.Color = type.Tint(index);
        title_text.Value = GetLanguageText(FirstText + 2 * (int)type);
        item_result_text.Value = GetLanguageText(FirstText + 2 * (int)type + 1);
        item_name_text.Value = name;
        return true;
    }

    public void CloseUI() => OnClose();
}
