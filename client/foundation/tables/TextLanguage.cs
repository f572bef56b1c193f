using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// Fills a text from the language table and updates it when the language changes. A text with a style gets font and
/// size from that style; the rules for fonts and sizes below are for texts with their own size.
/// </summary>
public class TextLanguage : Component
{
    /// <summary>The text style for each of the game's font names.</summary>
    static readonly Dictionary<string, string> StyleOfFont = new()
    {
        ["Arial.ttf"] = "body",
        ["Font/Caption"] = "heading",
        ["Font/Number"] = "number",
        ["Font/Oswald-Bold"] = "heading",
        ["Font/THSarabunNew_Bold"] = "heading",
    };

    /// <summary>Font size and maximum best-fit size of texts whose objects have these names.</summary>
    static readonly Dictionary<string, (int, int)> SizesByName = new()
    {
        ["TimeLeftText"] = (21, 21),
        ["Periode_Text_0"] = (16, 18),
        ["PeriodTxt_1"] = (20, 20),
        ["Type_PoupInfo_Txt_1"] = (16, 18),
    };

    static readonly (string English, string Thai)[] ChatKinds =
    [
        ("[All]", "[ทั้งหมด]"),
        ("[Clan]", "[CLAN]"),
        ("[Whisper]", "[กระซิบ]"),
        ("[Matching Room]", "[ห้องรอ]"),
        ("[Room]", "[ห้อง]"),
    ];

    /// <summary>Characters that are the same in every script.</summary>
    const string checkSpecialChar = " !\\()?{}[]=#</>:-.,'~\n0123456789\t*_";

    /// <summary>The number of the text. With 0 or less, the text of the template stays.</summary>
    public int value;
    public bool isCapital;
    public bool useNormalFont;
    public bool useCaptionFont;
    public bool useNumberFont;
    public bool isCashItem;
    public bool isTHSarabun;

    /// <summary>Whether this is a chat line. The kind of chat is in front of its first tab.</summary>
    public bool isChatingID;
    public bool isPopup_info_Desc;
    public bool isChatText;
    public bool isEnterRoomExplanation;

    [NotStored] public Text? m_text;
    [NotStored] public int textSize;
    [NotStored] public int BestFitMax;

    /// <summary>The font name for <see cref="doMixedFont"/>.</summary>
    public string fontName = "";

    static bool IsThai => TLanguageManager.Current == TLanguageManager.Language.Thai;

    protected override void WhenCreated() => FindText(wasHidden: false);

    protected override void WhenStarted() => SetText();

    protected override void WhenDestroyed()
    {
        if (m_text != null)
            SetSize(textSize, BestFitMax);
    }

    /// <summary>Updates the text. Works on a hidden object too.</summary>
    public void SetText()
    {
        if (m_text == null)
            FindText(wasHidden: true);

        if (m_text == null)
            return;

        if (value > 0)
        {
            m_text.Value = TLanguageManager.GetText(value, isCapital);
            SetSize(textSize + (IsThai ? 2 : 0));
        }

        if (isChatText)
            m_text.Rect.Height = 90;

        if (useNormalFont)
            SetFont("Arial.ttf");

        if (useCaptionFont)
            SetFont("Font/Caption");

        if (useNumberFont)
            SetFont("Font/Number");

        if (isChatingID)
            TranslateChatKind();

        if (isCashItem && IsThai)
            SetSize(50);
        else if (isCashItem && TLanguageManager.Current == TLanguageManager.Language.English)
            SetSize(30, 30);

        if (isTHSarabun)
        {
            SetFont("Font/THSarabunNew_Bold");
            SetSize(50);
        }

        if (isPopup_info_Desc)
        {
            m_text.Rect.Size = new Vector2(380, 200);
            m_text.BestFitMax = 25;
        }

        if (isEnterRoomExplanation && TLanguageManager.Current != TLanguageManager.Language.Filipino)
        {
            SetFont(IsThai ? "Font/THSarabunNew_Bold" : "Font/Oswald-Bold");
            m_text.BestFit = true;
            SetSize(IsThai ? 30 : 25, IsThai ? 30 : 25);
        }
    }

    /// <summary>Uses a larger font if the text contains Thai.</summary>
    public void doMixedFont()
    {
        if (m_text == null)
            return;

        SetSize(textSize, BestFitMax);
        if (TLanguageManager.Current == TLanguageManager.Language.Filipino)
            return;

        if (!ContainsThai(m_text.Value))
        {
            SetFont("Font/" + (fontName.Length > 0 ? fontName : "Oswald-Bold"));
            return;
        }

        SetFont("Font/THSarabunNew_Bold");
        SetSize(textSize + 13, textSize + 13);
        m_text.Rect.Height = textSize + 13 + 40;
    }

    public void iOS_FontSetting()
    {
        if (m_text != null)
            SetFont(ContainsThai(m_text.Value) ? "Font/THSarabunNew_Bold" : "Font/Oswald-Bold");
    }

    void FindText(bool wasHidden)
    {
        m_text = Get<Text>();
        if (m_text == null)
            return;

        textSize = (int)m_text.FontSize;
        BestFitMax = (int)m_text.BestFitMax;
        var name = wasHidden && Name == "Text_Type_0" ? "Periode_Text_0" : Name;
        if (textSize > 0 && SizesByName.TryGetValue(name, out var sizes))
            (textSize, BestFitMax) = sizes;
    }

    /// <summary>A text without its own size keeps that of its style.</summary>
    void SetSize(int size, int? largest = null)
    {
        if (textSize == 0)
            return;

        m_text!.FontSize = size;
        if (largest is { } limit)
            m_text.BestFitMax = limit;
    }

    void SetFont(string font)
    {
        if (textSize > 0 && StyleOfFont.TryGetValue(font, out var style))
            m_text!.Style = style;
    }

    void TranslateChatKind()
    {
        var parts = m_text!.Value.Split('\t');
        foreach (var (english, thai) in ChatKinds)
            parts[0] = IsThai ? parts[0].Replace(english, thai) : parts[0].Replace(thai, english);

        m_text.Value = string.Join('\t', parts);
    }

    static bool ContainsThai(string text) => text.Any(isTailLand);

    static bool isTailLand(char character) =>
        !char.IsAsciiLetter(character) && !checkSpecialChar.Contains(character)
            && character is < (char)33 or > (char)126;
}
