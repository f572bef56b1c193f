using System.Numerics;

namespace Ironveil.Client;

// The visible effects of survival buffs on the hands and the first-person weapon.
public partial class Weapon
{
    /// <summary>The hands of the first-person model, to which effects are attached.</summary>
    public Transform? RightEffectPoint { get; private set; }

    public Transform? LeftEffectPoint { get; private set; }

    void FindHands()
    {
        if (!IsFirstPerson)
            return;

        var parts = Transform.Owner.GetAllBelow<Transform>(includeHidden: true);
        RightEffectPoint = parts.Find(t => t.Owner.Name == "KX_B_coupling_hand_right_14");
        LeftEffectPoint = parts.Find(t => t.Owner.Name == "KX_B_hand_left_14");
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (!IsOwn || !IsFirstPerson || !Util.IsSurvivorMode())
            return;

        if (Owner!.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.AttackUp))
        {
            // The first two effects are those of the hands.
            Glow(Owner.BuffEffect[0], RightEffectPoint);
            Glow(Owner.BuffEffect[1], LeftEffectPoint);
        }
    }

    /// <summary>
    /// Makes the weapon visible to the player who holds it. Its own materials don't include stealth, which is added
    /// here.
    /// </summary>
    protected void ShowToOwner()
    {
        MaterialOrigin(true);
        if (Owner!.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.Stealth))
            PoolingManager.SetSimple_TransShader(this, true);
    }

    static void Glow(SceneObject? effect, Transform? hand)
    {
        if (effect == null || hand == null)
            return;

        effect.Transform.SetParent(hand, keepWorld: false);
        effect.Transform.LocalPosition = default;
        effect.Transform.LocalRotation = Quaternion.Identity;
        // The same size as in the column ScaleMain of the table SurvivorBuffInfo.
        effect.Transform.LocalScale = new Vector3(5);
        effect.SetActive(true);
    }
}
