namespace Ironveil.Client;

/// <summary>The kinds of banners. All banners in the template are of the kind <see cref="wepAddress"/>.</summary>
public enum EventName
{
    None = 0,

    /// <summary>A click opens a web page, the same one for all banners.</summary>
    wepAddress = 1,

    /// <summary>A click does nothing.</summary>
    Shop = 2,
}

/// <summary>The content of a banner.</summary>
public sealed class EventCollection : Component
{
    [Optional] public Sprite? eventImage;
    public EventName eventName;

    /// <summary>The address that is opened is in the settings.</summary>
    public string wepAddress = "";

    /// <summary>The number of the language text for the heading.</summary>
    public int heading;

    /// <summary>The number of the language text below the heading.</summary>
    public int caption;
}

/// <summary>A banner in the lobby.</summary>
public sealed class Lobby_EventImage : Component
{
    public Image m_image = null!;
    public Text heading = null!;
    public Text caption = null!;

    [NotStored] public EventName e_Name;
    [NotStored, Unused] public string wepAddress = "";

    public void Init(EventCollection collection)
    {
        m_image.Sprite = collection.eventImage ?? m_image.Sprite;
        e_Name = collection.eventName;
        wepAddress = collection.wepAddress;
        // This has the same effect as a number in the template: the texts follow the language.
        Text.IdGiven?.Invoke(heading, collection.heading);
        Text.IdGiven?.Invoke(caption, collection.caption);
    }

    /// <summary>
    /// Opens the page whose address is in the settings. Nothing happens while a web page is open.
    /// </summary>
    public void OnClick_Event()
    {
        if (e_Name == EventName.wepAddress && !UIManager.instance.IsOpen(eUItype.WebView_Canclebutton)
            && Web.Page("EventPage") is { Length: > 0 } address)
            App.OpenAddress(address);
    }
}
