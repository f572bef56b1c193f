using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Client;

/// <summary>The row of icons for the local player's buffs.</summary>
public class Survivor_BuffIconManager : Component
{
    /// <summary>All created icons, for reuse.</summary>
    readonly List<Survivor_BuffIcon> MyList = [];

    /// <summary>The template of an icon.</summary>
    public Survivor_BuffIcon IconEffect = null!;

    /// <summary>The visible icons in order.</summary>
    public List<Survivor_BuffIcon> ShowList { get; } = [];

    /// <summary>Adds an icon for a buff. Items without a duration get none.</summary>
    /// <param name="Time">The duration in seconds.</param>
    public void GetIconBuff(SurvivorItemType T, float Time)
    {
        var hasNoDuration = T is <= Resurrection or Potion or Bomb or (>= Changesafezone and <= GoldBox);
        if (hasNoDuration)
            return;

        var icon = GetIconBuffItem();
        icon.Owner.SetActive(true);
        // Despite its name, this moves the icon to that place in the row.
        icon.GetMyNum(ShowList.Count);
        icon.SetIcon(T, Time);
        ShowList.Add(icon);
    }

    /// <summary>Returns an unused icon, or creates one.</summary>
    Survivor_BuffIcon GetIconBuffItem()
    {
        if (MyList.Find(i => !i.Owner.Active) is { } idle)
            return idle;

        var icon = SceneObject.Copy(IconEffect, Transform);
        icon.Transform.LocalScale = Vector3.One;
        icon.GetManager(this);
        MyList.Add(icon);
        return icon;
    }

    public void DeleteIcon(SurvivorItemType T) => ShowList.Find(i => i.MyType == T)?.deleteMyself();

    /// <summary>Closes the gap left by an icon.</summary>
    public void DeleteAndReset(int num)
    {
        ShowList.RemoveAll(i => i.MyNum == num);
        for (var i = 0; i < ShowList.Count; i++)
            ShowList[i].GetMyNum(i);
    }
}
