using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

public class PickUpTests : SurvivalFixture
{
    /// <summary>The codes of weapons.</summary>
    const int Shrike = 116, Heron = 130, Merlin = 120, Plover = 136;

    [Fact]
    public void The_start_message_is_applied_once_except_for_the_player_s_own_items()
    {
        AssertParts.Equal(("15/16", "X 2", 100, 23), (Display.uiPlayerCount.Value, Display.uiPostionText.Value,
            Status.GetMagneticRadius(), Match.SurvivorItems.Count));
        Assert.Equal([0, 1, 2, -1, 3, 4, -1], Display.UseSkillBox.UseButton.Select(b => b.slot_Num));
        Assert.Equal("TERN", Own.Inven!.CurrentWeapon!.OriginName);
        Assert.Equal(Match.Survivor_Player_Spawn_Position[9].Position, Other.Transform.Position);

        SendFromMatch(NG_GAME_PROTOCOL_USER_COUNT_NOTICE, 16, 9);
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, 1, OtherId, (int)Potion, 0, (byte)0);
        // Only the local player's two potions are added again.
        Greet(radius: 50);
        AssertParts.Equal(("9/16", "X 4", 100, false), (Display.uiPlayerCount.Value, Display.uiPostionText.Value,
            Status.GetMagneticRadius(), Match.isSurvivorBoxSurvivor((int)Potion)));

        // An object can be used again for another type. A point that the map doesn't have is skipped.
        var taken = Match.SurvivorItems[(int)Potion];
        SendFromMatch(NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE, (short)2, (int)Potion, (int)GoldBox, 5000, (int)Stun);
        Assert.Equal((true, GoldBox, 23), (taken.Owner.Active, taken.Item_type, Match.SurvivorItems.Count));
        Assert.Same(taken.Boxes[^1], Assert.Single(taken.Boxes, b => b.Active));
    }

    [Fact]
    public void A_single_item_is_requested_at_once_and_used_by_its_slot()
    {
        Open(Rader, Code(Rader));
        Assert.Equal([Sent(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, OwnId, (int)Rader, Code(Rader), (byte)0)],
            Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Assert.False(Match.isSurvivorBoxSurvivor((int)Rader) || Display.GetButton.IsShown);

        foreach (var kind in (SurvivorItemType[])[Rader, Stun, Immune, Resurrection, Teleport, Nuclear])
            Find(OwnId, Code(kind));

        Assert.Equal([Shield, Rader, Stun, Non, Immune, Teleport, Non],
            Display.UseSkillBox.UseButton.Select(b => b.MyType));
        Assert.Equal("X 1", Display.uiResurection.Value);
        Press(Key.F4);
        Press(Key.F4);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_USE_SKILL_REQ, OwnId, 3, 0f, 0f, 0f)],
            Datagrams(NG_GAME_PROTOCOL_USE_SKILL_REQ));

        SendFromMatch(NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, OtherId, OwnId);
        Press(Key.F1);
        Display.UseSkillBox.UseButton[0].OnClick_UseButton();
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_USE_SKILL_REQ));
    }

    [Fact]
    public void Reassigned_slots_are_empty()
    {
        SendFromMatch(NG_GAME_PROTOCOL_USER_ITEM_SKILL_INIT_NOTICE, 6, NoItem, Code(Stun), NoItem, NoItem,
            NoItem, NoItem, 1);
        // The potion is added to the two that the player already has.
        Assert.Equal([Stun, Non, Non, Non, Non, Non],
            Display.UseSkillBox.UseButton.Where(b => b.Owner.Active).Select(b => b.MyType));
        Assert.Equal("X 3", Display.uiPostionText.Value);
    }

    [Fact]
    public void An_answer_for_another_pick_up_or_without_codes_does_nothing()
    {
        GoTo(Stun);
        SendFromMatch(NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK, 0, (int)Rader, (ushort)1, Code(Rader));
        SendFromMatch(NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK, 0, (int)Stun, (ushort)0);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Assert.True(Match.isSurvivorBoxSurvivor((int)Rader) && Match.isSurvivorBoxSurvivor((int)Stun));
    }

    [Fact]
    public void Pick_ups_taken_by_others_elsewhere_do_not_cancel_a_request()
    {
        GoTo(GoldBox);
        Press(Key.G);
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, 0, OtherId, (int)Rader, Code(Rader), (byte)0);
        SendFromMatch(NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK, 0, (int)GoldBox, (ushort)1, Code(Stun));
        Assert.True(Display.GetGoldBox.Owner.Active);
    }

    [Fact]
    public void Reels_stop_one_by_one_and_the_key_that_takes_a_prize_does_not_change_the_weapon()
    {
        const int stopTheReels = 7613, takeAPrize = 7617;
        Open(MainWeapone, Shrike, Heron, Merlin, Shrike);
        var reels = Display.GetWeaponeBox.MyItemList;
        Host.Run(2.5);
        Assert.Equal([false, true, true], reels.Select(r => r.isStartSlot));
        Assert.False(Display.GetButton.IsShown);
        Assert.Equal(TLanguageManager.GetText(stopTheReels), Display.GetWeaponeBox.Hint.Value);

        Press(Key.Digit2);
        Assert.Equal(TLanguageManager.GetText(takeAPrize), Display.GetWeaponeBox.Hint.Value);
        Assert.Equal(["SHRIKE 5", "HERON 50", "MERLIN 3"], reels.Select(r => r.ItemName.Value));
        Assert.All(reels,
            r => Assert.Equal(0, r.SlotLine.LocalPosition.Y + r.ImageList[r.MyNum].Transform.LocalPosition.Y, 0.01f));
        Press(Key.Digit2);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, OwnId, (int)MainWeapone, Heron, (byte)0)],
            Datagrams().FindAll(d =>
                NameOf(d) is "NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ" or "NG_GAME_PROTOCOL_INPUT_REQ"));
        Assert.False(Display.IsBoxOpen || FreePointer.AnyShown);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Reels_show_no_weapons_that_nobody_can_own(bool isMain)
    {
        var names = Enumerable.Range(0, 500).Select(_ => SurvivorItem.GetWeaponeCode(isMain)!)
            .Select(code => ItemLook.Cell(CSVManager.CSVList.Weapon, code, "NAME"));
        Assert.Empty(names.Intersect(["M4A1", "BerettaM92F"]));
    }

    [Fact]
    public void Finding_the_same_gun_again_improves_its_grade_and_refills_it()
    {
        Find(OwnId, Plover, grade: 2);
        Host.Run(2);
        var gun = Own.Inven!.CurrentWeapon!;
        Assert.Equal("PLOVER 44", gun.OriginName);
        gun.CurrentMagazine = gun.ExtraBullet = 0;

        Open(SubWeapone, Plover);
        Press(Key.Digit1);
        Press(Key.Digit1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, OwnId, (int)SubWeapone, Plover, (byte)3)],
            Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Find(OwnId, Plover, grade: 3);
        Assert.Equal((6, 3), (gun.CurrentMagazine, gun.enchantGrade));

        // The gun is reloaded even while the player holds the knife.
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon3, true, false);
        Host.Run(2);
        Assert.NotSame(gun, Own.Inven.CurrentWeapon);
        gun.CurrentMagazine = gun.ExtraBullet = 0;
        Find(OwnId, Plover, grade: 4);
        Assert.Equal(6, gun.CurrentMagazine);
    }

    [Fact]
    public void An_open_box_is_not_requested_again_and_closes_with_the_map_on_death()
    {
        Open(WoodBox, Code(Immune), Code(Stun), Code(Potion));
        Press(Key.G);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ));
        Display.OnTouch_MiniMap();

        SendDeath(OtherId, OwnId, killsOfKiller: 1);
        Host.Step();
        Assert.False(Display.IsBoxOpen || Display.MiniMap.Owner.Active);
        Assert.True(Match.isSurvivorBoxSurvivor((int)WoodBox));
    }

    /// <summary>A normal box, which the local server never places, opens but its prizes can't be taken.</summary>
    [Theory]
    [InlineData(WoodBox, true)]
    [InlineData(GoldBox, true)]
    [InlineData(NormalBox, false)]
    public void A_box_contains_a_prize(SurvivorItemType box, bool canBeTaken)
    {
        Open(box, Code(Immune), Code(Stun), Code(Potion));
        // The only reel of the golden box stops after one second, and the last of the others after four.
        Host.Run(box == GoldBox ? 1.1 : 4.1);
        Press(Key.Digit1);
        Assert.Equal(canBeTaken
            ? [Sent(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, OwnId, (int)box, Code(Immune), (byte)0)]
            : [], Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Assert.Equal(!canBeTaken, Display.IsBoxOpen);
    }

    [Fact]
    public void A_box_closes_when_the_player_leaves_or_another_one_takes_it()
    {
        Open(WoodBox, Code(Immune), Code(Stun), Code(Potion));
        GoTo(Potion);
        Assert.False(Display.IsBoxOpen);

        Open(MainWeapone, Shrike, Heron, Merlin);
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, 0, OtherId, (int)MainWeapone, Heron, (byte)1);
        Host.Run(2);
        Assert.False(Display.IsBoxOpen || Display.GetButton.IsShown);
        Assert.Equal(("HERON 50", "TERN"),
            (Other.Inven!.CurrentWeapon!.OriginName, Own.Inven!.CurrentWeapon!.OriginName));
    }

    [Fact]
    public void Grenades_are_counted_in_their_slots()
    {
        // Messages name grenades by their CID or by the number in their item code.
        const int frag = 109, fragToo = 10, smoke = 16;
        Array.Clear(Own.Inven!.Weapons, 3, 3);
        foreach (var code in (int[])[fragToo, frag, smoke])
            Find(OwnId, code);

        Assert.Equal([2, null, 1], Own.Inven.Weapons[3..].Select(w => w?.CurrentMagazine));
    }

    [Fact]
    public void A_potion_is_only_used_when_it_helps_and_the_server_counts_it()
    {
        var potion = Code(Potion);
        Press(Key.H);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_USE_ITEM_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OtherId, OwnId, 30, "TERN");
        Press(Key.H);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_USE_ITEM_REQ, OwnId, potion)], Datagrams(NG_GAME_PROTOCOL_USE_ITEM_REQ));

        // The last two values are the potions that are left, and the new health.
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OtherId, potion, 8, 55);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_ACK, 0, OwnId, potion, 1, 80);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OwnId, potion, 1, 80);
        Assert.Equal((80, 55, "X 1"),
            (InGameUI.instance!.hpUI.CurrentHp, Other.Status.Current.HP, Display.uiPostionText.Value));
        Assert.Empty(Display.Buff_IconManager.ShowList);
    }
}
