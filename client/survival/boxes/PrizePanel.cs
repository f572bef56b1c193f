namespace Ironveil.Client;

/// <summary>An opened box: its reels spin, stop on what the server put in, and the player takes one of these.</summary>
public abstract class PrizePanel : Component
{
    public List<PrizeReel> MyItemList = [];
    public FreePointer Keys = null!;

    /// <summary>Spawn point of the box; -1 for none.</summary>
    [NotStored] public int pos = -1;

    /// <summary>Some reel still spins.</summary>
    [NotStored] public bool isSlotTime;

    /// <summary>Seconds since it opened, and reels that have stopped meanwhile.</summary>
    float MySpendtime;
    int count;

    /// <summary>Seconds after which the first reel stops; the others follow a second apart.</summary>
    protected abstract float FirstStop { get; }

    /// <summary>Gives each reel a code. Reels without one are left out, as are codes without a reel.</summary>
    protected void Open(int position, List<int> cidList, Action<PrizeReel, int> fill)
    {
        for (var i = 0; i < MyItemList.Count; i++)
        {
            MyItemList[i].resetslot();
            MyItemList[i].Owner.SetActive(i < cidList.Count);
            if (i < cidList.Count)
                fill(MyItemList[i], cidList[i]);
        }

        (MySpendtime, count, isSlotTime, pos) = (0, 0, true, position);
    }

    protected override void EveryFrame()
    {
        MySpendtime += Clock.Delta;
        if (isSlotTime && MySpendtime > FirstStop + count)
        {
            MyItemList[count++].ShowMyItem();
            isSlotTime = MyItemList.Exists(r => r.isStartSlot);
        }

        if (Keys.TakeChoice(MyItemList.Count) is >= 0 and var choice && MyItemList[choice].Owner.Active)
            MyItemList[choice].TouchButton();
    }

    public void StopAllSlot()
    {
        isSlotTime = false;
        MyItemList.ForEach(reel => reel.ShowMyItem());
    }

    public void TurnOff_Randombox()
    {
        (MySpendtime, count, isSlotTime, pos) = (0, 0, false, -1);
        MyItemList.ForEach(reel => reel.resetslot());
        Owner.SetActive(false);
    }
}

/// <summary>A box of main or of second weapons.</summary>
public sealed class Survivor_RandomBox : PrizePanel
{
    protected override float FirstStop => 2;

    public void OnInit(bool isMain, int pos, List<int> cidList) => Open(pos, cidList, (reel, cid) =>
        ((Survivor_RandomBoxItem)reel).InitCasinoBox(ItemLook.WeaponCell(cid, "ITEMCODE"), cid, isMain, this));
}

/// <summary>A box of items.</summary>
public sealed class Survivor_RandomItemBox : PrizePanel
{
    protected override float FirstStop => 2;

    public void OnInit(int pos, List<int> cidList) => Open(pos, cidList, (reel, cid) => ((Survivor_RandomItemBoxItem)reel).InitCasinoBox(cid, this));
}

/// <summary>A box with one rare item.</summary>
public sealed class Survivor_GoldBox : PrizePanel
{
    protected override float FirstStop => 1;

    public void OnInit(int pos, List<int> cidList) => Open(pos, cidList, (reel, cid) => ((Survivor_RandomItemBoxItem)reel).OnInitGoldItem(cid, this));
}
