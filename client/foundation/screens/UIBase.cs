using System.Globalization;
using System.Text;

namespace Ironveil.Client;

/// <summary>
/// Base class of every screen: one component at the root of a screen template. The screen manager creates it on first
/// use, and then shows and hides it until the scene changes.
/// </summary>
public abstract class UIBase : Component
{
    /// <summary>The screen's main background, if it has one.</summary>
    [Optional] public UiRect? MainBG;

    /// <summary>The scale of the screen. It is always 1, because every screen has 1920 × 1080 units.</summary>
    [NotStored] public float ratio = 1;

    /// <summary>False for a screen that was created hidden and not opened yet.</summary>
    bool hasBeenOpened;

    protected readonly StringBuilder builder = new();
    protected readonly StringBuilder builder2 = new();

    public UiRect Rect => (UiRect)Transform;

    /// <summary>Called once, right after the screen was created.</summary>
    public virtual void OnCreate()
    {
        SetSize();
        foreach (var text in Owner.GetAllBelow<Text>(includeHidden: true))
        {
            if (text.BestFit)
                text.BestFitMax = text.FontSize;
        }
    }

    /// <summary>Called each time the screen is shown.</summary>
    /// <param name="args">
    /// The arguments of <see cref="UIManager.OpenUI"/>. Each screen documents what it expects.
    /// </param>
    public virtual void OnOpen(object[] args)
    {
        Owner.SetActive(true);
        Transform.SetAsLastSibling();
        hasBeenOpened = true;
    }

    /// <summary>Hides the screen.</summary>
    public virtual void OnClose() => Owner.SetActive(false);

    /// <summary>
    /// Sends the server what the player has changed on this page. Called whenever the page disappears: it was closed,
    /// the scene changes, or the game quits.
    /// </summary>
    protected virtual void SaveChanges()
    {
    }

    protected override void WhenDisabled()
    {
        if (hasBeenOpened && GameNet.TCP is { } link && link.IsConnected())
            SaveChanges();
    }

    /// <summary>Called when the back key is pressed while this popup is on top.</summary>
    public virtual void OnBackKey() => OnClose();

    /// <summary>
    /// Called when an answer didn't arrive in time. The player must then be able to repeat the request.
    /// </summary>
    public virtual void OnUnanswered()
    {
    }

    /// <summary>
    /// Called when the language has changed, also on hidden screens. Update all texts that were set by code.
    /// </summary>
    public virtual void OnLanguageChanged()
    {
    }

    /// <summary>Tells the lobby server that the player has left the shop or one of its tabs.</summary>
    public virtual void ExitTap() =>
        GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList_Expansion.KX_LEAVEFORCESETTING_REQ);

    /// <summary>A lobby picture by kind and number.</summary>
    /// <param name="size">The size, if the kind has several; otherwise 0.</param>
    public virtual Sprite? GetImage(int imageNum, string imageName, int size)
    {
        const int smallRank = 66, lastEmblem = 10000;
        var number = imageNum.ToString(CultureInfo.InvariantCulture);
        var square = size.ToString(CultureInfo.InvariantCulture);
        square = StringBuilderCompose(builder2, square, "x", square);
        // Larger numbers have no picture of their own.
        if (imageNum > lastEmblem && imageName is "EmblemImage" or "TitleImage")
            number = "0";

        return imageName switch
        {
            "RankImage" =>
                LoadSprite("UI/Lobby/Image/RankImage/", square, size == smallRank ? "/s_rank_" : "/rank_", number),
            "EmblemImage" =>
                LoadSprite("UI/Lobby/Image/EmblemImage/", size != 0 ? square + "_" : "", "emblem_", number),
            "TitleImage" => LoadSprite("UI/Lobby/Image/TitleImage/", size != 0 ? "444x60_" : "", "title_", number),
            _ => LoadSprite("UI/Lobby/Image/", imageName, "/", imageName, number),
        };
    }

    /// <summary>A lobby picture by kind and file name.</summary>
    [Unused]
    public virtual Sprite? GetImage(string imageStr, string imageName) =>
        LoadSprite("UI/Lobby/Image/", imageName, "/", imageStr);

    public virtual Sprite? GetImage_Event(string imageType, string itemType, string imageName) =>
        LoadSprite("Images/Event_Item/", imageType, "/", itemType, "/", imageName);

    public virtual Sprite? GetShopImage(string type, string imageName, bool isShop) =>
        LoadSprite(isShop ? "Images/Shop/" : "Images/", type, "/", imageName);

    public virtual Sprite? GetInvenImage(string type, string imageName) =>
        LoadSprite("Images/Inven/", type, "/", imageName);

    /// <summary>The flag of a country. Flag 0 is for players without one, and for unknown countries.</summary>
    public Sprite? GetFlag(int index)
    {
        var number = (index > Countries.Last ? 0 : index).ToString(CultureInfo.InvariantCulture);
        return LoadSprite("Images/Flag/Flag_", number) ?? LoadSprite("Images/Flag/Flag_0");
    }

    Sprite? LoadSprite(params string[] path) =>
        ResourceManager.Instance.Load<Sprite>(StringBuilderCompose(builder, path));

    /// <summary>
    /// Centres the screen on its canvas. Its template is already designed for the size of the canvas.
    /// </summary>
    public void SetSize()
    {
        Transform.LocalPosition = default;
        Transform.LocalEuler = default;
        Transform.LocalScale = System.Numerics.Vector3.One;
        ratio = 1;
    }

    /// <summary>Stretches a backdrop over the whole screen.</summary>
    [Unused]
    public void SetUISize(UiRect tr) =>
        tr.Size = new System.Numerics.Vector2(DesignView.Width, DesignView.Height) / ratio;

    /// <summary>Asks the lobby server for the player's balance.</summary>
    public void CheckBalance() => GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList_Expansion.KX_CHECKBALANCE_REQ);

    /// <summary>Joins texts in a buffer, which is emptied first.</summary>
    public static string StringBuilderCompose(StringBuilder S, params string[] metarial)
    {
        S.Clear();
        foreach (var part in metarial)
            S.Append(part);

        return S.ToString();
    }

    public static string GetLanguageText(int index, bool isCapital = false) =>
        TLanguageManager.GetText(index, isCapital);

    /// <summary>Converts an argument of a message: a text, or the number of a text.</summary>
    protected static string ReadText(object given) =>
        given is int index ? GetLanguageText(index) : given.ToString() ?? "";

    /// <summary>Updates the translation of every text below an object, including hidden ones.</summary>
    public static void ResetTextLanguage(SceneObject G)
    {
        foreach (var text in G.GetAllBelow<TextLanguage>(includeHidden: true))
            text.SetText();
    }

    /// <summary>Returns the arguments as an array.</summary>
    [Unused]
    public static object[] returnObjectArray(params object[] material) => [.. material];

    /// <summary>Adds commas between groups of three digits, except for negative amounts.</summary>
    public static string GetMoneyToString(int money) => money < 0 ? Numbers.Whole(money) : Numbers.Grouped(money);

    /// <summary>The colour of a player's name; white without a code.</summary>
    public static Color NameColor(string? code) =>
        code.IsEmpty()
            ? Color.White
            : returnColor(CSVManager.instance.GetStringItem(CSVManager.CSVList.Colors, "Code", code, "ColorValue"));

    /// <summary>The numbers of a text such as "10/20/30"; null if there are fewer than three.</summary>
    public static float[]? colorCodeConversion(string Code)
    {
        var parts = Code.Split('/');
        if (parts.Length < 3)
            return null;

        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        }

        return numbers;
    }

    /// <summary>
    /// A colour from "red/green/blue", each from 0 to 255. An empty code gives white, an invalid one black.
    /// </summary>
    public static Color returnColor(string? Code)
    {
        if (string.IsNullOrEmpty(Code))
            return Color.White;

        return colorCodeConversion(Code) is { } rgb ? new Color(rgb[0] / 255, rgb[1] / 255, rgb[2] / 255) : Color.Black;
    }

    /// <summary>The value of one or two hexadecimal digits, or the smallest float if they are invalid.</summary>
    public static float Convert16to10(string hexadecimal)
    {
        if (hexadecimal.Length is not (1 or 2))
            return float.MinValue;

        return int.TryParse(hexadecimal, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)
            ? value
            : float.MinValue;
    }

    /// <summary>A colour from six hexadecimal digits, each pair divided by 256. Anything else gives black.</summary>
    public static Color GetColorToHexadecima(string hexadecimal)
    {
        if (hexadecimal.Length != 6
            || !int.TryParse(hexadecimal, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _))
            return Color.Black;

        return new Color(Convert16to10(hexadecimal[..2]) / 256, Convert16to10(hexadecimal[2..4]) / 256,
            Convert16to10(hexadecimal[4..]) / 256);
    }

    /// <summary>Whether A comes after B in ordinal order.</summary>
    [Unused]
    public static bool stringCompare(string A, string B) => string.CompareOrdinal(A, B) > 0;
}
