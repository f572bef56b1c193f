using System.Collections;
using System.Text.Json;

namespace Ironveil.Client;

/// <summary>A friend on Facebook.</summary>
public sealed record FB_userInfo(string uid, string name, Sprite? pic);

// The player's Facebook friends. The game never requests them, so only AllowRetry has an effect.
public sealed partial class FacebookScript
{
    const int PictureAttempts = 3;

    static readonly TimeSpan PictureTimeout = TimeSpan.FromSeconds(5);

    /// <summary>By Facebook user id.</summary>
    [NotStored] public Dictionary<string, FB_userInfo> FBlist = [];

    /// <summary>The number of friends in the last answer.</summary>
    [NotStored, Unused] public int FBapiCnt;

    int downloads;

    static LobbyFriendsUI? Friends => UIManager.instance.GetUI<LobbyFriendsUI>(true);

    /// <summary>Called when the friends page shows its Facebook tab. Does nothing.</summary>
    public void DealWidthFBMenu(bool isLoggedIn)
    {
    }

    /// <summary>Shows the friends in an answer from Facebook.</summary>
    [Unused]
    public void FriendListCallBack(FacebookResult result)
    {
        if (result.Error.Length > 0)
            return;

        using var answer = JsonDocument.Parse(result.RawResult);
        var friends = answer.RootElement.GetProperty("data");
        FBapiCnt = friends.GetArrayLength();
        foreach (var friend in friends.EnumerateArray())
        {
            var id = friend.GetProperty("id").ToString();
            if (!FBlist.ContainsKey(id))
                StartRoutine(DownloadImage(id, friend.GetProperty("name").ToString(),
                    friend.GetProperty("picture").GetProperty("data").GetProperty("url").ToString()));
        }

        StartRoutine(DownloadCheck());
    }

    public IEnumerator DownloadImage(string uid, string name, string url)
    {
        downloads++;
        for (var attempt = 0; attempt < PictureAttempts; attempt++)
        {
            var picture = Web.Fetch(url, PictureTimeout);
            yield return Wait.For(picture);
            if (picture.IsCompletedSuccessfully)
            {
                var friend = new FB_userInfo(uid, name, SavePicture(picture.Result));
                if (FBlist.TryAdd(uid, friend))
                    Friends?.CreateFriOBJ(uid, name, friend.pic);

                break;
            }

            yield return null;
        }

        downloads--;
    }

    /// <summary>Ends the wait on the screen when all downloads have succeeded or failed.</summary>
    public IEnumerator DownloadCheck()
    {
        yield return Wait.Until(() => downloads == 0);
        UIManager.instance.StopWaiting();
    }

    /// <summary>
    /// Saves a picture so that it can be drawn. The file name is generated, because the id comes from outside.
    /// </summary>
    Sprite? SavePicture(byte[] picture)
    {
        var folder = Directory.CreateDirectory(Path.Combine(App.DataFolder, "friends")).FullName;
        var name = $"friend{FBlist.Count}";
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), picture);
        return new AssetSource(folder).Load<Sprite>(name);
    }

    /// <summary>Enables the Facebook button of the friends page again after a failed sign-in.</summary>
    static void AllowRetry()
    {
        if (Friends is not { } friends)
            return;

        friends.CanTouchFacebook = true;
        friends.FacebookButtonCheck();
    }
}
