namespace Ironveil.Client;

/// <summary>The slot of an outfit item; see <see cref="Sort_LobbyUIItem.GetEquitType"/>.</summary>
public enum equipType
{
    None = 0,
    Character = 1,
    Head = 2,
    Face = 3,
    Chest = 4,
    Arm = 5,
    Leg = 6,
    Foot = 7,
    Accessory = 8,
    Suit = 9,
    Mask = 10,
}
