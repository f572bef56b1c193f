using System.Numerics;

namespace Ironveil.Client;

// The marks of shots and blades.
public partial class Weapon
{
    /// <summary>How long bullet marks stay, in seconds.</summary>
    const float MarkTime = 30;

    /// <summary>The distance in metres from which hits on surfaces can't be heard.</summary>
    const float ImpactDistance = 30;

    /// <summary>The distance in metres from which hits on bodies can't be heard.</summary>
    const float HitDistance = 10;

    /// <summary>The pitch of a hit on the local player, compared with hits on others.</summary>
    const float BeingHitPitch = 0.65f;

    /// <summary>The volume of a single bullet.</summary>
    const float ImpactVolume = 0.5f;

    static readonly string[] HitSounds = ["hit2", "hit3", "hit4"];

    /// <summary>The mark of a shot or cut on a surface; null if it leaves none.</summary>
    /// <param name="str">
    /// The name of the object that was hit. With "(UnderEffect)" in it, there is no bullet hole. No map has such an
    /// object at the moment.
    /// </param>
    public Effect? Decal(Vector3 position, Vector3 normal, int layer, string str, Transform? parents)
    {
        if (!TurnOff_UI.EffectOn || MarkOn(Layers.NameOf(layer), str) is not { } name
            || DecalEffectCreate(name, parents) is not { } mark)
            return null;

        if (_Data._Group != Group.Knife)
        {
            mark.Change_hide_time(MarkTime);
            mark.Transform.Find("Quad")?.Owner.SetActive(!str.Contains("(UnderEffect)"));
        }

        // Marks that overlap must not be at the same height, or they would flicker.
        mark.Transform.Position = position + normal * Random.Shared.Between(0, 0.01f);
        mark.Transform.Forward = normal;
        mark.Transform.RotateLocal(Vector3.UnitZ, Random.Shared.Between(0, 180));
        mark.SetDistance(ImpactDistance);
        return mark;
    }

    string? MarkOn(string? layer, string part)
    {
        if (_Data._Group == Group.Knife)
        {
            return layer switch
            {
                LayerName.Ground or LayerName.Wood => "DecalMelee",
                LayerName.Metal => "DecalMetalMelee",
                _ => null,
            };
        }

        if (part == "Scarecrow_effect")
            return "DecalScarecrow";

        if (isWaterGun)
            return "Decal_wtaer_gun";

        if (Game_Optione.instance.GetIsOptimizeMode() != 0)
        {
            return layer switch
            {
                LayerName.Ground or LayerName.Wood or LayerName.Glass or LayerName.Stone => "DecalGun0",
                LayerName.Metal => "DecalMetalGun0",
                _ => null,
            };
        }

        return layer switch
        {
            LayerName.Ground => "spps_land_impact",
            LayerName.Metal => "spps_metal_Impact",
            LayerName.Wood => "spps_wood_Impact",
            LayerName.Sea => "spps_water_impact",
            LayerName.Glass => "spps_Glass_Impact",
            LayerName.Stone => "spps_stone_Impact",
            _ => null,
        };
    }

    public Effect? DecalEffectCreate(string name, Transform? parents) =>
        parents == null
            ? PoolingManager.Effect.Create(name, search: true)
            : PoolingManager.Effect.Create(name, parents, search: true);

    /// <summary>
    /// Shows and plays a hit on a body, unless that is off in the options. The local player hears their own hits at any
    /// distance, and hits on themselves at a lower pitch. Hits between others are only heard nearby.
    /// </summary>
    /// <param name="target">Who was hit.</param>
    /// <param name="volume">From 0 to 1.</param>
    public void HitEffect(Vector3 point, Vector3 fireDir, Character? target = null, float volume = 1)
    {
        var isOn = Character.MyPlayer.OrNull()?.m_InGameUI.OrNull() is { HitSound: 1 };
        if (!isOn || isWaterGun || !TurnOff_UI.EffectOn)
            return;

        var name = Game_Optione.instance.GetIsOptimizeMode() != 0 ? "AttackCharacter" : "spps_body_impact";
        if (Effect.Create(name, HitSounds[Random.Shared.Next(HitSounds.Length)]) is not { } effect)
            return;

        effect.Transform.Position = point;
        effect.Transform.LookAt(point - fireDir);
        effect.SetDistance(HitDistance);
        effect.SetVolume(volume);
        var isHitOnPlayer = target.OrNull() is { IsMine: true };
        if (IsOwn || isHitOnPlayer)
            effect.HearEverywhere();

        if (isHitOnPlayer)
            effect.SoundSpeed(BeingHitPitch);
    }
}
