namespace Ironveil.Client;

/// <summary>A reel with items, for the wooden and the golden box.</summary>
public sealed class Survivor_RandomItemBoxItem : PrizeReel
{
    /// <summary>The text number for the description of the first code. The others follow.</summary>
    const int FirstAboutText = 7620;

    /// <summary>
    /// The items shown while spinning, by their number in <see cref="ALLAROUND_PACKET_ID"/>. Those that are listed
    /// twice appear more often.
    /// </summary>
    static readonly int[] Fillers = [10013, 10001, 10002, 10003, 10004, .. Enumerable.Range(10005, 10), 10015, 10016];
    static readonly int[] GoldFillers =
    [
        10013, 10006, 10002, 10002, 10007, .. Enumerable.Range(10005, 10), 10009, 10016,
    ];

    /// <summary>The description of the prize.</summary>
    public Text About = null!;

    bool isGoldItem;

    /// <summary>On the reel of the golden box, the name changes a little before the cell.</summary>
    protected override float NameStep => isGoldItem ? 140 : base.NameStep;

    protected override SurvivorItemType Box => isGoldItem ? SurvivorItemType.GoldBox : SurvivorItemType.WoodBox;

    public void InitCasinoBox(int cid, Survivor_RandomItemBox box) => Fill(cid, box, slowest: 2500, fastest: 3500);

    public void OnInitGoldItem(int cid, Survivor_GoldBox box) => Fill(cid, box, slowest: 2100, fastest: 2400);

    void Fill(int cid, PrizePanel box, float slowest, float fastest)
    {
        isGoldItem = box is Survivor_GoldBox;
        About.Value = GetName(cid).Length == 0
            ? ""
            : UIBase.GetLanguageText(FirstAboutText + cid - SurvivorCodes.First);
        Spin(
            box, cid,
            showPrize: num => Show(cid, num),
            showFiller: num => Show(RandomItemCid(isGoldItem), num),
            slowest, fastest);
    }

    void Show(int cid, int num) =>
        SetCell(num, GetName(cid), GetSprite(cid), SurvivorIcons.ColorOf(SurvivorCodes.KindOf(cid)));

    public static int RandomItemCid(bool isGold) => Random.Shared.GetItems(isGold ? GoldFillers : Fillers, 1)[0];

    public static string GetName(int cid)
    {
        var kind = SurvivorCodes.KindOf(cid);
        return kind == SurvivorItemType.Non ? "" : kind.ToString();
    }

    static Sprite? GetSprite(int cid) => SurvivorIcons.Of(SurvivorCodes.KindOf(cid));

    protected override void Take(int pos)
    {
        var isTaken = InGameUI.instance?.Take(SurvivorCodes.KindOf(MyCid), pos, MyCid, grade: 0) == true;
        if (isTaken && !isGoldItem)
            playSoundThing();
    }
}
