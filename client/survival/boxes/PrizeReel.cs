using System.Numerics;

namespace Ironveil.Client;

/// <summary>A strip of cells that runs behind a window. One cell holds the prize; the others are only for show.</summary>
public abstract class PrizeReel : Component
{
    /// <summary>Cells of one round.</summary>
    protected const int Cells = 10;

    const string SpinSound = "collect_money_-011";

    /// <summary>What the cells behind these repeat, so that the strip has no seam: the first, then two before and two after it.</summary>
    static readonly int[] Repeats = [0, 9, 8, 1, 2];

    readonly string[] nameList = new string[Cells + 1];

    public List<Image> ImageList = [];
    public Transform SlotLine = null!;

    /// <summary>Names what is in the window.</summary>
    public Text Caption = null!;

    /// <summary>Lights its key when it has stopped.</summary>
    public SceneObject Ready = null!;

    /// <summary>On the cap of its key, unlit and lit.</summary>
    public Text[] Numbers = [];
    public KeyEvent UseKey = KeyEvent.None;

    /// <summary>From one cell to the next.</summary>
    public Vector2 Step;

    /// <summary>Code of the prize, and its cell.</summary>
    [NotStored] public int MyCid;
    [NotStored] public int MyNum;
    [NotStored] public bool isStartSlot;

    Effect? SountEffect;

    /// <summary>Units a second, and units by which the strip is away from its first cell.</summary>
    float Slotspeed, way;

    /// <summary>What a cell shows.</summary>
    protected readonly record struct Symbol(string Name, Sprite? Picture, Color Color);

    protected PrizePanel BoxManager { get; private set; } = null!;

    /// <summary>Units that count as a cell for the name that runs along.</summary>
    protected virtual float NameStep => Step.Length();

    /// <summary>The kind of pick-up that it belongs to.</summary>
    protected abstract SurvivorItemType Box { get; }

    /// <summary>Asks the server for the prize.</summary>
    protected abstract void Take(int pos);

    protected override void WhenCreated() => Array.ForEach(Numbers, text => text.Value = $"{UseKey - KeyEvent.Survivor_Gun_Select_1 + 1}");

    protected void Spin(PrizePanel panel, int cid, Symbol prize, Func<Symbol> filler, float slowest, float fastest)
    {
        (BoxManager, MyCid, MyNum) = (panel, cid, Random.Shared.Next(Cells));
        var symbols = Enumerable.Range(0, Cells).Select(i => i == MyNum ? prize : filler()).ToArray();
        for (var i = 0; i < ImageList.Count; i++)
        {
            var symbol = symbols[i < Cells ? i : Repeats[i - Cells]];
            (ImageList[i].Sprite, ImageList[i].Color) = (symbol.Picture, symbol.Color);
            ImageList[i].Owner.SetActive(symbol.Picture is not null);
            if (i < nameList.Length)
                nameList[i] = symbol.Name;
        }

        (Slotspeed, isStartSlot) = (float.Lerp(slowest, fastest, Random.Shared.NextSingle()), true);
        Caption.Color = Theme.Color("text3");
        SountEffect = Play(SpinSound);
    }

    protected static Effect? Play(string clip)
    {
        var sound = Effect.Create("Sound3D", clip);
        if (sound is not null && Camera.Main is { } eye)
            sound.Transform.Position = eye.Transform.Position;

        return sound;
    }

    protected static void PlayTaking()
    {
        const float heard = 30;
        Play("BoxGet")?.SetDistance(heard);
    }

    void MoveTo(float units)
    {
        way = units;
        SlotLine.LocalPosition = new Vector3(-Vector2.Normalize(Step) * way, 0);
    }

    protected override void EveryFrame()
    {
        if (isStartSlot)
        {
            MoveTo(way - Clock.Delta * Slotspeed is > 0 and var next ? next : Cells * Step.Length());
            Caption.Value = nameList[(int)(way / NameStep)];
        }

        if (InputManager.GetKeyDown(UseKey))
            TouchButton();
    }

    /// <summary>Stops on the prize.</summary>
    public void ShowMyItem()
    {
        if (!isStartSlot)
            return;

        Halt(MyNum);
        (Caption.Value, Caption.Color) = (nameList[MyNum], Theme.Color("text1"));
        Ready.SetActive(true);
        Play("win_1");
    }

    public void resetslot()
    {
        Halt(Cells);
        Ready.SetActive(false);
    }

    void Halt(int cell)
    {
        isStartSlot = false;
        MoveTo(cell * Step.Length());
        // When it has played to its end, the pool may have given it to somebody else.
        if (SountEffect != null && SountEffect.AudioClip_ == SoundResource.Get(SpinSound))
            SountEffect.Remove();

        SountEffect = null;
    }

    /// <summary>The first touch stops all reels, the next takes this one's prize.</summary>
    public void TouchButton()
    {
        if (Ingame.Instance.OrNull() is not { } match)
            return;

        var pos = BoxManager.pos;
        if (BoxManager.isSlotTime)
        {
            BoxManager.StopAllSlot();
        }
        else if (!match.isSurvivorBoxSurvivor(pos))
        {
            match.ingameUI?.Off_Survivor_Item();
            BoxManager.TurnOff_Randombox();
        }
        else if (match.getBoxType(pos) == Box)
        {
            Take(pos);
            match.OffSurvivorItem(pos);
        }
    }
}
