using System.Numerics;

namespace Ironveil.Client;

// The visible part of an explosion, which is the same on every client.
public partial class ProjectileGrenade
{
    /// <summary>The strength with which an explosion pushes bodies.</summary>
    const float Push = 5;

    /// <summary>Called when the server reports an explosion.</summary>
    /// <param name="list">The characters that were hit; null for those who have left.</param>
    /// <param name="damages">
    /// The remaining hit points of each character, and then of each vehicle. In practice mode, the damage instead.
    /// </param>
    /// <param name="weapon">
    /// The weapon named in the message, used if the thrower or the grenade no longer exists.
    /// </param>
    public static void Bomb(Character? shooter, Vector3 bomb, string effect, List<InGameObject?> list,
        List<int> damages, Grenade.Type type, List<SurvivorCar?> hitcar, string weapon = "")
    {
        // The server reports each explosion twice, because a message may be lost.
        var isKnown = shooter.OrNull()?.LastExplosion == bomb;
        if (isKnown)
            return;

        shooter.OrNull()?.LastExplosion = bomb;
        if (effect == "Bomb3" && Game_Optione.instance.GetIsOptimizeMode() != 0)
            effect = "Bomb3Low";

        if (effect.Length > 0)
            Effect.Blast(effect, bomb);

        if (Character.MyPlayer.OrNull() is not { } player)
            return;

        if (type == Grenade.Type.Flash)
            Blind(player, bomb);

        if (type != Grenade.Type.Bomb)
            return;

        weapon = shooter.OrNull()?.Inven?.Weapons[MatchSlot.Grenade].OrNull()?.name ?? weapon;
        var isExposed = FirstBetween(bomb, player.Head.Position, 2 * GrenadeRules.Radius)?.Get<HitBox>() is not null;
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i].OrNull() is not { } target || damages[i] == HitRules.NoDamage)
                continue;

            // The local player may have reached cover in the meantime.
            if (target == player && !isExposed)
                continue;

            var direction = Vector3.Normalize(target.Transform.Position - bomb + Vector3.UnitY);
            // Damage expects the same kind of value as the message.
            target.Damage(damages[i], direction * Push, rig: null, shooter, HitBox.Part.Body, weapon);
        }

        if (!Util.IsSurvivorMode())
            return;

        for (var i = 0; i < hitcar.Count; i++)
        {
            var hitPoints = damages[list.Count + i];
            if (hitPoints != HitRules.NoDamage)
                hitcar[i]?.MyInfo.ChangeHP(hitPoints);
        }
    }

    static void Blind(Character player, Vector3 flash)
    {
        const float maxPitch = 76, unseenFactor = 0.6f;
        var distance = Vector3.Distance(player.Transform.Position, flash);
        if (distance > GrenadeRules.FlashRange || player._PlayerCamera.OrNull()?.Transform is not { } camera)
            return;

        var ownLayers = Layers.Mask(PersonModel.LayerName.CharacterController, PersonModel.LayerName.Mine,
            PersonModel.LayerName.FirstPerson);
        var isHit = Physics.Ray(flash, player.Head.Position - flash, out var hit, distance);
        var isOwnBody = isHit && (ownLayers & 1 << hit.Layer) != 0;
        var isBehindWall = isHit && !isOwnBody;
        if (isBehindWall)
            return;

        var angle = KXO_Math.instance.GetAngleByTwoVector(camera.Forward, flash - camera.Position);
        // Looking down protects the player. The view turns down by at most 75 degrees, and angles above the horizon
        // read as 270 to 360.
        if (camera.Euler.X <= maxPitch)
            angle += camera.Euler.X;

        var time = (GrenadeRules.FlashRange - distance) * GrenadeRules.BlindnessPerMetre;
        var power = 1f;
        if (angle > GrenadeRules.FlashView)
        {
            time *= unseenFactor;
            power = MathF.Max(0, 180 - angle) / (180 - GrenadeRules.FlashView) * unseenFactor;
        }

        player.m_InGameUI.OrNull()?.FlashBang(time, power);
    }
}
