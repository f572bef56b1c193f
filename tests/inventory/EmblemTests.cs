using System.Numerics;
using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>Choosing the emblem and the title that other players see.</summary>
public class EmblemTests : InventoryFixture
{
    /// <summary>The emblem and the title that the player displays; 0 for none.</summary>
    (int Emblem, int Title) Displayed => (User.current_emblem_define_id, User.current_title_define_id);

    /// <summary>The visible rows from top to bottom.</summary>
    static Item_Emblem[] RowsOf(EmblemListView list) => [.. list.UseScrollerView.Content.Owner
        .GetAllBelow<Item_Emblem>(includeHidden: true)
        .Where(row => row.Owner.Active)];

    [Fact]
    public void Owned_emblems_are_listed_first_and_a_later_click_removes_one()
    {
        const int displayed = 4, owned = 7, notOwned = 1, title = 4, none = 0;
        User.kx_emblem.AddRange([new KX_EMBLEM { define_id = owned }, new KX_EMBLEM { define_id = displayed }]);
        User.kx_title.Add(new KX_TITLE { define_id = title });
        User.current_emblem_define_id = displayed;
        User.current_title_define_id = title;
        Screens.Open<EmbleUI>();
        var screen = Open<EmbleUI>();
        Assert.Equal((displayed, title), Displayed);
        // The emblem adds 0.05 to the speed and 1 to the protection of the legs, the title 0.1 to the speed.
        Assert.Equal(("+0.15", "+1%"), (screen.Stat_speed.Value, screen.Stat_LowerBody.Value));

        var rows = RowsOf(screen.Emble_Scroller_View);
        Assert.Equal([displayed, owned, notOwned], rows.Take(3).Select(row => row.itemCode));
        var ownedRow = rows[1];
        var notOwnedRow = rows[2];
        notOwnedRow.TuchEmblem();
        Assert.Equal((displayed, title), Displayed);
        DoubleClick(ownedRow.plate);
        Assert.Equal([owned], rows.Where(row => row.Choose.Active).Select(row => row.itemCode));
        ownedRow.TuchEmblem();
        Assert.Equal((none, title), Displayed);
        var isAnyChosen = screen.CheckEmblem();
        Assert.False(isAnyChosen);

        Requests();
        screen.OnClose();
        Assert.Equal(["KX_SAVE_MAINEMBLEM_NOTICE " + Hex(none, title)], Requests());
    }

    [Fact]
    public void The_name_box_of_the_displayed_emblem_scrolls_with_its_row_and_disappears_with_it()
    {
        const int displayed = 4;
        User.kx_emblem.Add(new KX_EMBLEM { define_id = displayed });
        User.current_emblem_define_id = displayed;
        var list = Screens.GetUI<EmbleUI>(true)!.Emble_Scroller_View;
        var view = list.UseScrollerView;
        // One and a half of the rows, which are 266 high.
        const float visibleHeight = 400;
        foreach (var part in new[] { (UiRect)list.Transform, (UiRect)view.Transform, view.Viewport })
            part.PlaceFromTopLeft(Vector2.Zero, part.Size with { Y = visibleHeight });

        Screens.Open<EmbleUI>();
        Host.Step();
        var nameBox = (UiRect)list.tip.Transform;
        var before = nameBox.LocalPosition.Y;
        Assert.True(nameBox.Owner.Active);

        // 1 is the top of the list and 0 its end. This scrolls by a tenth of the height that doesn't fit into the view.
        // With three rows, that is about 43, so more than half of the first row stays visible.
        view.VerticalPosition = 0.9f;
        Host.Step();
        Assert.InRange(nameBox.LocalPosition.Y, before + 1, before + 130);
        view.VerticalPosition = 0;
        Host.Step();
        Assert.False(nameBox.Owner.Active);
    }

    [Fact]
    public void Only_new_emblems_with_a_name_are_announced()
    {
        const int unnamed = 999, named = 3, veteranTitle = 9;
        void Receive(Enum notice, int id, int days)
        {
            const byte unused = 0;
            SendFromLobby(notice, unused, id, days);
        }

        Screens.Open<EmbleUI>();
        Receive(KX_EMBLEM_ACQUIRE_NOTICE, unnamed, days: 5);
        Assert.Null(Screens.TopPopup());

        Receive(KX_EMBLEM_ACQUIRE_NOTICE, named, days: 5);
        Receive(KX_TITLE_ACQUIRE_NOTICE, veteranTitle, days: 5);
        var popup = Open<Popup_Emblem_TItle_RewardUI>();
        Assert.Equal("VETERAN", popup.item_name_text.Value);
        var firstTitle = RowsOf(Open<EmbleUI>().Title_Scroller_View)[0];
        Assert.Equal(veteranTitle, firstTitle.itemCode);
        popup.CloseUI();

        // The player already has it, so only its time changes.
        Receive(KX_EMBLEM_ACQUIRE_NOTICE, named, days: 30);
        Assert.Null(Screens.TopPopup());
        Assert.Equal([(unnamed, 5), (named, 30)], User.kx_emblem.Select(e => (e.define_id, e.timeleft)));
    }

    [Fact]
    public void A_room_member_changes_emblem_and_title()
    {
        const ushort member = 5, stranger = 6;
        const int emblem = 1, title = 2, effect = 3;
        Room.room_userdata[member] = new KX_GAMEROOM_USERINFO { id = member };
        SendFromLobby(KX_CHANGEMAINEMBLEM_NOTICE, member, emblem, title, effect);
        SendFromLobby(KX_CHANGEMAINEMBLEM_NOTICE, stranger, 7, 8, 9);
        Assert.Equal([(emblem, title, effect)],
            Room.room_userdata.Values.Select(m => (m.emblem_id, m.title_id, m.emblem_effect)));
    }
}
