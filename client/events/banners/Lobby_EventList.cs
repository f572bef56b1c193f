using System.Collections;

namespace Ironveil.Client;

/// <summary>The banners in the lobby. One is visible, and every three seconds the next one slides in.</summary>
public sealed class Lobby_EventList : Component
{
    const float RestSeconds = 3;

    /// <summary>How much faster a jump to a chosen banner is.</summary>
    const float JumpFactor = 3;

    /// <summary>A banner this close to its target position has arrived.</summary>
    const float ArrivalDistance = 0.5f;

    const float ShownAlpha = 0.784f, OtherAlpha = 0.47f;

    public int eventAmount;
    public EventCollection[] eventCollection = [];
    public Transform mask_ImagePosition = null!;
    public Transform grid_ButtonPosition = null!;
    public float widthSize;

    /// <summary>In design units per second.</summary>
    public float movingSpeed;

    [NotStored] public List<Transform> imageList = [];
    [NotStored] public List<Image> buttonImageList = [];
    /// <summary>The visible banner, and the one that slides in.</summary>
    [NotStored] public int nowShowImageNum;
    [NotStored] public int nextShowImageNum;

    /// <summary>How long the banner has been at rest, in seconds.</summary>
    [NotStored] public float time;
    [NotStored] public bool isMoving;

    /// <summary>Whether the player has chosen a banner that is still sliding in.</summary>
    [NotStored] public bool selectButtonCheck;

    /// <summary>Whether banners move to the left, so that the next one comes from the right.</summary>
    [NotStored] public bool isLeft = true;

    Routine? routine;

    protected override void WhenStarted()
    {
        foreach (var (i, collection) in eventCollection.Take(eventAmount).Index())
        {
            var banner = Make<Lobby_EventImage>("UI/Lobby/EventImage", mask_ImagePosition);
            banner.Init(collection);
            imageList.Add(banner.Transform);

            var button = Make<EventImageSelectButton>("UI/Lobby/EventImageSelectButton", grid_ButtonPosition);
            button.lobby_EventList = this;
            button.myEventNumber = i;
            buttonImageList.Add(button.mark);
        }

        Rest();
    }

    static T Make<T>(string path, Transform parent) where T : Component =>
        SceneObject.Copy(ResourceManager.Instance.Load<SceneObject>(path)!, parent).Get<T>()!;

    protected override void EveryFrame() => ImageMovingTimeCheck();

    /// <summary>When the page closes, the running slide ends.</summary>
    protected override void WhenDisabled() => Rest();

    public void ImageMovingTimeCheck()
    {
        if (imageList.Count < 2 || selectButtonCheck)
            return;

        if (!isMoving)
            time += Clock.Delta;

        if (time > RestSeconds)
            routine = StartRoutine(MoveOn());
    }

    /// <summary>Slides to a banner, past all those in between.</summary>
    public void GoEventImage(int num)
    {
        if (num == nowShowImageNum)
            return;

        routine?.Stop();
        StopUpdateVariable(true);
        routine = StartRoutine(JumpTo(num));
    }

    public void StopUpdateVariable(bool check)
    {
        selectButtonCheck = check;
        isMoving = check;
        time = 0;
    }

    IEnumerator MoveOn()
    {
        isMoving = true;
        time = 0;
        isLeft = true;
        nextShowImageNum = (nowShowImageNum + 1) % imageList.Count;
        yield return Slide(movingSpeed);
        Rest();
    }

    IEnumerator JumpTo(int num)
    {
        while (nowShowImageNum != num)
        {
            MovingNumSetting(num);
            yield return Slide(JumpFactor * movingSpeed);
        }

        Rest();
    }

    /// <summary>Chooses the next banner on the way to the selected one.</summary>
    void MovingNumSetting(int selectNum)
    {
        isLeft = nowShowImageNum < selectNum;
        nextShowImageNum = nowShowImageNum + (isLeft ? 1 : -1);
    }

    IEnumerator Slide(float speed)
    {
        var start = imageList[nowShowImageNum].LocalPosition.X;
        var end = widthSize - ArrivalDistance;
        for (var moved = Math.Max(0, isLeft ? -start : start); moved < end; moved += speed * Clock.Delta)
        {
            Place(moved);
            yield return null;
        }

        nowShowImageNum = nextShowImageNum;
        Place(0);
    }

    void Rest()
    {
        StopUpdateVariable(false);
        Place(0);
        for (var i = 0; i < buttonImageList.Count; i++)
            ButtonAlphaColorChange(i, i == nowShowImageNum);
    }

    void ButtonAlphaColorChange(int num, bool isOn) =>
        buttonImageList[num].Color = buttonImageList[num].Color with { A = isOn ? ShownAlpha : OtherAlpha };

    /// <summary>
    /// Moves the visible banner by an offset, with the next one behind it. All others wait on the right.
    /// </summary>
    void Place(float moved)
    {
        var direction = isLeft ? 1 : -1;
        foreach (var (i, banner) in imageList.Index())
        {
            var x = widthSize;
            if (i == nowShowImageNum)
                x = -direction * moved;
            else if (i == nextShowImageNum)
                x = direction * (widthSize - moved);

            banner.LocalPosition = banner.LocalPosition with { X = x };
        }
    }
}
