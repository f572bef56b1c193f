namespace Ironveil.Client;

/// <summary>Lists that create their rows from a template and reuse them.</summary>
public static class Rows
{
    /// <summary>
    /// Shows one row per entry, in order, and hides the remaining rows. All children of the list must be such rows.
    /// </summary>
    /// <returns>The shown rows.</returns>
    public static List<TRow> Show<TRow, TEntry>(Transform list, TRow template, IEnumerable<TEntry> entries,
        Action<TRow, TEntry> fill)
        where TRow : Component
    {
        var shown = new List<TRow>();
        foreach (var entry in entries)
        {
            var row = shown.Count < list.ChildCount
                ? list.Child(shown.Count).Owner.Get<TRow>()!
                : SceneObject.Copy(template, list);
            fill(row, entry);
            row.Owner.SetActive(true);
            shown.Add(row);
        }

        Hide(list, shown.Count);
        return shown;
    }

    /// <summary>Shows the first hidden row, or creates a new one at the end.</summary>
    public static TRow Add<TRow>(Transform list, TRow template) where TRow : Component
    {
        var row = list.Children.FirstOrDefault(child => !child.Owner.Active)?.Owner.Get<TRow>()
            ?? SceneObject.Copy(template, list);
        row.Owner.SetActive(true);
        return row;
    }

    /// <summary>The rows that are not hidden.</summary>
    public static IEnumerable<TRow> Of<TRow>(Transform list) where TRow : Component =>
        list.Children.Where(child => child.Owner.Active).Select(child => child.Owner.Get<TRow>()!);

    public static void Hide(Transform list, int from = 0)
    {
        for (var i = from; i < list.ChildCount; i++)
            list.Child(i).Owner.SetActive(false);
    }

    /// <summary>Marks one of several tabs or choices as selected; -1 for none.</summary>
    public static void Choose(IReadOnlyList<Control> tabs, int selected)
    {
        for (var i = 0; i < tabs.Count; i++)
            tabs[i].IsSelected = i == selected;
    }

    /// <summary>Disables the button that goes back at the first entry, and the other one at the last.</summary>
    public static void ShowArrows(Button[] arrows, int index, int count)
    {
        arrows[0].Interactable = index > 0;
        arrows[1].Interactable = index < count - 1;
    }

    /// <summary>
    /// Shows one of several pages and hides the others; -1 hides all. A page may be in the list twice.
    /// </summary>
    public static void ShowOnly(IReadOnlyList<SceneObject> pages, int index)
    {
        var isPage = index >= 0 && index < pages.Count;
        foreach (var page in pages)
            page.SetActive(isPage && page == pages[index]);
    }
}
