namespace Ironveil.Client;

/// <summary>Keeps the name of a member clear of what he is doing: his title gives way first, then the end of his name.</summary>
public class MemberNameLayout : Layout
{
    const float Gap = 10;

    /// <summary>Not even a short name gets less.</summary>
    const float Least = 60;

    /// <summary>Holds name, flag and title.</summary>
    public UiRect names = null!;
    public UiRect state = null!;
    public Text nick = null!;
    public UiRect flag = null!;
    public Image title = null!;

    protected override void Arrange()
    {
        var room = state.LocalPosition.X + state.MinX - names.LocalPosition.X - names.MinX;
        var nameRoom = Math.Max(Least, room - flag.Width - 2 * Gap);
        nick.Get<ContentFitter>()!.MostWidth = nameRoom;
        title.Owner.SetActive(title.Sprite is not null && nick.PreferredSize.X + Gap + title.Rect.Width <= nameRoom);
    }
}
