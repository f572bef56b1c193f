using System.Numerics;

namespace Ironveil.Client;

// Fonts and sizes by language, for texts with their own font size. At the moment, no template sets these flags.
public partial class TextLanguage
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
    static readonly Dictionary<string, (int FontSize, int BestFitMax)> SizesByName = new()
    {
        ["TimeLeftText"] = (21, 21),
        ["Periode_Text_0"] = (16, 18),
        ["PeriodTxt_1"] = (20, 20),
        ["Type_PoupInfo_Txt_1"] = (16, 18),
    };

    /// <summary>Characters that are the same in every script.</summary>
    const string checkSpecialChar = " !\\()?{}[]=#</>:-.,'~\n0123456789\t*_";

    /// <summary>How much larger Thai letters are, in font sizes.</summary>
    const int ThaiExtra = 13;

    public bool useNormalFont;
    public bool useCaptionFont;
    public bool useNumberFont;
    public bool isCashItem;
    public bool isTHSarabun;
    public bool isPopup_info_Desc;
    public bool isChatText;
    public bool isEnterRoomExplanation;

    [NotStored] public int textSize;
    [NotStored] public int BestFitMax;

    /// <summary>The font name for <see cref="doMixedFont"/>.</summary>
    public string fontName = "";

    void ApplyRules(Text text)
    {
        if (isChatText)
            text.Rect.Height = 90;

        if (useNormalFont)
            SetFont("Arial.ttf");

        if (useCaptionFont)
            SetFont("Font/Caption");

        if (useNumberFont)
            SetFont("Font/Number");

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
            text.Rect.Size = new Vector2(380, 200);
            text.BestFitMax = 25;
        }

        if (isEnterRoomExplanation && TLanguageManager.Current != TLanguageManager.Language.Filipino)
        {
            SetFont(IsThai ? "Font/THSarabunNew_Bold" : "Font/Oswald-Bold");
            text.BestFit = true;
            SetSize(IsThai ? 30 : 25, IsThai ? 30 : 25);
        }
    }

    /// <summary>Uses a larger font if the text contains Thai.</summary>
    [Unused]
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
        var thaiSize = textSize + ThaiExtra;
        SetSize(thaiSize, thaiSize);
        m_text.Rect.Height = thaiSize + 40;
    }

    /// <summary>Chooses the font by the text, and keeps the size.</summary>
    [Unused]
    public void iOS_FontSetting()
    {
        if (m_text != null)
            SetFont(ContainsThai(m_text.Value) ? "Font/THSarabunNew_Bold" : "Font/Oswald-Bold");
    }

    /// <summary>Sets the font size. Does nothing for texts that have the size of their style.</summary>
    void SetSize(int size, int? bestFitMax = null)
    {
        if (textSize == 0)
            return;

        m_text!.FontSize = size;
        if (bestFitMax is { } limit)
            m_text.BestFitMax = limit;
    }

    void SetFont(string font)
    {
        if (textSize > 0 && StyleOfFont.TryGetValue(font, out var style))
            m_text!.Style = style;
    }

    static bool ContainsThai(string text) => text.Any(isTailLand);

    /// <summary>Whether a character is Thai. Everything outside ASCII counts as Thai.</summary>
    static bool isTailLand(char character) =>
        !char.IsAsciiLetter(character) && !checkSpecialChar.Contains(character)
            && character is < (char)33 or > (char)126;
}
