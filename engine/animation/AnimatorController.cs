using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Ironveil.Engine;

/// <summary>
/// The layers of an animator with their states, and the clips that the states play. It is read from an XML file; the
/// clips are in files beside it.
/// <code>
/// &lt;Animator rig="Body"&gt;                                     what the channels move: Body, Hands, or objects
/// &lt;Animator like="Hands" clips="Pistol Common"/&gt;              the layers of another controller with other clips
///   &lt;Layer trigger="Trigger" number="AnimationType" set="WeaponType"&gt;
///                                                                the trigger enters the state whose number is in
///                                                                AnimationType; WeaponType selects the clips
///     &lt;Set is="1 8" clips="Rifle Common"/&gt;                 the clips for these values of the parameter
///     &lt;State name="Fire" number="3" clip="shoot" speed="FireSpeed" fade="0.05" then="Idle"&gt;
///       &lt;Clip name="Run" at="1 0"/&gt;                        with mix="MoveSpeed Height": blends several clips,
///                                                                each fully used at its values
///       &lt;Go to="Idle" when="Move is 1"/&gt;
///       &lt;Call at="0.5" method="OnShown"/&gt;                  calls a method of the animator's object
/// </code>
/// </summary>
public sealed class AnimatorController
{
    readonly List<Clip> clips = [];

    AnimatorController(string name) => Name = name;

    public string Name { get; }

    internal string Rig { get; private set; } = "";

    internal List<AnimationLayer> Layers { get; } = [];

    /// <summary>The names of all channels that its clips move.</summary>
    internal List<string> Channels { get; } = [];

    /// <summary>The object layers on which a figure can stand, as a mask; 0 for objects that don't stand.</summary>
    internal int Ground { get; private set; }

    public float ClipLength(string clip) => clips.Find(c => c.Name == clip)?.Length ?? 0;

    internal static AnimatorController? Read(AssetFile file)
    {
        var controller = new AnimatorController(Path.GetFileName(file.Path));
        try
        {
            var root = Parse(file);
            if (root.Attribute("like") is { } like)
            {
                var other = file.Source.Find(file.Path[..(file.Path.LastIndexOf('/') + 1)] + like.Value, ".animator")
                    ?? throw new XmlException("missing controller " + like.Value);
                new ControllerReader(file, controller, root.Attribute("clips")?.Value).Read(Parse(other));
            }
            else
            {
                new ControllerReader(file, controller, null).Read(root);
            }
        }
        catch (XmlException e)
        {
            TemplateReader.Report(file.FullName, e.LineNumber, e.Message);
            return null;
        }

        return controller;
    }

    static XElement Parse(AssetFile file)
    {
        using var reader = XmlReader.Create(file.FullName,
            new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
        return XDocument.Load(reader, LoadOptions.SetLineInfo).Root!;
    }

    /// <summary>Reads a controller from its file, with other clips if they are given.</summary>
    sealed class ControllerReader(AssetFile file, AnimatorController controller, string? otherClips)
    {
        readonly Dictionary<string, List<Clip>> files = [];

        public void Read(XElement root)
        {
            controller.Rig = Text(root, "rig") ?? "";
            controller.Ground = Engine.Layers.Mask((Text(root, "ground") ?? "").Split(' '));
            foreach (var element in root.Elements("Layer"))
                Guard(element, () => controller.Layers.Add(ReadLayer(element)));
        }

        AnimationLayer ReadLayer(XElement element)
        {
            var layer = new AnimationLayer
            {
                Trigger = Text(element, "trigger"),
                NumberParameter = Text(element, "number"),
                SetParameter = Text(element, "set"),
            };
            foreach (var set in element.Elements("Set"))
            {
                var fileNames = (Text(set, "clips") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
                layer.Sets.Add((Numbers(Text(set, "is") ?? ""), fileNames));
                Array.ForEach(fileNames, ReadClips);
            }

            if (layer.Sets.Count == 0)
            {
                var fileNames = (otherClips ?? Text(element, "clips") ?? controller.Name).Split(' ');
                layer.Sets.Add(([], fileNames));
                Array.ForEach(fileNames, ReadClips);
            }

            // Create all states first, because they refer to each other.
            foreach (var state in element.Elements("State"))
                layer.States.Add(new AnimationState(Text(state, "name") ?? ""));

            var index = 0;
            foreach (var state in element.Elements("State"))
            {
                var target = layer.States[index++];
                Guard(state, () => ReadState(state, target, layer));
            }

            ReadTransitions(element, layer.Transitions, layer);
            var clips = layer.States.SelectMany(s => s.Clips).SelectMany(set => set).Distinct().ToList();
            layer.Channels = Enumerable.Range(0, controller.Channels.Count)
                .Where(channel => clips.Exists(c => c.Animates(channel)))
                .ToArray();
            return layer;
        }

        void ReadState(XElement element, AnimationState state, AnimationLayer layer)
        {
            state.Number = (int)Number(element, "number", -1);
            state.Speed = Text(element, "speed");
            state.FadeTime = Number(element, "fade", state.FadeTime);
            state.BlendParameters = (Text(element, "mix") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var names = new List<string>();
            if (Text(element, "clip") is { } single)
            {
                names.Add(single);
                state.BlendPositions.Add(Vector2.Zero);
            }

            foreach (var clip in element.Elements("Clip"))
            {
                var values = Numbers(Text(clip, "at") ?? "0");
                names.Add(Text(clip, "name") ?? "");
                state.BlendPositions.Add(new Vector2(values[0], values.Length > 1 ? values[1] : 0));
            }

            state.Clips = layer.Sets
                .ConvertAll(set => names.ConvertAll(name => Find(set.Files, name)).ToArray())
                .ToArray();
            state.NextState = Text(element, "then") switch
            {
                null => state.Repeats ? null : layer.States[0],
                "" => null,
                var next => layer.FindState(next) ?? throw new FormatException("unknown state " + next),
            };
            ReadTransitions(element, state.Transitions, layer);
            foreach (var call in element.Elements("Call"))
                state.Calls.Add((Number(call, "at", 1), Text(call, "method") ?? ""));
        }

        void ReadTransitions(XElement element, List<(AnimationState To, AnimationCondition[] When)> transitions,
            AnimationLayer layer)
        {
            foreach (var transition in element.Elements("Go"))
            {
                Guard(transition, () =>
                {
                    var name = Text(transition, "to") ?? "";
                    var target = layer.FindState(name) ?? throw new FormatException("unknown state " + name);
                    transitions.Add((target, AnimationCondition.Parse(Text(transition, "when") ?? "")));
                });
            }
        }

        Clip Find(string[] fileNames, string name)
        {
            foreach (var fileName in fileNames)
            {
                if (files[fileName].Find(c => c.Name == name) is { } clip)
                    return clip;
            }

            throw new FormatException($"unknown clip {name} in {string.Join(", ", fileNames)}");
        }

        void ReadClips(string name)
        {
            if (files.ContainsKey(name))
                return;

            var folder = file.Path[..(file.Path.LastIndexOf('/') + 1)];
            if (file.Source.Find(folder + name, ".clips") is not { } clipFile)
                throw new FormatException("missing clip file " + name);

            files[name] = ClipReader.Read(clipFile, controller.Channels);
            controller.clips.AddRange(files[name]);
        }

        static string? Text(XElement element, string name) => element.Attribute(name)?.Value;

        static float Number(XElement element, string name, float fallback) =>
            Text(element, name) is { } text ? Numbers(text)[0] : fallback;

        static float[] Numbers(string text) => Array.ConvertAll(
            text.Split(' ', StringSplitOptions.RemoveEmptyEntries),
            t => float.TryParse(t, out var value) ? value : throw new FormatException(t + " is not a number"));

        void Guard(XElement element, Action read)
        {
            try
            {
                read();
            }
            catch (FormatException e)
            {
                Report(element, e.Message);
            }
        }

        void Report(XElement element, string what) =>
            TemplateReader.Report(file.FullName, ((IXmlLineInfo)element).LineNumber, what);
    }
}
