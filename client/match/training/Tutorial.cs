namespace Ironveil.Client;

/// <summary>How far a new player has been led through the game. The value is the one that the server keeps.</summary>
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

/// <summary>The state of the tutorial.</summary>
[Later]
public class Tutorial : MonoSingleTon<Tutorial>
{
    [NotStored] public Tutorial_Type tutorial_Type;
    [NotStored] public Survival_Type survival_Type = Survival_Type.None;

    /// <summary>Targets that died in the tutorial's match.</summary>
    [NotStored] public int TargetDeath;

    public static bool IsTutorial() => Instance.tutorial_Type < Tutorial_Type.Release;

    public static bool IsSurvival_Tutorial() => Instance.tutorial_Type < Tutorial_Type.End_AllTutorial;

    public void ServerPacketNextStage()
    {
    }

    public void ServerPacketTutorialNextStage(int NextStage)
    {
    }

    public void ServerPacketEmblem()
    {
    }

    public void ServerPacketTitle()
    {
    }

    public void ServerPacketReward()
    {
    }
}
