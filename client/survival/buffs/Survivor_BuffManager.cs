using System.Globalization;
using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Client;

/// <summary>
/// The temporary effects on a character in survival. This class displays them and lets them expire. Their actual
/// effect is in the code that calls <see cref="isBuffTime"/>.
/// </summary>
public class Survivor_BuffManager(Character Ower)
{
    /// <summary>
    /// The slot of the effect on a stunned player (Stuning in SurvivorBuffInfo.csv). Stealth hides all other effects.
    /// </summary>
    const int AlwaysVisibleSlot = 12;

    /// <summary>The layer of effects at the hands of remote players.</summary>
    const int OthersLayer = 24;

    /// <summary>The opacity of a stealthy player for a player with radar.</summary>
    const float RadarOpacity = 0.2f;

    /// <summary>The value is null if the table doesn't contain the kind.</summary>
    readonly OrderedDictionary<SurvivorItemType, BuffInfo?> Buffs = [];

    /// <summary>The weapon in the hand when stealth last changed its look; null if that has never happened.</summary>
    Weapon? lastWeapon;

    static MIniSurvivorScoreUI? Display => MIniSurvivorScoreUI.Current;

    /// <summary>Whether stealth hides the character from the local player.</summary>
    bool IsStealthy => !Ower.IsMine && isBuffTime(Stealth);

    /// <summary>Whether a buff of this kind is active.</summary>
    public bool isBuffTime(SurvivorItemType T) => Buffs.GetValueOrDefault(T) is { isBuffTime: true };

    /// <summary>The remaining time of a buff in seconds.</summary>
    public float GetSpendTime(SurvivorItemType T) => GetBuffInfo(T)?.SpendTime ?? 0;

    /// <summary>The buff of a kind, active or not. It is read from the table on first use.</summary>
    public BuffInfo? GetBuffInfo(SurvivorItemType T) =>
        Buffs.TryGetValue(T, out var buff) ? buff : Buffs[T] = Read(T);

    BuffInfo? Read(SurvivorItemType kind)
    {
        string? Cell(string column) =>
            CSVManager.instance.GetStringItem(CSVManager.CSVList.SurvivorBuffInfo, "Type", kind.ToString(), column);

        if (Cell("EffectName") is not { } effect)
            return null;

        var buff = new BuffInfo { BuffName = effect, MaxTime = CSVManager.ToFloat(Cell("Time")) };
        if (effect == BuffInfo.NoEffect)
            return buff;

        var side = Ower.IsMine ? "Main" : "NotMain";
        buff.Position = nounToVecter3(Cell("Position" + side));
        buff.Scale = nounToVecter3(Cell("Scale" + side));
        buff.isChangeLayer = CSVManager.ToInt(Cell("Layer" + side));
        buff.Effects = nounToLIstInt(Cell("BuffNum")).FindAll(slot => slot >= 0 && slot < Ower.BuffEffect.Length);
        return buff;
    }

    /// <summary>Parses "x_y_z". If a part isn't a number, it and the following ones are unset.</summary>
    public static Vector3 nounToVecter3(string? text)
    {
        var vector = new Vector3(Survivor_Status.Unset);
        var parts = text?.Split('_') ?? [];
        if (parts.Length < 3)
            return vector;

        for (var i = 0; i < 3; i++)
        {
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out var value))
                break;

            vector[i] = value;
        }

        return vector;
    }

    /// <summary>Parses "0_1".</summary>
    public static List<int> nounToLIstInt(string? text) =>
        [.. (text?.Split('_') ?? []).Select(CSVManager.ToInt).Where(n => n != int.MinValue)];

    /// <summary>Starts or restarts a buff.</summary>
    /// <param name="slot">Not used: the table decides where the effect appears.</param>
    /// <param name="Time">In seconds; 0 for the time in the table.</param>
    public void GetBuff(SurvivorItemType T, int slot, float Time)
    {
        if (T == Teleport && Ower.IsMine)
            Display?.OnTouch_MIniMap_Special(Teleport);

        if (T is Changesafezone or Teleport || GetBuffInfo(T) is not { } buff)
            return;

        var seconds = Time != 0 ? Time : buff.MaxTime;
        // The server says again how long a buff still lasts. That must not move a decoy.
        const float maxDelay = 0.5f;
        var isRepeated = buff.isBuffTime && MathF.Abs(buff.SpendTime - seconds) < maxDelay;
        if (T == Scarecrow && !Ower.IsMine && isRepeated)
            return;

        if (Ower.IsMine)
        {
            // A new decoy replaces the previous one.
            if (T == Scarecrow)
                Turn_Off_Buff_Manager(Scarecrow);

            Display?.Buff_IconManager.GetIconBuff(T, seconds);
        }

        if (T == AttackUp)
            ShowAtHands(buff);
        else if (T != Scarecrow)
            ShowAtBody(buff);
        else if (!PlaceDecoy(buff))
            return;

        buff.SpendTime = seconds;
        buff.isBuffTime = true;
        ShowEffects();
        ShowChange(T);
    }

    void ShowAtHands(BuffInfo buff)
    {
        if (!Ower.IsMine)
            buff.Paraents = [Ower.R_HAnd, Ower.L_Hand];
        else if (Ower.Inven?.CurrentWeapon.OrNull() is { } weapon)
            buff.Paraents = [weapon.RightEffectPoint, weapon.LeftEffectPoint];

        foreach (var (slot, hand) in buff.Effects.Zip(buff.Paraents))
        {
            if (AttachEffect(buff, slot, hand.OrNull()) is not { } effect)
                continue;

            if (buff.isChangeLayer >= 0)
                effect.Get<Effect>()?.ChangeLayer(buff.isChangeLayer);
            else if (!Ower.IsMine)
                effect.Get<Effect>()?.ChangeLayer(OthersLayer);
        }
    }

    void ShowAtBody(BuffInfo buff)
    {
        if (buff.Effects is [var slot, ..] && Ower.BuffEffect[slot] == null)
            AttachEffect(buff, slot, Ower.Transform);
    }

    SceneObject? AttachEffect(BuffInfo buff, int slot, Transform? parent)
    {
        if (parent is null || EffectIn(slot, buff) is not { } effect)
            return null;

        var transform = effect.Transform;
        transform.SetParent(parent, keepWorld: false);
        transform.LocalPosition = IsSet(buff.Position) ? buff.Position : Vector3.Zero;
        transform.LocalScale = IsSet(buff.Scale) ? buff.Scale : Vector3.One;
        transform.LocalRotation = Quaternion.Identity;
        return effect;

        static bool IsSet(Vector3 vector) => vector.Z != Survivor_Status.Unset;
    }

    /// <summary>
    /// The character's effect in a slot, created on first use. It never takes a hidden effect from the pool, because
    /// that may belong to another character.
    /// </summary>
    SceneObject? EffectIn(int slot, BuffInfo buff) =>
        Ower.BuffEffect[slot] = Ower.BuffEffect[slot].OrNull()
            ?? PoolingManager.Effect.Create(buff.BuffName, search: false)?.Owner;

    /// <summary>Returns false if there is no ground in front of the character.</summary>
    bool PlaceDecoy(BuffInfo buff)
    {
        if (buff.Effects is not [var slot, ..] || Ower.Scarecrow_Pointer is not { } pointer)
            return false;

        if (Character.GroundAhead(pointer) is not { } position || EffectIn(slot, buff) is not { } decoy)
            return false;

        decoy.Transform.Position = position;
        decoy.Transform.Rotation = Ower.Transform.Rotation;
        return true;
    }

    /// <summary>Shows the effects of active buffs, unless stealth hides them, and hides all others.</summary>
    public void ShowEffects()
    {
        for (var slot = 0; slot < Ower.BuffEffect.Length; slot++)
        {
            var isUsed = Buffs.Values.Any(b => b is { isBuffTime: true } && b.Effects.Contains(slot));
            var isHidden = IsStealthy && slot != AlwaysVisibleSlot;
            Ower.BuffEffect[slot].OrNull()?.SetActive(isUsed && !isHidden);
        }
    }

    /// <summary>Called when a buff that changes visibility has started or ended.</summary>
    void ShowChange(SurvivorItemType kind)
    {
        if (kind == Stealth)
            ShowBody();

        if (kind != Rader || !Ower.IsMine)
            return;

        if (isBuffTime(Rader))
            Display?.MiniMap.OnRaderSet();
        else
            Display?.MiniMap.OffRaderSet();

        foreach (var other in PoolingManager.Character.GetList().FindAll(c => c.BuffManager.IsStealthy))
            other.BuffManager.ShowBody();
    }

    /// <summary>
    /// Shows stealth, or its end: on a remote player's body, and for the local player on the weapon in the hand.
    /// </summary>
    void ShowBody()
    {
        lastWeapon = Ower.Inven?.CurrentWeapon.OrNull() ?? lastWeapon;
        if (!Ower.IsMine)
        {
            var hasRadar = Character.MyPlayer.OrNull()?.BuffManager.isBuffTime(Rader) == true;
            Ower.changeTransparencyCharacter(IsStealthy, hasRadar ? RadarOpacity : 0);
        }
        else if (lastWeapon != null)
        {
            PoolingManager.SetSimple_TransShader(lastWeapon, isBuffTime(Stealth));
        }
    }

    /// <summary>A buff ends in the first frame after its time is over.</summary>
    public void DoUpdateBuffItems(float dt)
    {
        for (var i = 0; i < Buffs.Count; i++)
        {
            if (Buffs.GetAt(i) is not (var kind, { isBuffTime: true } buff))
                continue;

            if (buff.SpendTime > 0)
                buff.SpendTime -= dt;
            else
                End(kind, buff);
        }

        // A remote player has drawn another weapon. It may still look as it did before stealth started or ended. For
        // the local player, Weapon.ShowToOwner takes care of that.
        if (lastWeapon is not null && !Ower.IsMine && Ower.Inven?.CurrentWeapon is { } held && held != lastWeapon)
            ShowBody();
    }

    void End(SurvivorItemType kind, BuffInfo buff)
    {
        buff.Stop();
        ShowChange(kind);
        ShowEffects();
    }

    /// <summary>Ends a buff early, together with its icon.</summary>
    public void Turn_Off_Buff_Manager(SurvivorItemType T)
    {
        if (Buffs.GetValueOrDefault(T) is { isBuffTime: true } buff)
            End(T, buff);

        if (Ower.IsMine)
            Display?.Buff_IconManager.DeleteIcon(T);
    }

    /// <summary>Ends all buffs when the character has died. Their icons expire by themselves.</summary>
    public void Turn_All_Effects()
    {
        foreach (var (kind, buff) in Buffs)
        {
            if (buff is { isBuffTime: true })
                End(kind, buff);
        }
    }

    /// <summary>Ends stealth. Called when the character shoots or respawns.</summary>
    public void Off_Stealth() => Turn_Off_Buff_Manager(Stealth);
}
