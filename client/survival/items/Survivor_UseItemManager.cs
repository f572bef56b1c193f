using System.Numerics;

namespace Ironveil.Client;

/// <summary>The four to seven buttons with the player's items.</summary>
public class Survivor_UseItemManager : Component
{
    /// <summary>The background, which fits the visible buttons.</summary>
    public UiRect Back = null!;
    public Survivor_UseButton[] UseButton = [];

    /// <summary>
    /// The requests that fill or empty a button. Client and server put each new item on the first free one, so they
    /// must handle these requests in the same order.
    /// </summary>
    public RequestQueue Requests { get; } = new();

    /// <summary>Empties the buttons, and arranges the given number of them in one or two rows.</summary>
    public void Init(int ItemCournt)
    {
        // The grid of buttons is as wide as the background: four in a row, or three if there are 5 or 6 buttons. It
        // leaves no gaps for hidden buttons, so only their number matters.
        (Vector2 Size, int[] Hidden) layout = ItemCournt switch
        {
            4 => (new(308, 75), [4, 5, 6]),
            5 => (new(234, 150), [3, 6]),
            6 => (new(234, 150), [3]),
            7 => (new(308, 150), []),
            _ => (Back.Size, []),
        };
        Back.Size = layout.Size;
        var nextSlot = 0;
        for (var i = 0; i < UseButton.Length; i++)
        {
            var isVisible = !layout.Hidden.Contains(i);
            UseButton[i].Owner.SetActive(isVisible);
            UseButton[i].Init(isVisible ? nextSlot : -1, Requests);
            if (isVisible)
                nextSlot++;
        }
    }

    /// <summary>Called when the server has answered the request to use an item.</summary>
    /// <param name="isUsed">Whether it will have an effect.</param>
    public void Answer(SurvivorItemType kind, bool isUsed) =>
        Array.Find(UseButton, b => b.IsWaitingFor(kind))?.Answer(isUsed);

    /// <summary>Called when the item on a button has its effect. Returns whether this message counts.</summary>
    public bool EndUse(int slot, SurvivorItemType kind) =>
        Array.Find(UseButton, b => slot >= 0 && b.slot_Num == slot)?.EndUse(kind) != false;

    /// <summary>Whether a prize finds a free button, or needs none.</summary>
    public bool HasRoomFor(SurvivorItemType kind) =>
        !SurvivorCodes.NeedsSlot(kind)
        || Array.Exists(UseButton, b => b.Owner.Active && b.MyType == SurvivorItemType.Non);

    /// <summary>Puts an item on the first free button. If there is none, the item is lost.</summary>
    public void GetItem(int cid)
    {
        var kind = SurvivorCodes.KindOf(cid);
        if (kind == SurvivorItemType.Non)
            return;

        Array.Find(UseButton, b => b.Owner.Active && b.IsFree)?.SetButton(kind);
        // The pick-up is taken, so hide the button that offered it.
        MIniSurvivorScoreUI.Current?.GetItemButtonOn(isOn: false, Image: null, SurvivorItemType.Non);
    }
}
