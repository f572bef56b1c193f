/*
 * Measures how much longer frames take while a mailbox of 200 mails scrolls than while the room
 * list does. The room list is scrolled first in the same window, and its time becomes the divisor
 * for the mailbox's median frame.
 */
namespace Ironveil.Tools;

static class MailBench
{
    /// <summary>Scrolling a full mailbox in every frame, compared with the room list.</summary>
    public static void Run()
    {
        if (!CanDraw("mail"))
            return;

        const int mails = 200, frames = 300;
        var host = new WindowHost("Bench", ScreenWidth, ScreenHeight);
        var roomListTime = RoomsBench.ScrollRooms(host);
        var screens = UIManager.instance;
        screens.DestroyAll();
        CSVManager.instance.ReadAllCsv();
        var mailbox = screens.Open<LobbyMailUI>()!;
        mailbox.Mail_Info_Ack(
            [.. Enumerable.Range(0, mails).Select(i => new KX_MAILBOX
            {
                title = "211", // "Event reward"
                item_id = 255101 + i % 7, // gifts of money, keys and coins
                end_date = $"2099-01-{1 + i % 28:00}",
                message = "",
            })]);
        for (var i = 0; i < 60; i++)
            host.Frame();

        var view = mailbox.Owner.GetBelow<ScrollView>()!;
        // The query is lazy: the frames are only drawn when ElementAt asks for the median below,
        // so the window must stay open until then.
        var times = Enumerable.Range(0, frames).Select(i => Time(() =>
        {
            view.VerticalPosition = 1 - (float)i / frames;
            host.Frame();
        })).Order();
        Print("mail.scroll", times.ElementAt(frames / 2) / roomListTime, "times", limit: 1.2);
        host.Close();
    }
}
