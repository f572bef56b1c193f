namespace Ironveil.Client;

// Crouching and walking. The keys request a posture, and the server decides.
public partial class Character
{
    /// <summary>The value of the option with which a key press switches the posture.</summary>
    const int Toggle = 1;

    /// <summary>
    /// If the server's answer is missing or differs from the request, it is repeated after this many seconds.
    /// </summary>
    const double PostureRetry = 0.3;

    record struct Posture(bool IsCrouched, bool IsWalking);

    /// <summary>The posture requested by the keys.</summary>
    Posture wantedPosture;

    /// <summary>The last posture sent to the server.</summary>
    Posture requestedPosture;

    /// <summary>The game time at which it was sent.</summary>
    double postureRequestTime;

    void SitWalkKeys()
    {
        if (_PlayerSit is not { } crouch || Move.OrNull() is not { } move)
            return;

        var options = m_InGameUI.OrNull()?.optionUI.OrNull();
        wantedPosture.IsCrouched = IsWanted(KeyEvent.Sit, options?.SittingMode, wantedPosture.IsCrouched);
        wantedPosture.IsWalking = IsWanted(KeyEvent.Walk, options?.WalkingMode, wantedPosture.IsWalking);

        var hasChanged = wantedPosture != requestedPosture;
        var isConfirmed = wantedPosture == new Posture(crouch.IsSit, move.IsWalk);
        var isAnswerDue = Clock.Now - postureRequestTime >= PostureRetry;
        var mustAsk = hasChanged || (!isConfirmed && isAnswerDue);
        // IsStand is false below a low ceiling, where there is no space to stand up. Requests wait until there is.
        if (!mustAsk || !crouch.IsStand())
            return;

        InGameSend.SitWalk(wantedPosture.IsCrouched, wantedPosture.IsWalking);
        requestedPosture = wantedPosture;
        postureRequestTime = Clock.Now;
    }

    static bool IsWanted(KeyEvent key, int? mode, bool wasWanted)
    {
        if (mode != Toggle)
            return InputManager.GetKey(key);

        return InputManager.GetKeyDown(key) ? !wasWanted : wasWanted;
    }

    /// <summary>
    /// Every life starts standing. If the last request was to crouch, the server may handle it only now, so another one
    /// to stand up follows.
    /// </summary>
    void StandUp()
    {
        wantedPosture = default;
        ReceiveSetSitWalk(sit: false, walk: false);
    }
}
