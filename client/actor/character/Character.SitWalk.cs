namespace Ironveil.Client;

// The own player crouches and walks: by a press or while the key is held, as the options want it. The server decides.
public partial class Character
{
    const int ByPress = 1;

    /// <summary>The key is not held, as far as the wishes below know.</summary>
    bool sit_send = true;
    bool slow_send = true;

    /// <summary>What holding or letting go asks for, until there is room to stand: without it nothing can change.</summary>
    bool? sitWish;
    bool? walkWish;

    void SitWalkKeys()
    {
        if (_PlayerSit is not { } crouch || Move.OrNull() is not { } move)
            return;

        var options = m_InGameUI.OrNull()?.optionUI.OrNull();
        if (options?.WalkingMode != ByPress)
            Hold(KeyEvent.Walk, ref slow_send, ref walkWish);
        else if (InputManager.GetKeyDown(KeyEvent.Walk))
            InGameSend.SitWalk(crouch.IsSit, !move.IsWalk);

        if (options?.SittingMode != ByPress)
            Hold(KeyEvent.Sit, ref sit_send, ref sitWish);
        else if (InputManager.GetKeyDown(KeyEvent.Sit))
            InGameSend.SitWalk(!crouch.IsSit, move.IsWalk);

        if ((sitWish ?? walkWish) is null || !crouch.IsStand())
            return;

        InGameSend.SitWalk(sitWish ?? crouch.IsSit, walkWish ?? move.IsWalk);
        sitWish = walkWish = null;
    }

    /// <summary>Looks at the key and not at its edges: somebody who dies may let it go unseen.</summary>
    static void Hold(KeyEvent key, ref bool isFree, ref bool? wish)
    {
        if (InputManager.GetKey(key) != isFree)
            return;

        wish = isFree;
        isFree = !isFree;
    }
}
