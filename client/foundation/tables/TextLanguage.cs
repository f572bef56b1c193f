namespace Ironveil.Client;

/// <summary>
/// Fills a text from the language table and updates it when the language changes. Font and size come from the text's
/// style. The sizes in this class only apply to texts with a size of their own.
/// </summary>
public partial class TextLanguage : Component
{
    static readonly (string English, string Thai)[] ChatKinds =
    [
        ("[All]", "[ทั้งหมด]"),
        ("[Clan]", "[CLAN]"),
        ("[Whisper]", "[กระซิบ]"),
        ("[Matching Room]", "[ห้องรอ]"),
        ("[Room]", "[ห้อง]"),
    ];

    /// <summary>The number of the text. With 0 or less, the text of the template stays.</summary>
    public int value;
    public bool isCapital;

    /// <summary>Whether this is a chat line. The kind of chat is in front of its first tab.</summary>
    public bool isChatingID;

    [NotStored] public Text? m_text;

    static bool IsThai => TLanguageManager.Current == TLanguageManager.Language.Thai;

    protected override void WhenCreated() => FindText(wasHidden: false);

    protected override void WhenStarted() => SetText();

    /// <summary>The text may remain without this component, so it gets its original size back.</summary>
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
            // Thai letters are smaller at the same font size.
            const int extraForThai = 2;
            SetSize(textSize + (IsThai ? extraForThai : 0));
        }

        if (isChatingID)
            TranslateChatKind();

        ApplyRules(m_text);
    }

    /// <param name="wasHidden">Whether the object has never been active.</param>
    void FindText(bool wasHidden)
    {
        m_text = Get<Text>();
        if (m_text == null)
            return;

        textSize = (int)m_text.FontSize;
        BestFitMax = (int)m_text.BestFitMax;
        // No template contains this name or one of those in SizesByName at the moment.
        var name = wasHidden && Name == "Text_Type_0" ? "Periode_Text_0" : Name;
        if (textSize > 0 && SizesByName.TryGetValue(name, out var sizes))
            (textSize, BestFitMax) = sizes;
    }

    void TranslateChatKind()
    {
        var parts = m_text!.Value.Split('\t');
        foreach (var (english, thai) in ChatKinds)
            parts[0] = IsThai ? parts[0].Replace(english, thai) : parts[0].Replace(thai, english);

        m_text.Value = string.Join('\t', parts);
    }
}
