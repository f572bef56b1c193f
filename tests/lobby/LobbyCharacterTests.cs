using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The player's character in the lobby.</summary>
public class LobbyCharacterTests : LobbyFixture
{
    readonly Lobby_MainUI lobby;

    public LobbyCharacterTests()
    {
        UIManager.instance.Open<Lobby_MainUI>();
        lobby = UIManager.instance.GetUI<Lobby_MainUI>(false)!;
        lobby.SpawnCharacter("DELTA", DestroyCheck: false, profileCheck: false, "", null);
    }

    [Theory]
    [InlineData(PageState.MainLobby, 0, 0, 1)]
    [InlineData(PageState.Shop, 1.1, 0.6, 0.75)]
    [InlineData(PageState.Inventory, 1.2, 0.6, 0.75)]
    [InlineData(PageState.Profile, -0.95, 1.13, 0.4)]
    public void The_character_stands_where_the_page_has_room(PageState page, float x, float y, float size)
    {
        lobby.CharacterObjSetting(page, true);
        var place = lobby.characterObj!.Transform;
        Assert.Equal((x, y, size),
            (MathF.Round(place.LocalPosition.X, 3), MathF.Round(place.LocalPosition.Y, 3), place.LocalScale.X));
        Assert.Equal(page != PageState.Profile, lobby.characterObjBottom!.Active);
        lobby.CharacterObjSetting(PageState.None, true);
        Assert.False(lobby.characterObj.Active || lobby.characterObjBottom.Active);
    }

    /// <summary>
    /// The points are inside and outside the area that the character has on each page. In the inventory, this area
    /// extends beyond the right edge of the screen.
    /// </summary>
    [Theory]
    [InlineData(PageState.MainLobby, 1250, 530, true)]
    [InlineData(PageState.MainLobby, 1270, 530, false)]
    [InlineData(PageState.MainLobby, 960, 1045, false)]
    [InlineData(PageState.Inventory, 1930, 530, true)]
    [InlineData(PageState.Inventory, 960, 530, false)]
    [InlineData(PageState.Shop, 1583, 880, true)]
    [InlineData(PageState.Shop, 1583, 900, false)]
    [InlineData(PageState.Profile, 460, 830, true)]
    public void The_character_is_turned_by_dragging(PageState page, float x, float y, bool isTurned)
    {
        lobby.CharacterObjSetting(page, true);
        Host.Step();
        var input = new ScriptedInput();
        input.PointAt(new Vector2(x, y));
        input.Press(Key.MouseLeft);
        Host.Step();
        // The character faces the player at 180 degrees, and turns by one degree per unit.
        const int way = 90, front = 180;
        input.PointAt(new Vector2(x + way, y));
        Host.Step();
        var character = lobby.characterObj!.Transform;
        Assert.Equal(isTurned ? front - way : front, character.LocalEuler.Y, 2);

        // When the button is released, it turns back until it nearly faces the player, see RawImageControl.
        input.Release(Key.MouseLeft);
        Host.Run(3);
        Assert.InRange(character.LocalEuler.Y, 173, 183);
    }
}
