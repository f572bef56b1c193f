namespace Ironveil.Client;

// The pick-ups of a survival match.
public partial class Ingame
{
    /// <summary>All pick-ups of this match by spawn point. A pick-up that was taken is hidden.</summary>
    public Dictionary<int, SurvivorItem> SurvivorItems { get; } = [];

    /// <summary>Creates the pick-ups listed in the room's table, and clears the table.</summary>
    public void Survivor_Item_Set()
    {
        if (!Util.IsSurvivorMode() || Room.Survivor_Items.Count == 0)
            return;

        SurvivorItem ??= ResourceManager.Instance.Load<SceneObject>("Character/SurvivorItem");
        foreach (var (pos, kind) in Room.Survivor_Items)
        {
            var item = SurvivorItems.GetValueOrDefault(pos) ?? MakeItem(pos);
            if (item is null)
                continue;

            item.Owner.SetActive(true);
            item.SetItem((SurvivorItemType)kind, pos);
        }

        Room.Survivor_Items.Clear();
    }

    SurvivorItem? MakeItem(int pos)
    {
        var spawnPoint = Survivor_Item_Spawn_Position.ElementAtOrDefault(pos);
        if (spawnPoint is null || SurvivorItem is not { } template)
            return null;

        var copy = SceneObject.Copy(template);
        copy.Name = template.Name;
        copy.Transform.Position = spawnPoint.Position;
        copy.Transform.Rotation = spawnPoint.Rotation;
        var item = copy.Get<SurvivorItem>()!;
        SurvivorItems[pos] = item;
        return item;
    }

    /// <summary>Called when somebody has taken a pick-up.</summary>
    public void OffSurvivorItem(int pos)
    {
        if (!SurvivorItems.TryGetValue(pos, out var item))
            return;

        // The local player may be next to another pick-up and waiting for its content.
        if (ingameUI.OrNull() is { } display && display.Survivoe_Item_pos == pos)
            display.Off_Survivor_Item();

        item.Owner.SetActive(false);
        foreach (var panel in MIniSurvivorScoreUI.Current?.Panels ?? [])
        {
            if (panel.pos == pos)
                panel.TurnOff_Randombox();
        }
    }

    public bool isSurvivorBoxSurvivor(int pos) => SurvivorItems.GetValueOrDefault(pos) is { Owner.Active: true };

    public SurvivorItemType getBoxType(int pos) =>
        SurvivorItems.GetValueOrDefault(pos)?.Item_type ?? SurvivorItemType.Non;

    /// <summary>
    /// The spawn slot that the lobby server assigned to a player. Each match calls this once, which lowers the slot by
    /// one for the next match in the same room. The local server assigns none.
    /// </summary>
    /// <param name="original_pos">Returned if the lobby server assigned none.</param>
    public byte Survivor_CharacterPos(int key, byte original_pos)
    {
        const int firstSlot = 1, lastSlot = 15;
        var slot = Room.Survivor_User_Position.GetValueOrDefault(key);
        if (slot is < firstSlot or > lastSlot)
            return original_pos;

        Room.Survivor_User_Position[key]--;
        return slot;
    }
}
