namespace Ironveil.Client;

/// <summary>
/// Arranges the name of a member and their clan so that they don't overlap the status. If there isn't enough space, the
/// title is hidden first, and then the names are shortened.
/// </summary>
public class MemberNameLayout : Layout
{
    const float Gap = 10;

    /// <summary>The minimum width of a name.</summary>
    const float MinimumWidth = 60;

    /// <summary>Contains name, flag and title.</summary>
    public UiRect names = null!;
    public UiRect state = null!;
    public Text nick = null!;
    public UiRect flag = null!;
    public Image title = null!;
    public UiRect clan = null!;

    protected override void Arrange()
    {
        var start = names.LocalPosition.X + names.MinX;
        var end = state.LocalPosition.X + state.MinX;
        var nameWidth = Math.Max(MinimumWidth, end - start - flag.Width - 2 * Gap);
        nick.Get<ContentFitter>()!.MaxWidth = nameWidth;
        clan.Width = Math.Max(MinimumWidth, end - start - Gap);
        title.Owner.SetActive(title.Sprite is not null && nick.PreferredSize.X + Gap + title.Rect.Width <= nameWidth);
    }
}
