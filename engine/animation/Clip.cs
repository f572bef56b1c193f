using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// An animation clip: key poses over time. Each channel, such as the position of a foot, has its own keys. Values
/// between two keys are interpolated smoothly and never overshoot them.
/// </summary>
sealed class Clip(string name, float length, Clip.End end, Clip.Track[] tracks)
{
    readonly HashSet<int> animatedChannels = [.. tracks.Select(t => t.Channel)];

    public string Name => name;

    /// <summary>In seconds.</summary>
    public float Length => length;

    public bool Repeats => end == End.Repeats;

    /// <summary>Whether the clip stays in its last pose until another state is requested.</summary>
    public bool Holds => end == End.Holds;

    public bool Animates(int channel) => animatedChannels.Contains(channel);

    /// <summary>Adds this clip to a pose with a weight. Time goes from 0 to 1.</summary>
    public void AddTo(Span<Vector3> pose, float time, float weight)
    {
        foreach (var track in tracks)
            pose[track.Channel] += track.ValueAt(time) * weight;
    }

    /// <summary>What happens at the end of the clip.</summary>
    public enum End
    {
        StartsNextState,
        Repeats,
        Holds,
    }

    public readonly record struct Key(float Time, Vector3 Value);

    /// <summary>The keys of one channel.</summary>
    public sealed class Track
    {
        readonly float[] times;
        readonly Vector3[] values;
        readonly Vector3[] slopes;

        public Track(int channel, List<Key> keys, bool repeats)
        {
            Channel = channel;
            times = keys.Select(k => k.Time).ToArray();
            values = keys.Select(k => k.Value).ToArray();
            slopes = new Vector3[values.Length];
            for (var i = 0; i < values.Length; i++)
            {
                for (var axis = 0; axis < 3; axis++)
                    slopes[i][axis] = SlopeAt(i, axis, repeats);
            }
        }

        public int Channel { get; }

        /// <summary>
        /// The slope is zero where the value turns round or comes to rest. Otherwise it lies between the slopes
        /// before and after.
        /// </summary>
        float SlopeAt(int key, int axis, bool repeats)
        {
            var last = values.Length - 1;
            var isEnd = key == 0 || key == last;
            if (last == 0 || isEnd && !repeats)
                return 0;

            // A repeating clip ends in the pose it starts with, so its first and last key share their neighbours.
            var before = key == 0 ? last - 1 : key - 1;
            var after = key == last ? 1 : key + 1;
            var timeBefore = key == 0 ? times[last] - times[before] : times[key] - times[before];
            var timeAfter = key == last ? times[after] - times[0] : times[after] - times[key];
            var slopeBefore = (values[key][axis] - values[before][axis]) / timeBefore;
            var slopeAfter = (values[after][axis] - values[key][axis]) / timeAfter;
            if (slopeBefore * slopeAfter <= 0)
                return 0;

            // The harmonic mean of both slopes, in which the one of the nearer key counts more.
            var weightBefore = 2 * timeAfter + timeBefore;
            var weightAfter = timeAfter + 2 * timeBefore;
            return (weightBefore + weightAfter) / (weightBefore / slopeBefore + weightAfter / slopeAfter);
        }

        public Vector3 ValueAt(float time)
        {
            if (time <= times[0])
                return values[0];

            var next = 1;
            while (next < times.Length && times[next] < time)
                next++;

            if (next == times.Length)
                return values[^1];

            var length = times[next] - times[next - 1];
            var t = (time - times[next - 1]) / length;
            // A cubic Hermite curve.
            var t2 = t * t;
            var t3 = t * t * t;
            return values[next - 1] * (2 * t3 - 3 * t2 + 1) + slopes[next - 1] * ((t3 - 2 * t2 + t) * length)
                + values[next] * (3 * t2 - 2 * t3) + slopes[next] * ((t3 - t2) * length);
        }
    }
}
