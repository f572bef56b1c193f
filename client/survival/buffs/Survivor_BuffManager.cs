using System.Globalization;
using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Client;

/// <summary>
/// What temporarily strengthens or weakens a character in the survival mode. Here it is shown and runs out; what a buff
/// does is up to those who ask <see cref="isBuffTime"/>.
/// </summary>
public class Survivor_BuffManager(Character Ower)
{
    /// <summary>The one effect that stealth does not hide.</summary>
    const int OpenSlot = 12;

    /// <summary>The layer of others' effects at their hands.</summary>
    const int OthersLayer = 24;

    /// <summary>How much the radar shows of somebody stealthy.</summary>
    const float Glimpse = 0.2f;

    /// <summary>Null for a kind that the table lacks.</summary>
    readonly OrderedDictionary<SurvivorItemType, BuffInfo?> Buffs = [];

    /// <summary>The weapon that was in the hand when stealth last changed the look; null before it ever did.</summary>
    Weapon? veiled;

    static MIniSurvivorScoreUI? Display => MIniSurvivorScoreUI.Current;

    bool IsUnseen => !Ower.IsMine && isBuffTime(Stealth);

    public bool isBuffTime(SurvivorItemType T) => Buffs.TryGetValue(T, out var buff) && buff is { isBuffTime: true };

    public float GetSpendTime(SurvivorItemType T) => GetBuffInfo(T)?.SpendTime ?? 0;

    public BuffInfo? GetBuffInfo(SurvivorItemType T) => Buffs.TryGetValue(T, out var known) ? known : Buffs[T] = Read(T);

    BuffInfo? Read(SurvivorItemType kind)
    {
        string? Cell(string column) => CSVManager.instance.GetStringItem(CSVManager.CSVList.SurvivorBuffInfo, "Type", kind.ToString(), column);

        if (Cell("EffectName") is not { } effect)
            return null;

        var buff = new BuffInfo { BuffName = effect, MaxTime = CSVManager.ToFloat(Cell("Time")) };
        if (effect == BuffInfo.NoEffect)
            return buff;

        var side = Ower.IsMine ? "Main" : "NotMain";
        (buff.Position, buff.Scale) = (nounToVecter3(Cell("Position" + side)), nounToVecter3(Cell("Scale" + side)));
        buff.isChangeLayer = CSVManager.ToInt(Cell("Layer" + side));
        buff.Effects = nounToLIstInt(Cell("BuffNum")).FindAll(slot => slot >= 0 && slot < Ower.BuffEffect.Length);
        return buff;
    }

    /// <summary>Reads "x_y_z". From the first part on that is no number, they are unset.</summary>
    public static Vector3 nounToVecter3(string? text)
    {
        var vector = new Vector3(Survivor_Status.Unset);
        var parts = text?.Split('_') ?? [];
        for (var i = 0; parts.Length >= 3 && i < 3 && float.TryParse(parts[i], CultureInfo.InvariantCulture, out var value); i++)
            vector[i] = value;

        return vector;
    }

    /// <summary>Reads "0_1".</summary>
    public static List<int> nounToLIstInt(string? text) => [.. (text?.Split('_') ?? []).Select(CSVManager.ToInt).Where(n => n != int.MinValue)];

    /// <summary>Starts a buff, or starts it anew.</summary>
    /// <param name="Time">Seconds; 0 for the table's.</param>
    public void GetBuff(SurvivorItemType T, int slot, float Time)
    {
        if (T == Teleport && Ower.IsMine)
            Display?.OnTouch_MIniMap_Special(Teleport);

        if (T is Changesafezone or Teleport || GetBuffInfo(T) is not { } buff)
            return;

        var seconds = Time != 0 ? Time : buff.MaxTime;
        if (Ower.IsMine)
        {
            if (T == Scarecrow)
                Turn_Off_Buff_Manager(Scarecrow);

            Display?.Buff_IconManager.GetIconBuff(T, seconds);
        }

        if (T == AttackUp)
            PutOnHands(buff);
        else if (T != Scarecrow)
            PutOnBody(buff);
        else if (!PutUpDecoy(buff))
            return;

        (buff.SpendTime, buff.isBuffTime) = (seconds, true);
        ShowEffects();
        ShowChange(T);
    }

    void PutOnHands(BuffInfo buff)
    {
        if (!Ower.IsMine)
            buff.Paraents = [Ower.R_HAnd, Ower.L_Hand];
        else if (Ower.Inven?.CurrentWeapon.OrNull() is { } weapon)
            buff.Paraents = [weapon.RightEffectPoint, weapon.LeftEffectPoint];

        foreach (var (slot, hand) in buff.Effects.Zip(buff.Paraents))
        {
            if (Hang(buff, slot, hand.OrNull()) is not { } effect)
                continue;

            if (buff.isChangeLayer >= 0 || !Ower.IsMine)
                effect.Get<Effect>()?.ChangeLayer(buff.isChangeLayer >= 0 ? buff.isChangeLayer : OthersLayer);
        }
    }

    void PutOnBody(BuffInfo buff)
    {
        if (buff.Effects is [var slot, ..] && Ower.BuffEffect[slot] == null)
            Hang(buff, slot, Ower.Transform);
    }

    SceneObject? Hang(BuffInfo buff, int slot, Transform? parent)
    {
        if (parent is null || EffectIn(slot, buff) is not { } effect)
            return null;

        var place = effect.Transform;
        place.SetParent(parent, keepWorld: false);
        place.LocalPosition = IsSet(buff.Position) ? buff.Position : Vector3.Zero;
        place.LocalScale = IsSet(buff.Scale) ? buff.Scale : Vector3.One;
        place.LocalRotation = Quaternion.Identity;
        return effect;

        static bool IsSet(Vector3 vector) => vector.Z != Survivor_Status.Unset;
    }

    /// <summary>Never one that the pool has hidden: that may wait in the slot of another character.</summary>
    SceneObject? EffectIn(int slot, BuffInfo buff) =>
        Ower.BuffEffect[slot] = Ower.BuffEffect[slot].OrNull() ?? PoolingManager.Effect.Create(buff.BuffName, search: false)?.Owner;

    /// <summary>False when there is nothing ahead that it could stand on.</summary>
    bool PutUpDecoy(BuffInfo buff)
    {
        if (buff.Effects is not [var slot, ..] || Ower.Scarecrow_Pointer is not { } pointer || Character.GroundAhead(pointer) is not { } place
            || EffectIn(slot, buff) is not { } decoy)
            return false;

        (decoy.Transform.Position, decoy.Transform.Rotation) = (place, Ower.Transform.Rotation);
        return true;
    }

    /// <summary>Shows the effects of what runs, as far as stealth lets them be seen, and hides all others.</summary>
    public void ShowEffects()
    {
        for (var slot = 0; slot < Ower.BuffEffect.Length; slot++)
        {
            var isUsed = Buffs.Values.Any(b => b is { isBuffTime: true } && b.Effects.Contains(slot));
            Ower.BuffEffect[slot].OrNull()?.SetActive(isUsed && (!IsUnseen || slot == OpenSlot));
        }
    }

    /// <summary>A buff has begun or ended that changes who sees whom.</summary>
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

        foreach (var other in PoolingManager.Character.GetList().FindAll(c => c.BuffManager.IsUnseen))
            other.BuffManager.ShowBody();
    }

    void ShowBody()
    {
        veiled = Ower.Inven?.CurrentWeapon.OrNull() ?? veiled;
        if (!Ower.IsMine)
            Ower.changeTransparencyCharacter(IsUnseen, Character.MyPlayer.OrNull()?.BuffManager.isBuffTime(Rader) == true ? Glimpse : 0);
        else if (veiled != null)
            PoolingManager.SetSimple_TransShader(veiled, isBuffTime(Stealth));
    }

    /// <summary>A buff ends in the first frame after its time is up.</summary>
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

        // A weapon that is drawn looks as it did when it was put away.
        if (veiled is not null && !Ower.IsMine && Ower.Inven?.CurrentWeapon is { } held && held != veiled)
            ShowBody();
    }

    void End(SurvivorItemType kind, BuffInfo buff)
    {
        buff.Stop();
        ShowChange(kind);
        ShowEffects();
    }

    /// <summary>Ends a buff before its time, with its icon.</summary>
    public void Turn_Off_Buff_Manager(SurvivorItemType T)
    {
        if (Buffs.GetValueOrDefault(T) is { isBuffTime: true } buff)
            End(T, buff);

        if (Ower.IsMine)
            Display?.Buff_IconManager.DeleteIcon(T);
    }

    /// <summary>The character has died. Icons run out by themselves.</summary>
    public void Turn_All_Effects()
    {
        foreach (var (kind, buff) in Buffs)
        {
            if (buff is { isBuffTime: true })
                End(kind, buff);
        }
    }

    /// <summary>A shot or a new life gives the character away.</summary>
    public void Off_Stealth() => Turn_Off_Buff_Manager(Stealth);
}
