using System.Collections;

namespace Ironveil.Client;

/// <summary>The lobby's banners: one is in view, and every three seconds the next slides in.</summary>
public sealed class Lobby_EventList : Component
{
    const float RestSeconds = 3;

    /// <summary>A jump is so many times as fast.</summary>
    const float JumpFactor = 3;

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
    [NotStored] public int nowShowImageNum;

    /// <summary>Seconds that the banner has rested.</summary>
    [NotStored] public float time;
    [NotStored] public bool isMoving;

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
        if (imageList.Count > 1 && !isMoving && (time += Clock.Delta) > RestSeconds)
            routine = StartRoutine(SlideTo((nowShowImageNum + 1) % imageList.Count, 1, movingSpeed));
    }

    /// <summary>Passes all banners on the way.</summary>
    public void GoEventImage(int num)
    {
        if (num == nowShowImageNum)
            return;

        routine?.Stop();
        routine = StartRoutine(SlideTo(num, Math.Sign(num - nowShowImageNum), JumpFactor * movingSpeed));
    }

    /// <param name="way">1 brings banners in from the right, -1 from the left.</param>
    IEnumerator SlideTo(int num, int way, float speed)
    {
        isMoving = true;
        while (nowShowImageNum != num)
        {
            var next = (nowShowImageNum + way + imageList.Count) % imageList.Count;
            for (var moved = Math.Max(0, -way * imageList[nowShowImageNum].LocalPosition.X); moved < widthSize - 0.5f; moved += speed * Clock.Delta)
            {
                Place(next, way, moved);
                yield return null;
            }

            Place(nowShowImageNum = next, way, 0);
        }

        Rest();
    }

    void Rest()
    {
        (isMoving, time) = (false, 0);
        Place(nowShowImageNum, 1, 0);
        foreach (var (i, mark) in buttonImageList.Index())
            mark.Color = mark.Color with { A = i == nowShowImageNum ? ShownAlpha : OtherAlpha };
    }

    /// <summary>The banner in view has moved so far, the next follows it, and all others wait on the right.</summary>
    void Place(int next, int way, float moved)
    {
        foreach (var (i, banner) in imageList.Index())
            banner.LocalPosition = banner.LocalPosition with { X = i == nowShowImageNum ? -way * moved : i == next ? way * (widthSize - moved) : widthSize };
    }
}
