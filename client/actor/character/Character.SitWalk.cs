namespace Ironveil.Client;

// How the player crouches and walks. The keys say what is wanted, the server decides.
public partial class Character
{
    /// <summary>The option that makes each press of a key switch between two postures.</summary>
    const int ByPress = 1;

    /// <summary>Seconds after which the server is asked again, if its answer is missing or another one than wanted.</summary>
    const double PostureRetry = 0.3;

    record struct Posture(bool IsCrouched, bool IsWalking);

    /// <summary>What the keys ask for, and what the server was last asked for, at which game time.</summary>
    Posture wantedPosture;
    Posture requestedPosture;
    double postureRequestTime;

    void SitWalkKeys()
    {
        if (_PlayerSit is not { } crouch || Move.OrNull() is not { } move)
            return;

        var options = m_InGameUI.OrNull()?.optionUI.OrNull();
        wantedPosture.IsCrouched = IsWanted(KeyEvent.Sit, options?.SittingMode, wantedPosture.IsCrouched);
        wantedPosture.IsWalking = IsWanted(KeyEvent.Walk, options?.WalkingMode, wantedPosture.IsWalking);

        var isNewWish = wantedPosture != requestedPosture;
        var isConfirmed = wantedPosture == new Posture(crouch.IsSit, move.IsWalk);
        var isAnswerDue = Clock.Now - postureRequestTime >= PostureRetry;
        var mustAsk = isNewWish || !isConfirmed && isAnswerDue;
        if (!mustAsk || !crouch.IsStand())
            return;

        InGameSend.SitWalk(wantedPosture.IsCrouched, wantedPosture.IsWalking);
        requestedPosture = wantedPosture;
        postureRequestTime = Clock.Now;
    }

    static bool IsWanted(KeyEvent key, int? mode, bool before)
    {
        if (mode != ByPress)
            return InputManager.GetKey(key);

        return InputManager.GetKeyDown(key) ? !before : before;
    }

    /// <summary>A new life begins upright.</summary>
    void StandUp()
    {
        wantedPosture = default;
        requestedPosture = default;
        ReceiveSetSitWalk(false, false);
    }
}
