namespace Ironveil.Client;

/// <summary>What a new player has to do next in the tutorial. The server stores this value.</summary>
public enum Tutorial_Type
{
    None = -1,

    /// <summary>Open the shop.</summary>
    StartTutorial = 0,
    CharacterShop = 1,
    WeaponShop = 2,
    Emblem = 3,
    Title = 4,

    /// <summary>Read the explanations in the tutorial's match.</summary>
    Ingame = 5,

    /// <summary>Shoot the targets in the tutorial's match.</summary>
    Ingame2 = 6,

    /// <summary>Get the reward.</summary>
    EndTutorial = 7,

    /// <summary>Nothing: the first tutorial is finished.</summary>
    Release = 8,

    /// <summary>Read the pages about survival.</summary>
    SurvivalTutorial = 9,

    /// <summary>Nothing: both tutorials are finished.</summary>
    End_AllTutorial = 10,
}
