using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>The state of the tutorial.</summary>
public class Tutorial : MonoSingleTon<Tutorial>
{
    /// <summary>The stage that the player has reached.</summary>
    [NotStored] public Tutorial_Type tutorial_Type;

    /// <summary>The next page of the survival tutorial.</summary>
    [NotStored] public Survival_Type survival_Type = Survival_Type.None;

    /// <summary>The number of targets destroyed in the tutorial's match.</summary>
    [NotStored] public int TargetDeath;

    /// <summary>Whether the player still has to finish the first tutorial.</summary>
    public static bool IsTutorial() => Instance.tutorial_Type < Tutorial_Type.Release;

    /// <summary>Whether the player still has to read the survival tutorial.</summary>
    public static bool IsSurvival_Tutorial() => Instance.tutorial_Type < Tutorial_Type.End_AllTutorial;

    /// <summary>Goes to the next stage, and reports it to the server.</summary>
    public void ServerPacketNextStage() => ServerPacketTutorialNextStage((int)++tutorial_Type);

    /// <summary>Reports a stage to the server without changing the local one.</summary>
    public void ServerPacketTutorialNextStage(int NextStage) =>
        GameNet.TCP?.Send(KX_PLATFORM_TUTORIAL_UPDATE_REQ, p => p.Write(NextStage));

    public void ServerPacketEmblem() => GameNet.TCP?.SendEmpty(KX_PLATFORM_TUTORIAL_EMBLEM_COMPLETE_REQ);

    public void ServerPacketTitle() => GameNet.TCP?.SendEmpty(KX_PLATFORM_TUTORIAL_TITLE_COMPLETE_REQ);

    public void ServerPacketReward() => GameNet.TCP?.SendEmpty(KX_PLATFORM_TUTORIAL_REWARD_REQ);
}
