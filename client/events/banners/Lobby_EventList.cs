using System.Collections;

namespace Ironveil.Client;

/// <summary>The lobby's banners: one is in view, and every three seconds the next slides in.</summary>
public sealed class Lobby_EventList : Component
{
    const float RestSeconds = 3;

    /// <summary>A jump is so many times as fast.</summary>
    const float JumpFactor = 3;

    /// <summary>A banner that is so near to its place is there.</summary>
    const float Near = 0.5f;

    const float ShownAlpha = 0.784f, OtherAlpha = 0.47f;

    public int eventAmount;
    public EventCollection[] eventCollection = [];
    public Transform mask_ImagePosition = null!;
    public Transform grid_ButtonPosition = null!;
    public float widthSize;

    /// <summary>Design units a second.</summary>
    public float movingSpeed;

    [NotStored] public List<Transform> imageList = [];
    [NotStored] public List<Image> buttonImageList = [];
    /// <summary>The banner in view, and the one that slides in.</summary>
    [NotStored] public int nowShowImageNum;
    [NotStored] public int nextShowImageNum;

    /// <summary>Seconds that the banner has rested.</summary>
    [NotStored] public float time;
    [NotStored] public bool isMoving;

    /// <summary>The player has chosen a banner, which is on its way.</summary>
    [NotStored] public bool selectButtonCheck;

    /// <summary>Banners leave to the left; the next ones come from the right.</summary>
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
            (button.lobby_EventList, button.myEventNumber) = (this, i);
            buttonImageList.Add(button.mark);
        }

        Rest();
    }

    static T Make<T>(string path, Transform parent) where T : Component => SceneObject.Copy(ResourceManager.Instance.Load<SceneObject>(path)!, parent).Get<T>()!;

    protected override void EveryFrame() => ImageMovingTimeCheck();

    /// <summary>A slide ends with its page.</summary>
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

    /// <summary>Passes all banners on the way.</summary>
    public void GoEventImage(int num)
    {
        if (num == nowShowImageNum)
            return;

        routine?.Stop();
        StopUpdateVariable(true);
        routine = StartRoutine(JumpTo(num));
    }

    public void StopUpdateVariable(bool check) => (selectButtonCheck, isMoving, time) = (check, check, 0);

    IEnumerator MoveOn()
    {
        (isMoving, time, isLeft) = (true, 0, true);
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

    /// <summary>The next banner on the way to that one.</summary>
    void MovingNumSetting(int selectNum)
    {
        isLeft = nowShowImageNum < selectNum;
        nextShowImageNum = nowShowImageNum + (isLeft ? 1 : -1);
    }

    IEnumerator Slide(float speed)
    {
        var start = imageList[nowShowImageNum].LocalPosition.X;
        for (var moved = Math.Max(0, isLeft ? -start : start); moved < widthSize - Near; moved += speed * Clock.Delta)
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

    /// <summary>The banner in view has moved so far, the next follows it, and all others wait on the right.</summary>
    void Place(float moved)
    {
        var way = isLeft ? 1 : -1;
        foreach (var (i, banner) in imageList.Index())
            banner.LocalPosition = banner.LocalPosition with { X = i == nowShowImageNum ? -way * moved : i == nextShowImageNum ? way * (widthSize - moved) : widthSize };
    }
}
