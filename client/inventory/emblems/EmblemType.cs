namespace Ironveil.Client;

public enum EmblemType
{
    Emblem = 0,
    Title = 1,
}

/// <summary>
/// The differences between emblems and titles: their tables, their pictures, and where the player's data has them.
/// </summary>
static class EmblemTypes
{
    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public static CSVManager.CSVList Table(this EmblemType type) =>
        type == EmblemType.Emblem ? CSVManager.CSVList.EmblemList : CSVManager.CSVList.TitleList;

    public static string? Cell(this EmblemType type, int id, string column) =>
        CSVManager.instance.GetStringItem(type.Table(), "ID", id, column);

    public static Sprite? Picture(this EmblemType type, int id, UIBase screen) =>
        screen.GetImage(id, type + "Image", 0);

    /// <summary>The background colour.</summary>
    public static Color Tint(this EmblemType type, int id) =>
        type.Cell(id, "COLOR") is { } digits ? UIBase.GetColorToHexadecima(digits) : Theme.Color("ink4");

    public static bool IsOwned(this EmblemType type, int id) =>
        type == EmblemType.Emblem
            ? User.kx_emblem.Exists(e => e.define_id == id)
            : User.kx_title.Exists(t => t.define_id == id);

    /// <summary>The one that the player displays; 0 for none.</summary>
    public static ref int Main(this EmblemType type) =>
        ref type == EmblemType.Emblem ? ref User.current_emblem_define_id : ref User.current_title_define_id;
}
