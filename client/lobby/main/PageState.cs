namespace Ironveil.Client;

/// <summary>Where the lobby's character stands for the page that is shown.</summary>
public enum PageState
{
    None = 0,
    MainLobby = 1,
    Shop = 2,
    Inventory = 3,
    Profile = 4,
}
