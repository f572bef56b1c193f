/*
 * Fills a table of actions and key names, and rebuilds it only when the language, the game mode or
 * the possibility of picking up weapons changes. AfterFrame makes that comparison, filters Entries
 * with HasEffect, turns the bindings held by InputManager into text and hands the lines to
 * Rows.Show. The bindings themselves aren't part of the comparison.
 */
namespace Ironveil.Client;

/// <summary>
/// Lists the keys and their actions, according to the current key bindings. During a match, only those that have an
/// effect in its mode.
/// </summary>
public class KeyList : Component
{
    /// <summary>
    /// Numbers of language texts. Full screen has no entry in the table below because its key isn't
    /// looked up through a KeyEvent.
    /// </summary>
    const int FullScreenText = 4500, LeftClickText = 4501, RightClickText = 4502;

    /// <summary>The text of each row, and its keys.</summary>
    static readonly (int Text, KeyEvent[] Keys)[] Entries =
    [
        (4441, [KeyEvent.Forward, KeyEvent.Left, KeyEvent.Back, KeyEvent.Right]),
        (4433, [KeyEvent.Jump]),
        (4434, [KeyEvent.Sit]),
        (4435, [KeyEvent.Walk]),
        (4446, [KeyEvent.Reverse]),
        (4430, [KeyEvent.Fire]),
        (4490, [KeyEvent.Scope]),
        (4432, [KeyEvent.Reload]),
        (4310, [KeyEvent.Weapon1, KeyEvent.Weapon6]),
        (4491, [KeyEvent.PickUp]),
        (4492, [KeyEvent.Interaction]),
        (4447, [KeyEvent.WeaponData]),
        (4444, [KeyEvent.Ranking]),
        (4493, [KeyEvent.Skill1]),
        (4386, [KeyEvent.Chatting]),
        (4494, [KeyEvent.GetItem]),
        (4495, [KeyEvent.Survivoer_Item1, KeyEvent.Survivoer_Item2, KeyEvent.Survivoer_Item3, KeyEvent.Survivoer_Item4,
            KeyEvent.Survivoer_Item5, KeyEvent.Survivoer_Item6, KeyEvent.Survivoer_Item7]),
        (4445, [KeyEvent.Potion]),
        (4496, [KeyEvent.MiniMap]),
        (4245, [KeyEvent.Escape]),
    ];

    public Transform list = null!;

    /// <summary>The template of a row.</summary>
    public KeyListRow row = null!;

    /// <summary>What the rows were made for.</summary>
    (TLanguageManager.Language Language, EGameModeType? Mode, bool CanPickUpWeapons)? displayed;

    /// <summary>The mode of the current match, or null in the lobby.</summary>
    static EGameModeType? CurrentMode => Ingame.Instance.OrNull()?.CurrentGameMode;

    /// <summary>
    /// Reads the binding directly, not through KeyOf, so the name stays the same while the player
    /// is typing or the pointer is free.
    /// </summary>
    public static string NameOf(KeyEvent key) =>
        NameOf(InputManager.Instance.OrNull()?.m_keyList[(int)key] ?? Key.None);

    /// <summary>Two keys stand for a whole range, such as 1 – 6.</summary>
    static string NamesOf(KeyEvent[] keys) => string.Join(keys.Length == 2 ? " – " : " ", keys.Select(NameOf));

    /// <summary>
    /// A digit key shows only the last character of its name, so Digit7 becomes 7. Where LetterOn
    /// gives null, the name of the enum value is shown.
    /// </summary>
    static string NameOf(Key key) => key switch
    {
        Key.MouseLeft => TLanguageManager.GetText(LeftClickText),
        Key.MouseRight => TLanguageManager.GetText(RightClickText),
        Key.Escape => "Esc",
        Key.LeftShift or Key.RightShift => "Shift",
        >= Key.Digit0 and <= Key.Digit9 => key.ToString()[^1..],
        _ => Input.LetterOn(key)?.ToString() ?? key.ToString(),
    };

    protected override void WhenCreated() => Owner.SetActive(Util.IsPC);

    /// <summary>
    /// Gets only the first key of an entry, which decides for the whole row: Survivoer_Item1 stands
    /// for all seven item keys, while Survivoer_Item2 on its own would fall through to true.
    /// </summary>
    static bool HasEffect(KeyEvent key, EGameModeType mode) => key switch
    {
        KeyEvent.WeaponData or KeyEvent.Ranking or KeyEvent.Skill1 or KeyEvent.Chatting => mode != EGameModeType.MODETYPE_SURVIVOR,
        KeyEvent.GetItem or KeyEvent.Survivoer_Item1 or KeyEvent.Potion or KeyEvent.MiniMap =>
            mode == EGameModeType.MODETYPE_SURVIVOR,
        KeyEvent.Interaction => mode.HasMissions(),
        KeyEvent.PickUp => PickUpManage.IsPossible,
        _ => true,
    };

    protected override void AfterFrame()
    {
        var mode = CurrentMode;
        var current = (TLanguageManager.Current, mode, PickUpManage.IsPossible);
        // Before the first build displayed is null and equals no tuple, so the rows are made even
        // in the lobby, where the mode is null too.
        if (displayed == current)
            return;

        displayed = current;
        // Without a mode the first test already passes, so each entry is listed and mode.Value
        // isn't read. The query is lazy and runs when Rows.Show goes through the lines.
        var lines = Entries.Where(entry => mode is null || HasEffect(entry.Keys[0], mode.Value))
            .Select(entry => (entry.Text, Keys: NamesOf(entry.Keys)));
        // Appended after the filter, so this row comes last in every mode.
        var fullScreen = (Text: FullScreenText, Keys: NameOf(Key.F11));
        Rows.Show(list, row, lines.Append(fullScreen), (item, line) =>
        {
            item.action.Value = TLanguageManager.GetText(line.Text);
            item.keys.Value = line.Keys;
        });
    }
}

/// <summary>One action and its keys.</summary>
public class KeyListRow : Component
{
    /// <summary>
    /// Set when the rows are rebuilt, so a text written here from elsewhere lasts only until then.
    /// </summary>
    public Text action = null!;
    public Text keys = null!;
}
