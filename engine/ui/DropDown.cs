using System.Numerics;

namespace Ironveil.Engine;

/// <summary>One entry of a drop-down.</summary>
[TemplateData]
public class DropDownOption
{
    public string Text = "";
}

/// <summary>
/// A control that opens a list of choices. Its child "Label" shows the selected entry. The open list is its child
/// "Dropdown List/Viewport/Content", where entry i is named "Item i: " followed by its text.
/// </summary>
public class DropDown : Interactive, IPointerClick
{
    const float EntryHeight = 48;

    /// <summary>Distance between the control and its list, in design units.</summary>
    const float Gap = 4;

    /// <summary>Longer lists scroll.</summary>
    const int MaxVisible = 8;

    const float Padding = 4;

    [Stored] int value;

    readonly List<Button> entries = [];
    SceneObject? list;

    /// <summary>The entry that the keyboard has reached; -1 for none.</summary>
    int highlighted;

    public List<DropDownOption> Options = [];

    /// <summary>Whether a click on an entry selects it. If not, the click only raises <see cref="Picked"/>.</summary>
    public bool Chooses = true;

    public readonly Signal<int> Changed = new();

    /// <summary>Raised with the object of an entry when the player clicks it, before the list closes.</summary>
    public readonly Signal<SceneObject> Picked = new();

    public int Value
    {
        get => value;
        set
        {
            value = Clamp(value);
            if (this.value == value)
                return;

            SetWithoutNotify(value);
            Changed.Raise(value);
        }
    }

    /// <summary>Whether the list is open.</summary>
    public bool IsOpen => list is not null;

    public void SetWithoutNotify(int newValue)
    {
        value = Clamp(newValue);
        RefreshShownValue();
    }

    int Clamp(int index) => Math.Clamp(index, 0, Math.Max(0, Options.Count - 1));

    /// <summary>Updates the label after the entries were changed.</summary>
    public void RefreshShownValue()
    {
        if (value < Options.Count && Transform.Find("Label")?.Owner.Get<Text>() is { } label)
            label.Value = Options[value].Text;

        Repaint();
    }

    protected internal override void WhenCreated() => RefreshShownValue();

    protected internal override void WhenDisabled() => Close();

    protected override void FocusChanged()
    {
        if (!HasFocus)
            Close();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        // The open list belongs to this control, but only clicks on its entries do anything.
        if (list is not null && pointer.Pressed?.IsWithin(list) == true)
            return;

        // After a double click, the list stays open.
        if (pointer.IsSecondClick)
            return;

        if (CanUse)
            Used?.Invoke();

        if (list is null)
            Open();
        else
            Close();
    }

    internal override void Use()
    {
        if (CanUse)
            Used?.Invoke();

        if (!IsOpen)
            Open();
        else if (highlighted >= 0)
            Pick(highlighted);
        else
            Close();
    }

    public virtual void Open()
    {
        if (IsOpen || !CanUse || Options.Count == 0)
            return;

        Focus.Set(this);
        CreateList();
        Highlight(-1);
        Repaint();
    }

    public virtual void Close()
    {
        if (list is not { } old)
            return;

        list = null;
        entries.Clear();
        old.SetActive(false);
        SceneObject.Destroy(old);
        Repaint();
    }

    void CreateList()
    {
        var height = Math.Min(Options.Count, MaxVisible) * EntryHeight + 2 * Padding;
        // Screen positions are measured from the bottom, those of children from the top.
        var opensDown = Rect.ToScreen(new Vector2(0, Rect.MinY)).Y - Gap - height >= 0;

        list = SceneObject.Create("Dropdown List", Transform);
        list.Add<Overlay>();
        list.Add<Panel>().Look = "list";
        var rect = (UiRect)list.Transform;
        rect.PlaceFromTopLeft(new Vector2(0, opensDown ? Rect.Height + Gap : -Gap - height),
            new Vector2(Rect.Width, height));

        var viewport = CreateChild(rect, "Viewport");
        viewport.Fill(Padding, Padding, Padding, Padding);
        viewport.Clips = true;
        var content = CreateChild(viewport, "Content");
        content.PlaceFromTopLeft(Vector2.Zero, new Vector2(viewport.Width, Options.Count * EntryHeight));
        content.Owner.Add<ListLayout>().Stretches = true;
        for (var i = 0; i < Options.Count; i++)
            entries.Add(CreateEntry(content, i));

        if (Options.Count > MaxVisible)
            AddScrolling(rect, viewport, content);
    }

    Button CreateEntry(UiRect content, int index)
    {
        var rect = CreateChild(content, $"Item {index}: {Options[index].Text}");
        rect.PlaceFromTopLeft(new Vector2(0, index * EntryHeight), new Vector2(content.Width, EntryHeight));
        var entry = rect.Owner.Add<Button>();
        entry.Look = "entry";
        entry.IsSelected = index == value;
        entry.Clicked.Listeners += () => Pick(index);

        var label = CreateChild(rect, "Item Label");
        label.Fill(16, 0, 16);
        var text = label.Owner.Add<Text>();
        text.Style = "body";
        text.Value = Options[index].Text;
        return entry;
    }

    void AddScrolling(UiRect rect, UiRect viewport, UiRect content)
    {
        var bar = CreateChild(rect, "Scrollbar");
        bar.PlaceFrom(new Vector2(1, 0.5f), new Vector2(4, 0), new Vector2(12, rect.Height - 8));
        // Fill the list before enabling it.
        rect.Owner.SetActive(false);
        var scroll = rect.Owner.Add<ScrollView>();
        scroll.Viewport = viewport;
        scroll.Content = content;
        scroll.VerticalBar = bar.Owner.Add<ScrollBar>();
        scroll.VerticalBar.View = scroll;
        rect.Owner.SetActive(true);
        scroll.Reveal(entries[value].Rect);
    }

    static UiRect CreateChild(UiRect parent, string name) => (UiRect)SceneObject.Create(name, parent).Transform;

    void Pick(int index)
    {
        if (index >= entries.Count)
            return;

        var entry = entries[index].Owner;
        if (Chooses)
            Value = index;

        Picked.Raise(entry);
        Close();
        // A mouse user has finished with the control, while a keyboard user keeps the focus on it.
        if (!Focus.ShowsRing && HasFocus)
            Focus.Set(null);
    }

    internal override bool TakeKey(Key key)
    {
        if (!IsOpen || key is not (Key.Up or Key.Down or Key.Escape))
            return false;

        if (key == Key.Escape)
        {
            Close();
            return true;
        }

        var from = highlighted >= 0 ? highlighted : value;
        Highlight(Math.Clamp(from + (key == Key.Down ? 1 : -1), 0, entries.Count - 1));
        return true;
    }

    /// <summary>Moves the keyboard's highlight to an entry; -1 removes it.</summary>
    void Highlight(int index)
    {
        if (highlighted >= 0 && highlighted < entries.Count)
            entries[highlighted].SetHovered(false);

        highlighted = index;
        if (index < 0)
            return;

        entries[index].SetHovered(true);
        list?.Get<ScrollView>()?.Reveal(entries[index].Rect);
    }
}
