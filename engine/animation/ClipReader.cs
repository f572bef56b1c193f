using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Reads animation clips from a file.
/// <code>
/// pose NAME  [POSE ...] CHANNEL X Y Z ...   defines a pose that can be used by name below
/// use NAME                                  includes the poses of another file of the folder
/// clip NAME SECONDS [repeats|holds]         starts a clip; its keys follow
/// TIME  [POSE ...] CHANNEL X Y Z ...        a key: a time from 0 to 1 and the pose at that time
/// echo CHANNEL of CHANNEL LATER  X Y Z      repeats a motion later in a looping clip, multiplied by these factors
/// </code>
/// </summary>
sealed class ClipReader(AssetFile file, List<string> channels)
{
    readonly Dictionary<string, List<(int Channel, Vector3 Value)>> poses = [];
    readonly List<Clip> clips = [];

    /// <summary>The keys of the current clip by channel.</summary>
    readonly SortedDictionary<int, List<Clip.Key>> keys = [];
    string? name;
    float length;
    Clip.End end;

    /// <summary>Adds channels that are new to the list.</summary>
    public static List<Clip> Read(AssetFile file, List<string> channels)
    {
        var reader = new ClipReader(file, channels);
        foreach (var line in TextLine.Read(file))
        {
            try
            {
                reader.Read(line);
            }
            catch (FormatException e)
            {
                TemplateReader.Report(file.FullName, line.LineNumber, e.Message);
            }
        }

        reader.Finish();
        return reader.clips;
    }

    void Read(TextLine line)
    {
        switch (line.Word)
        {
            case "pose":
                poses[line.Text(1)] = Values(line, 2);
                break;
            case "use":
                UsePoses(line.Rest(1));
                break;
            case "clip":
                Finish();
                name = line.Text(1);
                length = line.Number(2);
                end = Clip.End.StartsNextState;
                if (line.Has("repeats"))
                    end = Clip.End.Repeats;
                else if (line.Has("holds"))
                    end = Clip.End.Holds;

                break;
            case "echo":
                Echo(ChannelOf(line.Text(1)), ChannelOf(line.Text(3)), line.Number(4), line.Point(5));
                break;
            default:
                if (name is null)
                    throw new FormatException("there is a key before the first clip");

                foreach (var (channel, value) in Values(line, 1))
                {
                    if (!keys.TryGetValue(channel, out var list))
                        keys[channel] = list = [];

                    list.Add(new Clip.Key(line.Number(0), value));
                }

                break;
        }
    }

    void UsePoses(string name)
    {
        var path = file.Path[..(file.Path.LastIndexOf('/') + 1)] + name;
        var other = file.Source.Find(path, ".clips") ?? throw new FormatException("missing clip file " + name);
        foreach (var line in TextLine.Read(other))
        {
            if (line.Word is "pose" or "use")
                Read(line);
        }
    }

    int ChannelOf(string channel)
    {
        var index = channels.IndexOf(channel);
        if (index >= 0)
            return index;

        channels.Add(channel);
        return channels.Count - 1;
    }

    List<(int Channel, Vector3 Value)> Values(TextLine line, int index)
    {
        var values = new List<(int Channel, Vector3 Value)>();
        while (index < line.Count)
        {
            if (poses.TryGetValue(line.Text(index), out var pose))
            {
                values.RemoveAll(v => pose.Exists(p => p.Channel == v.Channel));
                values.AddRange(pose);
                index++;
                continue;
            }

            // Values on the line itself override those of a pose that it uses.
            var channel = ChannelOf(line.Text(index));
            values.RemoveAll(v => v.Channel == channel);
            values.Add((channel, line.Point(index + 1)));
            index += 4;
        }

        return values;
    }

    void Echo(int channel, int source, float delay, Vector3 factors)
    {
        if (!keys.TryGetValue(source, out var list))
            throw new FormatException("the channel to repeat has no keys yet");

        keys[channel] = list.Where(k => k.Time < 1)
            .Select(k => new Clip.Key((k.Time + delay) % 1, k.Value * factors))
            .ToList();
    }

    void Finish()
    {
        if (name is null)
            return;

        var repeats = end == Clip.End.Repeats;
        foreach (var list in keys.Values)
        {
            list.Sort((a, b) => a.Time.CompareTo(b.Time));
            if (repeats && list.Count > 1)
                CloseLoop(list);
        }

        clips.Add(new Clip(name, length, end, keys.Select(k => new Clip.Track(k.Key, k.Value, repeats)).ToArray()));
        keys.Clear();
    }

    /// <summary>Makes a repeating channel start at 0 and end at 1 with the same value.</summary>
    static void CloseLoop(List<Clip.Key> list)
    {
        var first = list[0];
        var last = list[^1];
        var gap = 1 - last.Time + first.Time;
        Vector3 value;
        if (first.Time == 0)
            value = first.Value;
        else if (last.Time == 1)
            value = last.Value;
        else
            value = Vector3.Lerp(last.Value, first.Value, (1 - last.Time) / gap);

        if (first.Time > 0)
            list.Insert(0, new Clip.Key(0, value));

        if (last.Time < 1)
            list.Add(new Clip.Key(1, value));
    }
}
