namespace Ironveil.Client;

/// <summary>
/// An opened prize box. Its reels spin and stop at the prizes chosen by the server, and the player takes one of them.
/// </summary>
public abstract class PrizePanel : Component
{
    const int StopText = 7613, TakeText = 7617;

    /// <summary>The maximum time between two presses of a key that are meant as one, in seconds.</summary>
    const float KeyPause = 0.5f;

    public List<PrizeReel> MyItemList = [];
    public FreePointer Keys = null!;

    /// <summary>Explains what the number keys do now.</summary>
    public Text Hint = null!;

    /// <summary>The spawn point of the box; -1 for none.</summary>
    [NotStored] public int pos = -1;

    /// <summary>Whether a reel is still spinning.</summary>
    [NotStored] public bool isSlotTime;

    /// <summary>Seconds since the box was opened.</summary>
    float MySpendtime;
    int stoppedReels;

    /// <summary>Whether it has just opened, so that a key may still be meant for what was there before.</summary>
    public bool IsNew => Owner.Active && MySpendtime < KeyPause;

    /// <summary>The first reel stops after this many seconds; the others follow one second apart.</summary>
    protected abstract float FirstStop { get; }

    /// <summary>Assigns a code to each reel. Extra reels and extra codes are ignored.</summary>
    protected void Open(int position, List<int> cidList, Action<PrizeReel, int> fill)
    {
        for (var i = 0; i < MyItemList.Count; i++)
        {
            MyItemList[i].resetslot();
            MyItemList[i].Owner.SetActive(i < cidList.Count);
            if (i < cidList.Count)
                fill(MyItemList[i], cidList[i]);
        }

        MySpendtime = 0;
        stoppedReels = 0;
        isSlotTime = true;
        pos = position;
    }

    protected override void EveryFrame()
    {
        if (Keys.Take(Key.Escape))
        {
            TurnOff_Randombox();
            return;
        }

        MySpendtime += Clock.Delta;
        if (isSlotTime && MySpendtime > FirstStop + stoppedReels)
        {
            var reel = MyItemList[stoppedReels];
            stoppedReels++;
            reel.ShowMyItem();
            isSlotTime = MyItemList.Exists(r => r.isStartSlot);
        }

        Hint.Value = UIBase.GetLanguageText(isSlotTime ? StopText : TakeText);
        var choice = Keys.TakeChoice(MyItemList.Count);
        if (choice >= 0 && MyItemList[choice].Owner.Active)
            MyItemList[choice].TouchButton();
    }

    public void StopAllSlot()
    {
        isSlotTime = false;
        MyItemList.ForEach(reel => reel.ShowMyItem());
    }

    public void TurnOff_Randombox()
    {
        MySpendtime = 0;
        stoppedReels = 0;
        isSlotTime = false;
        pos = -1;
        MyItemList.ForEach(reel => reel.resetslot());
        Owner.SetActive(false);
    }
}

/// <summary>A box of primary or secondary weapons.</summary>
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

    public void OnInit(int pos, List<int> cidList) =>
        Open(pos, cidList, (reel, cid) => ((Survivor_RandomItemBoxItem)reel).InitCasinoBox(cid, this));
}

/// <summary>A box with one rare item.</summary>
public sealed class Survivor_GoldBox : PrizePanel
{
    protected override float FirstStop => 1;

    public void OnInit(int pos, List<int> cidList) =>
        Open(pos, cidList, (reel, cid) => ((Survivor_RandomItemBoxItem)reel).OnInitGoldItem(cid, this));
}
