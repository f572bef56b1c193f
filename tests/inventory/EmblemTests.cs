using System.Numerics;
using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

public class EmblemTests : InventoryFixture
{
    (int Emblem, int Title) Worn => (User.current_emblem_define_id, User.current_title_define_id);

    static Item_Emblem[] RowsOf(EmblemListView list) => [.. list.UseScrollerView.Content.Owner
        .GetAllBelow<Item_Emblem>(includeHidden: true)
        .Where(row => row.Owner.Active)];

    [Fact]
    public void Owned_emblems_are_listed_first_and_a_second_click_removes_one()
    {
        User.kx_emblem.AddRange([new KX_EMBLEM { define_id = 7 }, new KX_EMBLEM { define_id = 4 }]);
        User.kx_title.Add(new KX_TITLE { define_id = 4 });
        User.current_emblem_define_id = 4;
        User.current_title_define_id = 4;
        Screens.Open<EmbleUI>();
        var screen = Open<EmbleUI>();
        Assert.Equal(((4, 4), "+0.15", "+1%"), (Worn, screen.Stat_speed.Value, screen.Stat_LowerBody.Value));

        var rows = RowsOf(screen.Emble_Scroller_View);
        Assert.Equal([4, 7, 1], rows.Take(3).Select(row => row.itemCode));
        rows[2].TuchEmblem();
        Assert.Equal((4, 4), Worn);
        rows[1].TuchEmblem();
        Assert.Equal([7], rows.Where(row => row.Choose.Active).Select(row => row.itemCode));
        rows[1].TuchEmblem();
        Assert.Equal(((0, 4), false), (Worn, screen.CheckEmblem()));

        Requests();
        screen.OnClose();
        Assert.Equal(["KX_SAVE_MAINEMBLEM_NOTICE " + Hex(0, 4)], Requests());
    }

    [Fact]
    public void A_row_s_name_scrolls_and_is_cleared_with_it()
    {
        User.kx_emblem.Add(new KX_EMBLEM { define_id = 4 });
        User.current_emblem_define_id = 4;
        // One and a half rows are visible.
        var list = Screens.GetUI<EmbleUI>(true)!.Emble_Scroller_View;
        foreach (var part in new[] { (UiRect)list.Transform, (UiRect)list.UseScrollerView.Transform,
            list.UseScrollerView.Viewport })
            part.PlaceFromTopLeft(Vector2.Zero, part.Size with { Y = 400 });

        Screens.Open<EmbleUI>();
        Host.Step();
        var view = list.UseScrollerView;
        var tip = (UiRect)list.tip.Transform;
        var before = tip.LocalPosition.Y;
        Assert.True(tip.Owner.Active);
        view.VerticalPosition = 0.9f;
        Host.Step();
        Assert.InRange(tip.LocalPosition.Y, before + 1, before + 130);
        view.VerticalPosition = 0;
        Host.Step();
        Assert.False(tip.Owner.Active);
    }

    [Fact]
    public void Only_new_emblems_with_a_name_are_announced()
    {
        Screens.Open<EmbleUI>();
        const int unnamed = 999, named = 3;
        SendFromLobby(KX_EMBLEM_ACQUIRE_NOTICE, (byte)0, unnamed, 5);
        Assert.Null(Screens.TopPopup());

        SendFromLobby(KX_EMBLEM_ACQUIRE_NOTICE, (byte)0, named, 5);
        SendFromLobby(KX_TITLE_ACQUIRE_NOTICE, (byte)0, 9, 5);
        var popup = Open<Popup_Emblem_TItle_RewardUI>();
        Assert.Equal(("VETERAN", 9),
            (popup.item_name_text.Value, RowsOf(Open<EmbleUI>().Title_Scroller_View)[0].itemCode));
        popup.CloseUI();

        SendFromLobby(KX_EMBLEM_ACQUIRE_NOTICE, (byte)0, named, 30);
        Assert.Null(Screens.TopPopup());
        Assert.Equal([(unnamed, 5), (named, 30)], User.kx_emblem.Select(e => (e.define_id, e.timeleft)));
    }

    [Fact]
    public void A_room_member_changes_emblem_and_title()
    {
        Room.room_userdata[5] = new KX_GAMEROOM_USERINFO { id = 5 };
        SendFromLobby(KX_CHANGEMAINEMBLEM_NOTICE, (ushort)5, 1, 2, 3);
        SendFromLobby(KX_CHANGEMAINEMBLEM_NOTICE, (ushort)6, 4, 5, 6);
        Assert.Equal([(1, 2, 3)], Room.room_userdata.Values.Select(m => (m.emblem_id, m.title_id, m.emblem_effect)));
    }
}
