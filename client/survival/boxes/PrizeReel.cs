using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A strip of cells that moves behind a window. One cell contains the prize; the others are only for show.
/// </summary>
public abstract class PrizeReel : Component
{
    /// <summary>The number of different cells.</summary>
    protected const int Cells = 10;

    /// <summary>
    /// The opacity of the moving pictures. Up to 17 of them pass per second, and bright ones would flicker so strongly
    /// that they could cause seizures.
    /// </summary>
    const float MovingOpacity = 0.3f;

    const string SpinSound = "collect_money_-011";

    /// <summary>
    /// After the ten cells, <see cref="ImageList"/> has up to five more pictures that fill the ends of the strip. They
    /// repeat these cells: 0 after the last cell, 9 and 8 before the first one, and 1 and 2 at the end.
    /// </summary>
    static readonly int[] Repeats = [0, 9, 8, 1, 2];

    readonly string[] nameList = new string[Cells + 1];

    public List<Image> ImageList = [];
    public UiRect SlotLine = null!;

    /// <summary>The name of the visible cell.</summary>
    public Text ItemName = null!;

    /// <summary>Highlights its key when the reel has stopped.</summary>
    public SceneObject Ready = null!;

    /// <summary>The labels of its key, normal and highlighted.</summary>
    public Text[] Numbers = [];

    /// <summary>
    /// Determines the digit on the label. No key of the keyboard is bound to it, because <see cref="PrizePanel"/>
    /// handles the digit keys.
    /// </summary>
    public KeyEvent UseKey = KeyEvent.None;

    /// <summary>Distance between two cells.</summary>
    public Vector2 Step;

    /// <summary>The code of the prize.</summary>
    [NotStored] public int MyCid;

    /// <summary>The cell of the prize.</summary>
    [NotStored] public int MyNum;
    [NotStored] public bool isStartSlot;

    /// <summary>The sound of the moving reel.</summary>
    Effect? SountEffect;

    /// <summary>The speed in units per second.</summary>
    float Slotspeed;

    /// <summary>The distance of the strip from its first cell.</summary>
    float offset;

    protected PrizePanel BoxManager { get; private set; } = null!;

    /// <summary>The displayed name changes after this distance.</summary>
    protected virtual float NameStep => Step.Length();

    /// <summary>The kind of box that it belongs to.</summary>
    protected abstract SurvivorItemType Box { get; }

    /// <summary>Requests the prize from the server.</summary>
    protected abstract void Take(int pos);

    protected override void WhenCreated() =>
        Array.ForEach(Numbers, text => text.Value = $"{UseKey - KeyEvent.Survivor_Gun_Select_1 + 1}");

    /// <param name="showPrize">Shows the prize in a cell.</param>
    /// <param name="showFiller">Shows another possible prize in a cell.</param>
    /// <param name="slowest">In units per second. The speed is random, up to <paramref name="fastest"/>.</param>
    protected void Spin(PrizePanel panel, int cid, Action<int> showPrize, Action<int> showFiller,
        float slowest, float fastest)
    {
        BoxManager = panel;
        MyCid = cid;
        MyNum = Random.Shared.Next(Cells);
        for (var i = 0; i < Cells; i++)
        {
            if (i == MyNum)
                showPrize(i);
            else
                showFiller(i);
        }

        Slotspeed = float.Lerp(slowest, fastest, Random.Shared.NextSingle());
        isStartSlot = true;
        SlotLine.Opacity = MovingOpacity;
        ItemName.Color = Theme.Color("text3");
        SountEffect = Play(SpinSound);
    }

    /// <summary>Fills a cell and its repetitions.</summary>
    protected void SetCell(int num, string name, Sprite? picture, Color color)
    {
        for (var i = 0; i < ImageList.Count; i++)
        {
            var cell = i < Cells ? i : Repeats[i - Cells];
            if (cell != num)
                continue;

            ImageList[i].Sprite = picture;
            ImageList[i].Color = color;
            ImageList[i].Owner.SetActive(picture is not null);
            if (i < nameList.Length)
                nameList[i] = name;
        }
    }

    protected static Effect? Play(string clip)
    {
        var sound = Effect.Create("Sound3D", clip);
        if (sound is not null && Camera.Main is { } camera)
            sound.Transform.Position = camera.Transform.Position;

        return sound;
    }

    protected static void playSoundThing()
    {
        const float hearingDistance = 30;
        Play("BoxGet")?.SetDistance(hearingDistance);
    }

    void MoveTo(float units)
    {
        offset = units;
        SlotLine.LocalPosition = new Vector3(-Vector2.Normalize(Step) * offset, 0);
    }

    protected override void EveryFrame()
    {
        if (isStartSlot)
        {
            // After the first cell, the strip starts again at its end.
            var next = offset - Clock.Delta * Slotspeed;
            MoveTo(next > 0 ? next : Cells * Step.Length());
            ItemName.Value = nameList[(int)(offset / NameStep)];
        }

        if (InputManager.GetKeyDown(UseKey))
            TouchButton();
    }

    /// <summary>Stops at the prize.</summary>
    public void ShowMyItem()
    {
        if (!isStartSlot)
            return;

        StopAt(MyNum);
        ItemName.Value = nameList[MyNum];
        ItemName.Color = Theme.Color("text1");
        Ready.SetActive(true);
        Play("win_1");
    }

    /// <summary>Shows the first cell again.</summary>
    public void resetslot()
    {
        // The strip ends with a repetition of its first cell.
        StopAt(Cells);
        Ready.SetActive(false);
    }

    void StopAt(int cell)
    {
        isStartSlot = false;
        SlotLine.Opacity = 1;
        MoveTo(cell * Step.Length());
        // After it has played, the pool may have reused it for another sound.
        if (SountEffect != null && SountEffect.AudioClip_ == SoundResource.Get(SpinSound))
            SountEffect.Remove();

        SountEffect = null;
    }

    /// <summary>The first click stops all reels, and the next one takes the prize of this reel.</summary>
    public void TouchButton()
    {
        if (Ingame.Instance.OrNull() is not { } match)
            return;

        var pos = BoxManager.pos;
        if (BoxManager.isSlotTime)
        {
            BoxManager.StopAllSlot();
        }
        // Another player may have taken the box in the meantime.
        else if (!match.isSurvivorBoxSurvivor(pos))
        {
            match.ingameUI?.Off_Survivor_Item();
            BoxManager.TurnOff_Randombox();
        }
        else if (match.getBoxType(pos) == Box)
        {
            Take(pos);
        }
    }
}
