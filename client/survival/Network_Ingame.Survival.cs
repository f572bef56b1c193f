using static Ironveil.Client.IngameProtocol;

namespace Ironveil.Client;

// Server messages about a survival match: items, players and the zone.
public partial class Network_Ingame
{
    /// <summary>
    /// The grenades that can be found, in the order of their slots. In survival, flash grenades are in the slot
    /// <see cref="MatchSlot.Smoke"/>, and smoke grenades in <see cref="MatchSlot.Flash"/>.
    /// </summary>
    static readonly string[] FoundGrenades = [GrenadeRules.Frag, GrenadeRules.Flash, GrenadeRules.Smoke];

    static Survivor_Status Survival => Survivor_Status.instance;

    static MIniSurvivorScoreUI? SurvivalDisplay => MIniSurvivorScoreUI.Current;

    static MessageHandlers SurvivalMessages() => new()
    {
        { NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE, GameServer_Platform_Spawn_item_Notice },
        { NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, GameServer_Platform_Get_item_Ack },
        { NG_GAME_PROTOCOL_USER_COUNT_NOTICE, GameServer_Platform_Survivor_User_Xount_Notice },
        { NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE, GameServer_Platform_Magnetic_Field_info_Notice },
        { NG_GAME_PROTOCOL_USE_ITEM_ACK, GameServer_Platform_Use_Item_Ack },
        { NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK, GameServer_Platform_Get_Box_item_Ack },
        { NG_GAME_PROTOCOL_USE_SKILL_ACK, GameServer_platform_Use_skill_ack },
        { NG_GAME_PROTOCOL_USE_SKILL_NOTICE, GameServer_platform_Use_skill_notice },
        { NG_GAME_PROTOCOL_USE_ITEM_NOTICE, GameServer_platform_Use_Item_Notice },
        { NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, GameServer_platform_user_hit_Stun_notice },
        { NG_GAME_PROTOCOL_USER_ITEM_SKILL_INIT_NOTICE, GameServer_platform_user_item_skill_init_notice },
    };

    /// <summary>The initial state of the match. Shared data is only stored if it isn't known yet.</summary>
    static void GameServer_Survival_Info_Init_Notice(Packet packet)
    {
        const int minKitLength = 10;
        packet.Read(out ushort players);
        if (!packet.CanHold(players, minKitLength))
            return;

        for (; players > 0; players--)
        {
            packet.Read(out ushort id);
            ReadKit(packet, id == UserInfo.instance.myStats.lobbyuserData.id);
        }

        packet.Read(out ushort spawns);
        ReadSpawns(packet, spawns, isUsed: Ingame.Instance.OrNull() is { SurvivorItems.Count: 0 });
        var isFirst = Survival.GetCurrent_Player_count() <= 0 || Survival.GetMax_Player_count() <= 0;
        ReadCounts(packet, isUsed: isFirst);
        if (isFirst)
            Survival.CountEarlierDeaths();

        ReadZone(packet, isUsed: Survival.GetMagneticRadius() <= 0);
        ReadCars(packet);
    }

    static List<int> ReadCodes(Packet packet, int count)
    {
        var codes = new List<int>();
        if (!packet.CanHold(count, sizeof(int)))
            return codes;

        for (; count > 0; count--)
        {
            packet.Read(out int code);
            codes.Add(code);
        }

        return codes;
    }

    static void GameServer_platform_user_item_skill_init_notice(Packet packet) => ReadKit(packet, isLocal: true);

    /// <summary>The code for each item button of a player, and the number of potions.</summary>
    static void ReadKit(Packet packet, bool isLocal)
    {
        // An invalid number must not block the frame. Nobody can have more than this.
        const int maxPotions = 1000;
        packet.Read(out int count);
        var codes = ReadCodes(packet, count);
        packet.Read(out int potions);
        if (!isLocal || SurvivalDisplay is not { } display)
            return;

        display.SetSkillBox(count);
        codes.ForEach(display.UseSkillBox.GetItem);
        for (var i = 0; i < Math.Min(potions, maxPotions); i++)
            Survival.AddPotionItem();

        display.SetPotionCount();
    }

    static void GameServer_Platform_Spawn_item_Notice(Packet packet)
    {
        packet.Read(out short count);
        ReadSpawns(packet, count, isUsed: count > 0);
    }

    /// <summary>Pairs of a spawn point and a kind.</summary>
    static void ReadSpawns(Packet packet, int count, bool isUsed)
    {
        var numbers = ReadCodes(packet, count * 2);
        if (!isUsed)
            return;

        Room.Survivor_Items.Clear();
        foreach (var pair in numbers.Chunk(2))
            Room.Survivor_Items[pair[0]] = pair[1];

        Ingame.Instance.OrNull()?.Survivor_Item_Set();
    }

    static void GameServer_Platform_Survivor_User_Xount_Notice(Packet packet) => ReadCounts(packet, isUsed: true);

    static void ReadCounts(Packet packet, bool isUsed)
    {
        packet.Read(out int start);
        packet.Read(out int alive);
        if (!isUsed)
            return;

        Survival.SetCurrent_Player_count(alive);
        Survival.SetMax_Player_count(start);
        InGameUI.instance?.Survivor_User_Check(alive, start);
    }

    static void GameServer_Platform_Magnetic_Field_info_Notice(Packet packet) => ReadZone(packet, isUsed: true);

    static void ReadZone(Packet packet, bool isUsed)
    {
        packet.Read(out float radius);
        packet.Read(out float x);
        packet.Read(out float z);
        if (isUsed)
            Survival.SetMagnetic(x, z, radius);
    }

    static void GameServer_Platform_Get_Box_item_Ack(Packet packet)
    {
        packet.Read(out int result);
        if (result != 0)
            return;

        packet.Read(out int pos);
        packet.Read(out ushort count);
        InGameUI.instance?.Open_Box_Item(ReadCodes(packet, count), pos);
    }

    /// <summary>
    /// Somebody has picked something up, or has failed to. In both cases the pick-up is gone. A late answer to the
    /// local player, or a copy, changes nothing: there may be a new pick-up in the same place.
    /// </summary>
    static void GameServer_Platform_Get_item_Ack(Packet packet)
    {
        packet.Read(out int result);
        packet.Read(out ushort id);
        packet.Read(out int pos);
        packet.Read(out int code);
        packet.Read(out byte grade);
        var isOwn = id == MyCharacter?.Id;
        if (isOwn && (InGameUI.instance?.EndTaking(pos) == false || !Survival.IsNewReward(pos)))
            return;

        Ingame.Instance.OrNull()?.OffSurvivorItem(pos);
        if (result != 0 || InGameReceive.Find(id) is not { } finder)
            return;

        // The code is that of an item or a weapon. AddToInventory ignores weapons, and GiveWeapon ignores items.
        if (finder.IsMine)
            AddToInventory(code);

        GiveWeapon(finder, WeaponCidOf(code), grade);
    }

    /// <summary>
    /// Weapons are reported by their CID, but the three grenades also by the number in their ITEMCODE, such as A010.
    /// </summary>
    static int WeaponCidOf(int code) => code switch
    {
        10 => 109,
        15 => 114,
        16 => 115,
        _ => code,
    };

    static void AddToInventory(int code)
    {
        switch (SurvivorCodes.KindOf(code))
        {
            case SurvivorItemType.Resurrection:
                Survival.AddResurrectionItem();
                SurvivalDisplay?.SetResurrectionItemCount();
                break;
            case SurvivorItemType.Potion:
                Survival.AddPotionItem();
                SurvivalDisplay?.SetPotionCount();
                break;
            default:
                SurvivalDisplay?.UseSkillBox.GetItem(code);
                break;
        }

        SurvivalDisplay?.GetItemButtonOn(isOn: false, Image: null, SurvivorItemType.Non);
    }

    static void GiveWeapon(Character finder, int cid, byte grade)
    {
        if (finder.Inven is not { } inventory || ItemLook.WeaponCell(cid, "NAME") is not { Length: > 0 } name)
            return;

        var group = CSVManager.ToInt(ItemLook.WeaponCell(cid, "GROUP"));
        var tableSlot = CSVManager.ToInt(ItemLook.WeaponCell(cid, "SLOT"));
        switch (ItemRules.ClassOf(group, tableSlot))
        {
            case weaponType.AssaultRifle or weaponType.SniperRifle or weaponType.MachineGun:
                GiveGun(finder, inventory, name, MatchSlot.Primary, grade);
                break;
            case weaponType.SecondaryWeapon:
                GiveGun(finder, inventory, name, MatchSlot.Secondary, grade);
                break;
            case weaponType.ThrowingWeapon when FoundGrenades.Contains(name):
                GiveGrenade(finder, inventory, name, MatchSlot.FirstGrenade + Array.IndexOf(FoundGrenades, name));
                break;
        }
    }

    /// <summary>
    /// Finding the same gun again refills it, even while another weapon is in the hand. The client asks for one grade
    /// more each time, and some servers agree. But there is no bonus beyond the top grade.
    /// </summary>
    static void GiveGun(Character finder, Inventory inventory, string name, int slot, byte grade)
    {
        grade = Math.Min(grade, ItemRules.TopGrade);
        if (inventory.Weapons[slot].OrNull() is { } held && held.OriginName == name)
        {
            held.InitBullet();
        }
        else
        {
            inventory.Set(name, slot, grade);
            inventory.Receive(KeyEvent.Weapon1 + slot);
        }

        if (inventory.Weapons[slot].OrNull() is not { } gun)
            return;

        var isNewGrade = gun.enchantGrade != grade;
        gun.enchantGrade = grade;
        // Only primary weapons get extra rounds for their grade.
        if (slot == MatchSlot.Primary)
            gun.Enchat_Change(grade);

        if (!finder.IsMine)
        {
            // The server says it again a few times. Another glow would show where an invisible player is.
            if (isNewGrade)
                gun.OnEffectSet_1(grade);

            return;
        }

        InGameUI.instance?.SetWeaponeEnchantText(slot, grade);
        inventory.SetUI();
        // Despite their names, these methods and UseBomb below count what was picked up.
        if (slot == MatchSlot.Primary)
            Survival.UseMainWeapone();
        else
            Survival.UseSubWeapone();
    }

    static void GiveGrenade(Character finder, Inventory inventory, string name, int slot)
    {
        var count = inventory.Weapons[slot].OrNull()?.CurrentMagazine;
        if (count is null)
            inventory.Set(name, slot, enchant_grade: 0);
        else if (count <= 0)
            (inventory.Weapons[slot] as Grenade)?.ResetInit();

        if (inventory.Weapons[slot].OrNull() is not { } grenade)
            return;

        grenade.CurrentMagazine = (count ?? 0) + 1;
        if (!finder.IsMine)
            return;

        inventory.SetUI();
        // The display has no index for the knife.
        inventory.WeaponUI?.SetBulletCount(grenade, slot - 1);
        Survival.UseBomb();
    }

    /// <summary>
    /// The answer to the player who has drunk a potion. Only the following message to everybody removes the potion.
    /// </summary>
    static void GameServer_Platform_Use_Item_Ack(Packet packet)
    {
        packet.Read(out int _);
        var (user, kind, potionsLeft, hp) = ReadUse(packet);
        if (user is null || kind != SurvivorItemType.Potion)
            return;

        var isLate = user.IsMine && SurvivalDisplay is { } display
            && !display.PotionRequest.Answer(display, RemovePotion);
        if (!isLate)
            Heal(user, potionsLeft, hp);
    }

    static void RemovePotion()
    {
        Survival.subtractionPotionItem();
        SurvivalDisplay?.SetPotionCount();
    }

    /// <summary>Somebody has used an item, perhaps the local player.</summary>
    static void GameServer_platform_Use_Item_Notice(Packet packet)
    {
        var (user, kind, potionsLeft, hp) = ReadUse(packet);
        if (user is null || kind is not (SurvivorItemType.Potion or SurvivorItemType.Resurrection))
            return;

        var isLate = user.IsMine && kind == SurvivorItemType.Potion && SurvivalDisplay?.PotionRequest.End() == false;
        if (isLate)
            return;

        user.DoSurvivor_Item(kind);
        if (kind != SurvivorItemType.Potion)
            return;

        if (user.IsMine)
            RemovePotion();

        Heal(user, potionsLeft, hp);
    }

    static (Character? User, SurvivorItemType Kind, int PotionsLeft, int Hp) ReadUse(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int code);
        packet.Read(out int potionsLeft);
        packet.Read(out int hp);
        return (InGameReceive.Find(id), SurvivorCodes.KindOf(code), potionsLeft, hp);
    }

    static void Heal(Character user, int potionsLeft, int hp)
    {
        // The message may be older than the player's death.
        if (user.HasDied)
            return;

        user.Status.Current.HP = hp;
        if (!user.IsMine)
            return;

        InGameUI.instance?.hpUI.UpHPBar(hp);
        SurvivalDisplay?.Get_UseItem(SurvivorCodes.CodeOf(SurvivorItemType.Potion), potionsLeft);
    }

    /// <summary>The answer to the player who has used an item. A message to everybody follows.</summary>
    static void GameServer_platform_Use_skill_ack(Packet packet)
    {
        packet.Read(out int result);
        packet.Read(out ushort _);
        packet.Read(out int code);
        packet.Read(out float _);
        SurvivalDisplay?.UseSkillBox.Answer(SurvivorCodes.KindOf(code), isUsed: result == 0);
    }

    static void GameServer_platform_Use_skill_notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int slot);
        packet.Read(out int code);
        packet.Read(out float time);
        var kind = SurvivorCodes.KindOf(code);
        var isLate = id == MyCharacter?.Id && SurvivalDisplay?.UseSkillBox.EndUse(slot, kind) == false;
        if (isLate)
            return;

        var isTimed = kind is not (SurvivorItemType.Non or SurvivorItemType.Bullet or SurvivorItemType.Potion);
        if (kind == SurvivorItemType.Resurrection)
            InGameReceive.Find(id)?.DoSurvivor_Item(kind);
        else if (isTimed && float.IsFinite(time))
            InGameReceive.Find(id)?.DoSurvivor_Item(kind, slot, time);
    }

    static void GameServer_platform_user_hit_Stun_notice(Packet packet)
    {
        packet.Read(out ushort attacker);
        packet.Read(out ushort victim);
        if (InGameReceive.Find(victim) is not { } stunned)
            return;

        var player = InGameReceive.Find(attacker) is { IsMine: true } own ? own : null;
        // The server says it again, but that must not make it last longer. The first message has ended the buff of the
        // attacker, and the others get the repeated one without an attacker.
        var isRepeated = attacker == 0 || player?.BuffManager.isBuffTime(SurvivorItemType.Stun) == false;
        if (!isRepeated || !stunned.BuffManager.isBuffTime(SurvivorItemType.Stuning))
            stunned.DoSurvivor_Item(SurvivorItemType.Stuning);

        player?.BuffManager.Turn_Off_Buff_Manager(SurvivorItemType.Stun);
    }
}
