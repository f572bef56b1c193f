namespace Ironveil.Tests;

/// <summary>
/// A player in the lobby with one character, two empty loadouts and money. The game server only records what it
/// receives.
/// </summary>
public abstract class BelongingsFixture : LobbyFixture
{
    protected const int MainCharacter = 900;

    protected BelongingsFixture(int sp, int cash)
    {
        CSVManager.instance.ReadAllCsv();
        User.kx_character.Add(new KX_CHARACTER { ig_usn = User.fg_usn = MainCharacter, army = 1 });
        Loadouts.Add(serial: 901);
        Loadouts.Add(serial: 902);
        User.salary = sp;
        User.cash = cash;
        Screens.Open<Lobby_MainUI>();
    }

    protected static UIManager Screens => UIManager.instance;

    /// <summary>Gives the player a weapon or an item of clothing: permanent and undamaged by default.</summary>
    protected void Own(int serial, string code, int duration = 10000, ushort days = 15000, byte grade = 0) =>
        User.kx_item[serial] = new KX_ITEM
        {
            iasn = serial,
            itemcode = code,
            duration = duration,
            timeleft = days,
            enchant_grade = grade,
        };
}
