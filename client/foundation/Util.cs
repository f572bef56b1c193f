using System.Numerics;

namespace Ironveil.Client;

/// <summary>Tells which part of the game is running, and contains small shared functions.</summary>
public static partial class Util
{
    /// <summary>True in a map scene, from the moment it starts to load.</summary>
    public static bool IsIngame() =>
        LoadSceneManager.instance is { currentScene: >= eSceneType.ffa_Desert and <= eSceneType.survivor_island };

    public static bool IsScene(string value) => Scenes.Active.Name == value;

    /// <summary>True in practice and in the tutorial.</summary>
    public static bool IsTraining() =>
        Ingame.Instance.OrNull() is
        {
            CurrentGameMode: EGameModeType.MODETYPE_TRAINING
            or EGameModeType.MODETYPE_TUTORIAL
        };

    /// <summary>True if the room's mode is survival, also before the match has started.</summary>
    public static bool IsSurvivorMode() =>
        UserInfo.instance.myStats.gameRoomData.room_type == (byte)EGameModeType.MODETYPE_SURVIVOR;

    public static bool IsEventMode() => Ingame.Instance.OrNull() is { CurrentGameMode: EGameModeType.MODETYPE_EVENT };

    /// <summary>Whether a room member is the host.</summary>
    public static bool IsCaptain(ushort id) =>
        UserInfo.instance.myStats is { } stats
            && stats.gameRoomData.room_userdata.TryGetValue(id, out var member) && member.captain;

    public static bool IsCaptain() => Character.MyPlayer != null && IsCaptain(Character.MyPlayer.Id);

    public static eGameServerType GetGameServerType() =>
        UserInfo.instance.myStats is { } stats
            ? (eGameServerType)stats.lobbyuserData.my_server_type
            : eGameServerType.Unknown;

    [Unused]
    public static bool IsNormalGameServerType() => GetGameServerType() == eGameServerType.Normal;

    public static bool IsClanGameServerType() => GetGameServerType() == eGameServerType.Clan;

    public static CHANNEL_TYPE GetGameChannelType() =>
        UserInfo.instance.myStats is { } stats
            ? (CHANNEL_TYPE)stats.lobbyuserData.my_channel_type
            : CHANNEL_TYPE.Unknown;

    [Unused]
    public static bool IsNormalChannelType() => GetGameChannelType() == CHANNEL_TYPE.CT_GENERAL;

    public static bool IsClanChannelType() => GetGameChannelType() == CHANNEL_TYPE.CT_CLAN_CHANNEL;

    public static bool IsClanGameModeType(EGameModeType gameModeType) =>
        gameModeType is EGameModeType.MODETYPE_CLAN or EGameModeType.MODETYPE_CLAN_SNIPERX
            or EGameModeType.MODETYPE_CLAN_LADDER;

    public static bool IsClanGameModeType(byte modeType) => IsClanGameModeType((EGameModeType)modeType);

    /// <summary>
    /// The name of a clan or ranked channel: short for the lobby's caption box, complete for a list row.
    /// </summary>
    public static string ChangeChannelText(int num, bool boxtype)
    {
        // Players see ranked channels as "Rookie".
        const int lastNormal = 10, lastRanked = 12;
        const int clanText = 1500, rankedText = 1617, channelText = 1915;
        var isClan = num > lastRanked;
        var caption = TLanguageManager.GetText(isClan ? clanText : rankedText, isCapital: true);
        var number = isClan ? num - lastRanked : Math.Max(0, num - lastNormal);
        return boxtype ? $"{caption}.{number}" : $"{caption} {TLanguageManager.GetText(channelText)} {number}";
    }

    /// <summary>Adds or subtracts one full turn, so that each angle is between -180 and 180.</summary>
    public static float AngleCheck(float angle)
    {
        if (angle < -180)
            angle += 360;

        return angle > 180 ? angle - 360 : angle;
    }

    [Unused]
    public static Vector2 AngleCheck(Vector2 angles) => new(AngleCheck(angles.X), AngleCheck(angles.Y));

    [Unused]
    public static Vector3 AngleCheck(Vector3 angles) =>
        new(AngleCheck(angles.X), AngleCheck(angles.Y), AngleCheck(angles.Z));

    public static bool IsMobile => App.Platform != PlatformKind.Desktop;

    public static bool IsPC => !IsMobile;

    /// <summary>
    /// Locks or releases the pointer. On devices with touch buttons it is never locked, because there the mouse acts
    /// as a finger.
    /// </summary>
    public static void HideMouse(bool value) => Input.PointerLocked = value && IsPC;

    /// <summary>A mask of all layers except one. An unknown name removes the last layer.</summary>
    [Unused]
    public static int GetLayerExcept(string layer) => ~(1 << (Layers.NumberOf(layer) & 31));

    /// <summary>Moves an object and all active objects below it to a layer.</summary>
    public static void ChangeLayer(SceneObject game, string value)
    {
        var layer = Layers.NumberOf(value);
        if (layer < 0)
            return;

        game.Layer = layer;
        foreach (var part in game.GetAllBelow<Transform>())
            part.Owner.Layer = layer;
    }

    public static string GetString(params string[] values)
    {
        var builder = TLanguageManager.Instance.Builder.Clear();
        foreach (var value in values)
            builder.Append(value);

        return builder.ToString();
    }

    /// <summary>The member with the next value. After the last one comes the first.</summary>
    [Unused]
    public static T EnumNext<T>(T src) where T : notnull
    {
        if (!typeof(T).IsEnum)
            throw new ArgumentException($"Argument {typeof(T).FullName} is not an Enum");

        var members = Enum.GetValues(typeof(T)).Cast<T>().Distinct().Order().ToList();
        return members[(members.IndexOf(src) + 1) % members.Count];
    }

    public static int GetEnumCount<T>() => typeof(T).IsEnum ? Enum.GetNames(typeof(T)).Length : 0;

    /// <summary>The component on the topmost object that has one, searching upwards from here.</summary>
    [Unused]
    public static T? GetRootComponent<T>(Transform tr) where T : class
    {
        T? found = null;
        for (var current = tr; current is not null; current = current.Parent)
            found = current.Owner.Get<T>() ?? found;

        return found;
    }

    /// <summary>Smooths a line, with a point about every <paramref name="segmentSize"/>.</summary>
    [Unused]
    public static List<Vector3> SmoothLine(List<Vector3> inputPoints, float segmentSize)
    {
        var line = new List<Vector3>();
        for (var i = 0; i < inputPoints.Count; i++)
        {
            line.Add(inputPoints[i]);
            if (i + 1 == inputPoints.Count)
                break;

            var parts = (int)(Vector3.Distance(inputPoints[i], inputPoints[i + 1]) / segmentSize);
            for (var j = 1; j < parts; j++)
                line.Add(Between(inputPoints, i, (float)j / parts));
        }

        return line;
    }

    /// <summary>
    /// A cubic curve through all points. Its slope at each point is the average of the two neighbouring segments.
    /// </summary>
    static Vector3 Between(List<Vector3> points, int from, float fraction)
    {
        Vector3 Slope(int index)
        {
            var before = Math.Max(index - 1, 0);
            var after = Math.Min(index + 1, points.Count - 1);
            return (points[after] - points[before]) / (after - before);
        }

        var t2 = fraction * fraction;
        var t3 = t2 * fraction;
        return (2 * t3 - 3 * t2 + 1) * points[from] + (t3 - 2 * t2 + fraction) * Slope(from)
            + (3 * t2 - 2 * t3) * points[from + 1] + (t3 - t2) * Slope(from + 1);
    }
}
