namespace Ironveil.Client;

/// <summary>The position of the lobby's character for the open page.</summary>
public enum PageState
{
    None = 0,
    MainLobby = 1,
    Shop = 2,
    Inventory = 3,
    Profile = 4,
}
