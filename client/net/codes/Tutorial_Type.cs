namespace Ironveil.Client;

/// <summary>The progress of a new player in the tutorial. The server stores this value.</summary>
public enum Tutorial_Type
{
    None = -1,
    StartTutorial = 0,
    CharacterShop = 1,
    WeaponShop = 2,
    Emblem = 3,
    Title = 4,
    Ingame = 5,
    Ingame2 = 6,
    EndTutorial = 7,
    Release = 8,
    SurvivalTutorial = 9,
    End_AllTutorial = 10,
}
