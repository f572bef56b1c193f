using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>Items and guns that players find on the map, some of them in boxes.</summary>
public class PickUpTests : SurvivalFixture
{
    /// <summary>The guns that these tests find, by their numbers.</summary>
    const int Shrike = 116, Heron = 130, Merlin = 120, Plover = 136;

    /// <summary>The number of pick-ups on the map.</summary>
    const int PickUpCount = 23;

    static string TakeRequest(SurvivorItemType pickUp, int code, byte grade = 0) =>
        Sent(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, OwnId, (int)pickUp, code, grade);

    [Fact]
    public void The_start_message_is_applied_once_except_for_the_player_s_own_items()
    {
        Assert.Equal("15/16", Display.uiPlayerCount.Value);
        Assert.Equal("X 2", Display.uiPostionText.Value);
        Assert.Equal(100, Status.GetMagneticRadius());
        Assert.Equal(PickUpCount, Match.SurvivorItems.Count);
        // There are five slots. Survivor_UseItemManager.Init hides the other two of the seven buttons.
        Assert.Equal([0, 1, 2, -1, 3, 4, -1], Display.UseSkillBox.UseButton.Select(b => b.slot_Num));
        Assert.Equal("TERN", Own.Inven!.CurrentWeapon!.OriginName);
        Assert.Equal(Match.Survivor_Player_Spawn_Position[9].Position, Other.Transform.Position);

        // Each pick-up is at the point with the number of its type, so (int)Potion is also the potion's point.
        // Nine players are left, and this potion is gone. The repeated start message only adds its two potions.
        const int players = 16, playersLeft = 9, isGone = 1, noItem = 0;
        const byte noGrade = 0;
        SendFromMatch(NG_GAME_PROTOCOL_USER_COUNT_NOTICE, players, playersLeft);
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, isGone, OtherId, (int)Potion, noItem, noGrade);
        SendInitialState(radius: 50);
        Assert.Equal("9/16", Display.uiPlayerCount.Value);
        Assert.Equal("X 4", Display.uiPostionText.Value);
        Assert.Equal(100, Status.GetMagneticRadius());
        Assert.False(Match.isSurvivorBoxSurvivor((int)Potion));

        // The potion's point gets a gold box and uses the same object. A point that the map doesn't have is skipped.
        var taken = Match.SurvivorItems[(int)Potion];
        const short count = 2;
        const int noSuchPoint = 5000;
        SendFromMatch(NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE, count, (int)Potion, (int)GoldBox, noSuchPoint, (int)Stun);
        Assert.True(taken.Owner.Active);
        Assert.Equal(GoldBox, taken.Item_type);
        Assert.Equal(PickUpCount, Match.SurvivorItems.Count);
        Assert.Same(taken.Boxes[^1], Assert.Single(taken.Boxes, b => b.Active));
    }

    [Fact]
    public void Item_buttons_show_the_letters_of_a_French_keyboard()
    {
        const int count = 7;
        (Player.Layout[Key.Q], Player.Layout[Key.Z]) = ('A', 'W');
        Display.SetSkillBox(count);
        Host.Step();
        Assert.Equal("A F W V B T N", string.Join(' ', Display.UseSkillBox.UseButton.Select(b => b.KeyName.Value)));
    }

    [Fact]
    public void A_single_item_is_requested_at_once_and_used_by_its_slot()
    {
        Open(Rader, Code(Rader));
        Assert.Equal([TakeRequest(Rader, Code(Rader))], Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Assert.False(Match.isSurvivorBoxSurvivor((int)Rader) || Display.GetButton.IsShown);

        // There are five slots, and the first one is taken. A resurrection needs none, and the last item finds none.
        SendTaken(OwnId, Rader, Code(Rader));
        foreach (var kind in (SurvivorItemType[])[Stun, Immune, Resurrection, Teleport, Nuclear])
            Find(OwnId, Code(kind));

        Assert.Equal([Shield, Rader, Stun, Non, Immune, Teleport, Non],
            Display.UseSkillBox.UseButton.Select(b => b.MyType));
        Assert.Equal("X 1", Display.uiResurection.Value);

        // The fourth item is used once. The message has room for a place, which this item doesn't need.
        const int fourthSlot = 3;
        const float x = 0, y = 0, z = 0;
        Press(Key.V);
        Press(Key.V);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_USE_SKILL_REQ, OwnId, fourthSlot, x, y, z)],
            Datagrams(NG_GAME_PROTOCOL_USE_SKILL_REQ));

        // A stunned player can't use anything.
        SendFromMatch(NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, OtherId, OwnId);
        Press(Key.Q);
        Display.UseSkillBox.UseButton[0].OnClick_UseButton();
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_USE_SKILL_REQ));
    }

    [Fact]
    public void With_full_slots_an_item_stays_where_it_is_but_a_potion_is_taken()
    {
        // There are five slots, and the first one is taken.
        foreach (var kind in (SurvivorItemType[])[Stun, Immune, Teleport, Nuclear])
            Find(OwnId, Code(kind));

        Open(Rader, Code(Rader));
        Assert.True(Match.isSurvivorBoxSurvivor((int)Rader) && Display.GetButton.IsShown);
        Assert.True(Display.MessageBox.Owner.IsShown);
        Open(Potion, Code(Potion));
        Assert.Equal([TakeRequest(Potion, Code(Potion))], Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
    }

    /// <summary>The server puts items into its slots in this order too.</summary>
    [Fact]
    public void Pick_ups_are_requested_one_after_another_and_each_answer_counts_once()
    {
        Open(Stun, Code(Stun));
        Assert.Equal([TakeRequest(Stun, Code(Stun))], Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Open(Immune, Code(Immune));
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));

        SendTaken(OwnId, Stun, Code(Stun));
        Host.Step();
        Assert.Equal([TakeRequest(Immune, Code(Immune))], Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        SendTaken(OwnId, Immune, Code(Immune));
        SendTaken(OwnId, Immune, Code(Immune));
        SendTaken(OwnId, Stun, Code(Stun));
        Assert.Equal([Shield, Stun, Immune, Non, Non],
            Display.UseSkillBox.UseButton.Where(b => b.Owner.Active).Select(b => b.MyType));
    }

    [Fact]
    public void Ammunition_disappears_for_good_although_it_is_never_requested()
    {
        Open(Bullet, Code(Bullet));
        Host.Run(5);
        Assert.False(Match.isSurvivorBoxSurvivor((int)Bullet));
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
    }

    [Fact]
    public void New_slots_replace_the_items_of_the_old_ones()
    {
        const int slotCount = 6, newPotions = 1;
        SendFromMatch(NG_GAME_PROTOCOL_USER_ITEM_SKILL_INIT_NOTICE, slotCount, NoItem, Code(Stun), NoItem, NoItem,
            NoItem, NoItem, newPotions);
        // The shield from the start is gone, and an item always takes the first free slot.
        Assert.Equal([Stun, Non, Non, Non, Non, Non],
            Display.UseSkillBox.UseButton.Where(b => b.Owner.Active).Select(b => b.MyType));
        Assert.Equal("X 3", Display.uiPostionText.Value);
    }

    [Fact]
    public void An_answer_for_another_pick_up_or_without_codes_does_nothing()
    {
        GoTo(Stun);
        SendContents(Rader, Code(Rader));
        SendContents(Stun);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Assert.True(Match.isSurvivorBoxSurvivor((int)Rader) && Match.isSurvivorBoxSurvivor((int)Stun));
    }

    [Fact]
    public void Pick_ups_taken_by_others_elsewhere_do_not_cancel_a_request()
    {
        GoTo(GoldBox);
        Press(Key.G);
        SendTaken(OtherId, Rader, Code(Rader));
        SendContents(GoldBox, Code(Stun));
        Assert.True(Display.GetGoldBox.Owner.Active);
    }

    /// <summary>A player has taken a pick-up.</summary>
    static void SendTaken(ushort id, SurvivorItemType pickUp, int code, byte grade = 0)
    {
        const int success = 0;
        SendFromMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, success, id, (int)pickUp, code, grade);
    }

    [Fact]
    public void A_double_click_stops_the_reels_but_takes_no_prize()
    {
        Open(WoodBox, Code(Immune), Code(Stun), Code(Potion));
        Host.Run(1);
        var reel = (UiRect)Display.GetItemBox.MyItemList[1].Transform;
        Player.PointAt(reel.ToScreen(new Vector2(reel.MinX + reel.MaxX, reel.MinY + reel.MaxY) / 2));
        for (var i = 0; i < 2; i++)
        {
            Press(Key.MouseLeft);
            Host.Run(0.1);
        }

        Assert.False(Display.GetItemBox.isSlotTime);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Host.Run(0.6);
        Press(Key.MouseLeft);
        Host.Run(0.1);
        Assert.NotEmpty(Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
    }

    [Fact]
    public void Reels_stop_one_by_one_and_the_key_that_takes_a_prize_does_not_change_the_weapon()
    {
        const int stopHint = 7613, takeHint = 7617;
        // There are three reels, so the fourth gun is ignored.
        Open(MainWeapone, Shrike, Heron, Merlin, Shrike);
        var reels = Display.GetWeaponeBox.MyItemList;
        Host.Run(2.5);
        Assert.Equal([false, true, true], reels.Select(r => r.isStartSlot));
        Assert.False(Display.GetButton.IsShown);
        Assert.Equal(TLanguageManager.GetText(stopHint), Display.GetWeaponeBox.Hint.Value);

        // The key stops the other reels, and each shows the picture of its prize.
        Press(Key.Digit2);
        Assert.Equal(TLanguageManager.GetText(takeHint), Display.GetWeaponeBox.Hint.Value);
        Assert.Equal(["SHRIKE 5", "HERON 50", "MERLIN 3"], reels.Select(r => r.ItemName.Value));
        Assert.All(reels,
            r => Assert.Equal(0, r.SlotLine.LocalPosition.Y + r.ImageList[r.MyNum].Transform.LocalPosition.Y, 0.01f));

        Press(Key.Digit2);
        Assert.Equal([TakeRequest(MainWeapone, Heron)],
            Datagrams().FindAll(d =>
                NameOf(d) is "NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ" or "NG_GAME_PROTOCOL_INPUT_REQ"));
        Assert.False(Display.IsBoxOpen || FreePointer.AnyShown);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Reels_show_no_weapons_that_nobody_can_own(bool isMain)
    {
        // The reels choose at random what they show.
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

        const int fullMagazine = 6;
        Open(SubWeapone, Plover);
        Press(Key.Digit1);
        Press(Key.Digit1);
        Assert.Equal([TakeRequest(SubWeapone, Plover, grade: 3)], Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Find(OwnId, Plover, grade: 3);
        Assert.Equal((fullMagazine, 3), (gun.CurrentMagazine, gun.enchantGrade));

        // The gun is reloaded even while the player holds the knife.
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon3, true, false);
        Host.Run(2);
        Assert.NotSame(gun, Own.Inven.CurrentWeapon);
        gun.CurrentMagazine = gun.ExtraBullet = 0;
        Find(OwnId, Plover, grade: 4);
        Assert.Equal(fullMagazine, gun.CurrentMagazine);
    }

    /// <summary>Some servers confirm the grade that the client asks for, even beyond the last one.</summary>
    [Fact]
    public void Finding_a_gun_of_the_top_grade_again_changes_nothing()
    {
        const byte topGrade = 10;
        const int fullMagazine = 30 + 10;
        foreach (var grade in (byte[])[topGrade, topGrade + 1])
        {
            Find(OwnId, Shrike, grade);
            var gun = Own.Inven!.Weapons[MatchSlot.Primary]!;
            Assert.Equal((fullMagazine, topGrade), (gun._Data.Magazine, gun.enchantGrade));
            Assert.Equal("+ 10", InGameUI.instance!.weaponInfoUI.ShowEnchant[MatchSlot.Primary].Value);
        }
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
        Assert.Equal(canBeTaken ? [TakeRequest(box, Code(Immune))] : [],
            Datagrams(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ));
        Assert.Equal(!canBeTaken, Display.IsBoxOpen);
    }

    [Fact]
    public void A_box_is_offered_to_a_player_who_runs_past_it()
    {
        Own.SetPosition(Match.SurvivorItems[(int)MainWeapone].Transform.Position + Vector3.UnitX * 2);
        Host.Run(0.1);
        Assert.True(Display.GetButton.IsShown);
    }

    [Fact]
    public void A_box_closes_when_the_player_leaves_or_another_one_takes_it()
    {
        Open(WoodBox, Code(Immune), Code(Stun), Code(Potion));
        GoTo(Potion);
        Assert.False(Display.IsBoxOpen);

        Open(WoodBox, Code(Immune), Code(Stun), Code(Potion));
        Press(Key.Escape);
        Assert.False(Display.IsBoxOpen || InGameUI.instance!.optionUI.exitPopup.Active);

        Open(MainWeapone, Shrike, Heron, Merlin);
        SendTaken(OtherId, MainWeapone, Heron, grade: 1);
        Host.Run(2);
        Assert.False(Display.IsBoxOpen || Display.GetButton.IsShown);
        Assert.Equal("HERON 50", Other.Inven!.CurrentWeapon!.OriginName);
        Assert.Equal("TERN", Own.Inven!.CurrentWeapon!.OriginName);
    }

    [Fact]
    public void Grenades_are_counted_in_their_slots()
    {
        // The fragmentation grenade has two numbers.
        const int frag = 109, otherNumberOfFrag = 10, smoke = 16;
        Array.Clear(Own.Inven!.Weapons, MatchSlot.FirstGrenade, 3);
        foreach (var code in (int[])[otherNumberOfFrag, frag, smoke])
            Find(OwnId, code);

        // Two fragmentation grenades, no flash grenade and one smoke grenade.
        Assert.Equal([2, null, 1], Own.Inven.Weapons[MatchSlot.FirstGrenade..].Select(w => w?.CurrentMagazine));
    }

    [Fact]
    public void A_used_button_gets_a_new_item_only_after_the_server_has_answered()
    {
        SurvivorItemType ItemOn(int button) => Display.UseSkillBox.UseButton[button].MyType;

        // The server still has the shield in the first slot, so it puts the next item into the second one.
        Press(Key.Q);
        Find(OwnId, Code(Stun));
        Assert.Equal((Non, Stun), (ItemOn(0), ItemOn(1)));

        const int success = 0;
        SendFromMatch(NG_GAME_PROTOCOL_USE_SKILL_ACK, success, OwnId, Code(Shield), 0f);
        Find(OwnId, Code(Reflex));
        Assert.Equal((Reflex, Stun), (ItemOn(0), ItemOn(1)));

        // The message to everybody doesn't follow, so the shield takes effect without it.
        Host.Run(1);
        Assert.True(Own.BuffManager.isBuffTime(Shield));
    }

    /// <summary>What the number in the answer means is different on other servers.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void An_item_takes_effect_once_when_the_server_tells_everybody_whatever_it_has_answered(float delay)
    {
        const int otherResult = 1;
        Press(Key.Q);
        SendFromMatch(NG_GAME_PROTOCOL_USE_SKILL_ACK, otherResult, OwnId, Code(Shield), 0f);
        Host.Run(delay);
        Assert.False(Own.BuffManager.isBuffTime(Shield));
        const float duration = 2;
        Buff(OwnId, Shield, duration);
        Assert.True(Own.BuffManager.isBuffTime(Shield));
        Host.Run(duration + 0.1);
        Buff(OwnId, Shield, duration);
        Assert.False(Own.BuffManager.isBuffTime(Shield));
    }

    [Fact]
    public void Two_equal_items_are_used_in_the_order_in_which_the_player_wanted()
    {
        const int answer = 0, firstSlot = 0, secondSlot = 1;
        Find(OwnId, Code(Shield));
        Press(Key.F);
        Press(Key.Q);
        Assert.Equal([Use(secondSlot)], Datagrams(NG_GAME_PROTOCOL_USE_SKILL_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_USE_SKILL_ACK, answer, OwnId, Code(Shield), 0f);
        // A copy of the answer must not count for the other item.
        SendFromMatch(NG_GAME_PROTOCOL_USE_SKILL_ACK, answer, OwnId, Code(Shield), 0f);
        Host.Step();
        Assert.Equal([Use(firstSlot)], Datagrams(NG_GAME_PROTOCOL_USE_SKILL_REQ));

        static string Use(int slot) => Sent(NG_GAME_PROTOCOL_USE_SKILL_REQ, OwnId, slot, 0f, 0f, 0f);
    }

    [Fact]
    public void A_potion_is_only_used_when_it_helps_and_the_server_counts_it()
    {
        // It doesn't help a healthy player.
        Press(Key.H);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_USE_ITEM_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OtherId, OwnId, 30, "TERN");
        Press(Key.H);
        var potion = Code(Potion);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_USE_ITEM_REQ, OwnId, potion)], Datagrams(NG_GAME_PROTOCOL_USE_ITEM_REQ));

        // The server tells everybody how many potions and hit points a player has now.
        const int success = 0, potionsLeft = 1, hp = 80, otherHp = 55;
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OtherId, potion, 8, otherHp);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_ACK, success, OwnId, potion, potionsLeft, hp);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OwnId, potion, potionsLeft, hp);
        Assert.Equal(hp, InGameUI.instance!.hpUI.CurrentHp);
        Assert.Equal(otherHp, Other.Status.Current.HP);
        Assert.Equal("X 1", Display.uiPostionText.Value);
        // A potion works at once, so it has no icon.
        Assert.Empty(Display.Buff_IconManager.ShowList);
    }

    /// <summary>The player presses the key again before the server has told everybody about the first potion.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_potions_in_a_row_are_both_counted(bool isFirstNoticeLost)
    {
        const int success = 0, hp = 60;
        var potion = Code(Potion);
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OtherId, OwnId, 90, "TERN");
        Press(Key.H);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_ACK, success, OwnId, potion, 1, hp);
        Press(Key.H);
        if (!isFirstNoticeLost)
            SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OwnId, potion, 1, hp);

        Host.Run(RequestRules.RepetitionTime + 0.1);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_ACK, success, OwnId, potion, 0, hp);
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OwnId, potion, 0, hp);
        Assert.Equal("X 0", Display.uiPostionText.Value);
    }

    [Fact]
    public void A_player_with_only_a_knife_can_take_the_weapon_of_a_dead_player()
    {
        const string knife = "TERN", gun = "KESTREL 7";
        Assert.Equal(knife, Own.Inven!.CurrentWeapon!.OriginName);
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)ALLAROUND_PACKET_ID.PickUp, OwnId, OtherId, gun);
        Host.Run(3);
        Assert.Equal(gun, Own.Inven.CurrentWeapon!.OriginName);
        Assert.Equal(knife, Own.Inven.Weapons[MatchSlot.Melee]!.OriginName);
        Assert.Empty(Errors);
    }
}
