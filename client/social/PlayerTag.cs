using System.Numerics;

namespace Ironveil.Client;

/// <summary>Who a row of a list is about: rank, flag or emblem, name and title.</summary>
public sealed class PlayerTag : Component
{
    public Image rank = null!;
    public Image flag = null!;
    public Image emblem = null!;
    public Text nickname = null!;
    public Image title = null!;

    /// <summary>As the server has it; what is shown may be cut.</summary>
    public string Nick { get; private set; } = "";

    /// <param name="pictures">The screen that the list is on.</param>
    public void ShowWithFlag(UIBase pictures, string nick, int rankNumber, int country)
    {
        Show(pictures, nick, rankNumber, hasFlag: true);
        flag.Sprite = pictures.GetFlag(country);
        ShowTitle(title, null);
    }

    /// <summary>An emblem or title of 0 is none.</summary>
    public void ShowWithEmblem(UIBase pictures, string nick, int rankNumber, int emblemId, int titleId)
    {
        Show(pictures, nick, rankNumber, hasFlag: false);
        // Its place stays, so that all names stand below each other.
        emblem.Sprite = emblemId == 0 ? null : pictures.GetImage(emblemId, "EmblemImage", 0);
        ShowTitle(title, titleId == 0 ? null : pictures.GetImage(titleId, "TitleImage", 0));
    }

    void Show(UIBase pictures, string nick, int rankNumber, bool hasFlag)
    {
        Nick = nick;
        nickname.Value = PlayerText.OneLine(nick);
        rank.Sprite = pictures.GetImage(rankNumber, "RankImage", 120);
        flag.Owner.SetActive(hasFlag);
        emblem.Owner.SetActive(!hasFlag);
    }

    public void ShowOnline(bool isOnline) => nickname.Color = Theme.Color(isOnline ? "text1" : "text2");

    /// <summary>Titles are as wide as their words.</summary>
    public static void ShowTitle(Image place, Sprite? plate)
    {
        place.Sprite = plate;
        place.Owner.SetActive(plate is not null);
        if (plate is { Size: { Y: > 0 } size })
            place.Rect.Size = new Vector2(size.X / size.Y * place.Rect.Height, place.Rect.Height);
    }
}
