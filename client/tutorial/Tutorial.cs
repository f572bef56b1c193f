using static Ironveil.Client.GameServer_Client_PlatformLogin;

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
public class Tutorial : MonoSingleTon<Tutorial>
{
    /// <summary>The emblem and the title that a new player is given.</summary>
    public const int FirstEmblem = 332, FirstTitle = 390;

    [NotStored] public Tutorial_Type tutorial_Type;
    [NotStored] public Survival_Type survival_Type = Survival_Type.None;

    /// <summary>Targets that died in the tutorial's match.</summary>
    [NotStored] public int TargetDeath;

    public static bool IsTutorial() => Instance.tutorial_Type < Tutorial_Type.Release;

    public static bool IsSurvival_Tutorial() => Instance.tutorial_Type < Tutorial_Type.End_AllTutorial;

    public void ServerPacketNextStage() => ServerPacketTutorialNextStage((int)++tutorial_Type);

    /// <summary>Reports a stage; the own one stays as it is.</summary>
    public void ServerPacketTutorialNextStage(int NextStage) => GameNet.TCP?.Send(KX_PLATFORM_TUTORIAL_UPDATE_REQ, p => p.Write(NextStage));

    public void ServerPacketEmblem() => GameNet.TCP?.SendEmpty(KX_PLATFORM_TUTORIAL_EMBLEM_COMPLETE_REQ);

    public void ServerPacketTitle() => GameNet.TCP?.SendEmpty(KX_PLATFORM_TUTORIAL_TITLE_COMPLETE_REQ);

    public void ServerPacketReward() => GameNet.TCP?.SendEmpty(KX_PLATFORM_TUTORIAL_REWARD_REQ);
}
