using System.Collections;

namespace Ironveil.Client;

/// <summary>The banners in the lobby. One is visible, and every three seconds the next one slides in.</summary>
public sealed class Lobby_EventList : Component, IBeginDrag, IDrag, IEndDrag
{
    const float SecondsPerBanner = 3;

    /// <summary>How much faster the banners slide when the player has selected one.</summary>
    const float JumpFactor = 3;

    /// <summary>A banner this close to its target position has arrived.</summary>
    const float ArrivalDistance = 0.5f;

    const float SelectedAlpha = 0.784f, OtherAlpha = 0.47f;

    /// <summary>How many of the entries in <see cref="eventCollection"/> are shown.</summary>
    public int eventAmount;
    public EventCollection[] eventCollection = [];

    /// <summary>Contains the banners.</summary>
    public Transform mask_ImagePosition = null!;

    /// <summary>Contains the button of each banner.</summary>
    public Transform grid_ButtonPosition = null!;

    /// <summary>The width of a banner in design units.</summary>
    public float widthSize;

    /// <summary>How fast the banners slide, in design units per second.</summary>
    public float movingSpeed;

    [NotStored] public List<Transform> imageList = [];
    [NotStored] public List<Image> buttonImageList = [];

    /// <summary>The visible banner.</summary>
    [NotStored] public int nowShowImageNum;

    /// <summary>The banner that slides in.</summary>
    [NotStored] public int nextShowImageNum;

    /// <summary>How long the banner has been at rest, in seconds.</summary>
    [NotStored] public float time;
    [NotStored] public bool isMoving;

    /// <summary>Whether the player has selected a banner that is still sliding in.</summary>
    [NotStored] public bool selectButtonCheck;

    /// <summary>Whether banners move to the left, so that the next one comes from the right.</summary>
    [NotStored] public bool isLeft = true;

    Routine? routine;

    /// <summary>The banner that was visible when the current swipe began.</summary>
    int swipedImageNum;

    protected override void WhenStarted()
    {
        foreach (var (i, collection) in eventCollection.Take(eventAmount).Index())
        {
            var banner = Create<Lobby_EventImage>("UI/Lobby/EventImage", mask_ImagePosition);
            banner.Init(collection);
            imageList.Add(banner.Transform);

            var button = Create<EventImageSelectButton>("UI/Lobby/EventImageSelectButton", grid_ButtonPosition);
            button.lobby_EventList = this;
            button.myEventNumber = i;
            buttonImageList.Add(button.mark);
        }

        EndSlide();
    }

    static T Create<T>(string path, Transform parent) where T : Component =>
        SceneObject.Copy(ResourceManager.Instance.Load<SceneObject>(path)!, parent).Get<T>()!;

    protected override void EveryFrame() => ImageMovingTimeCheck();

    /// <summary>When the page closes, the running slide ends.</summary>
    protected override void WhenDisabled() => EndSlide();

    public void ImageMovingTimeCheck()
    {
        if (imageList.Count < 2 || selectButtonCheck)
            return;

        if (!isMoving)
            time += Clock.Delta;

        if (time > SecondsPerBanner)
            routine = StartRoutine(SlideToNext());
    }

    /// <summary>Slides to a banner, past all those in between.</summary>
    public void GoEventImage(int num)
    {
        if (num == nowShowImageNum)
            return;

        routine?.Stop();
        StopUpdateVariable(true);
        routine = StartRoutine(SlideTo(num));
    }

    void IBeginDrag.OnBeginDrag(PointerEvent pointer) => swipedImageNum = nowShowImageNum;

    /// <summary>Without this, a swipe counts as a click on the banner and opens its page.</summary>
    void IDrag.OnDrag(PointerEvent pointer)
    {
    }

    /// <summary>A swipe to the side shows the next banner or the one before.</summary>
    void IEndDrag.OnEndDrag(PointerEvent pointer)
    {
        var move = pointer.Position - pointer.PressPosition;
        if (MathF.Abs(move.X) <= MathF.Abs(move.Y))
            return;

        var target = swipedImageNum - MathF.Sign(move.X);
        if (target >= 0 && target < imageList.Count)
            GoEventImage(target);
    }

    /// <summary>Stops the automatic change of banners, or starts it again.</summary>
    /// <param name="check">Whether to stop it.</param>
    public void StopUpdateVariable(bool check)
    {
        selectButtonCheck = check;
        isMoving = check;
        time = 0;
    }

    IEnumerator SlideToNext()
    {
        isMoving = true;
        time = 0;
        isLeft = true;
        nextShowImageNum = (nowShowImageNum + 1) % imageList.Count;
        yield return Slide(movingSpeed);
        EndSlide();
    }

    IEnumerator SlideTo(int num)
    {
        while (nowShowImageNum != num)
        {
            MovingNumSetting(num);
            yield return Slide(JumpFactor * movingSpeed);
        }

        EndSlide();
    }

    /// <summary>Chooses the next banner on the way to the selected one.</summary>
    void MovingNumSetting(int selectNum)
    {
        isLeft = nowShowImageNum < selectNum;
        nextShowImageNum = nowShowImageNum + (isLeft ? 1 : -1);
    }

    IEnumerator Slide(float speed)
    {
        // If the last slide was interrupted, a slide in the same direction continues from there. One in the other
        // direction starts from the beginning.
        var x = imageList[nowShowImageNum].LocalPosition.X;
        var distance = Math.Max(0, isLeft ? -x : x);
        for (; distance < widthSize - ArrivalDistance; distance += speed * Clock.Delta)
        {
            PlaceBanners(distance);
            yield return null;
        }

        nowShowImageNum = nextShowImageNum;
        PlaceBanners(0);
    }

    void EndSlide()
    {
        StopUpdateVariable(false);
        PlaceBanners(0);
        for (var i = 0; i < buttonImageList.Count; i++)
            ButtonAlphaColorChange(i, i == nowShowImageNum);
    }

    void ButtonAlphaColorChange(int num, bool isOn) =>
        buttonImageList[num].Color = buttonImageList[num].Color with { A = isOn ? SelectedAlpha : OtherAlpha };

    /// <summary>
    /// Moves the visible banner by a distance, with the next one behind it. All others wait on the right.
    /// </summary>
    void PlaceBanners(float distance)
    {
        var direction = isLeft ? 1 : -1;
        foreach (var (i, banner) in imageList.Index())
        {
            var x = widthSize;
            if (i == nowShowImageNum)
                x = -direction * distance;
            else if (i == nextShowImageNum)
                x = direction * (widthSize - distance);

            banner.LocalPosition = banner.LocalPosition with { X = x };
        }
    }
}
