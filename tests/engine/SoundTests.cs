using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Sounds that are made from recipes, and how they are played.</summary>
public class SoundTests : EngineFixture
{
    /// <summary>The samples per second of each channel.</summary>
    const int Rate = 44100;

    static SoundSamples Render(string recipe) => Synthesiser.Render(SoundRecipe.Read(recipe));

    /// <summary>The pitch in hertz whose period fits the samples best.</summary>
    static double PitchOf(SoundSamples samples, double from, double to)
    {
        var best = 0.0;
        var pitch = 0.0;
        for (var tried = from; tried <= to; tried *= 1.001)
        {
            var sum = Complex.Zero;
            for (var i = 0; i < Math.Min(samples.Values.Length, samples.Rate); i++)
                sum += samples.Values[i] * Complex.FromPolarCoordinates(1, Math.Tau * tried * i / samples.Rate);

            if (sum.Magnitude > best)
            {
                best = sum.Magnitude;
                pitch = tried;
            }
        }

        return pitch;
    }

    [Theory]
    [InlineData("sine")]
    [InlineData("triangle")]
    [InlineData("saw")]
    [InlineData("square")]
    [InlineData("ring")]
    [InlineData("pluck")]
    public void Tones_have_the_pitch_of_their_recipe(string wave) =>
        Assert.Equal(440, PitchOf(Render($"{wave} pitch=440 fall=1.5"), from: 400, to: 480), 1.5);

    [Fact]
    public void The_length_follows_from_the_text_and_the_samples_match_it()
    {
        var recipe = SoundRecipe.Read("""
            # Three beeps, and a hall.
            sine  at=.5 rise=.01 hold=.2 fall=.29 times=3 every=1
            noise fall=.1
            level .5
            """);
        // The last beep begins after 2.5 seconds and takes half a second.
        const int seconds = 3;
        Assert.Equal(seconds, recipe.Length, 0.001);
        var samples = Synthesiser.Render(recipe);
        Assert.Equal(seconds * Rate, samples.Frames, 2.0);

        // It is as loud as the recipe says, and silent at the end.
        Assert.Equal(0.5, samples.Values.Max(v => Math.Abs((int)v)) / (double)short.MaxValue, 0.01);
        Assert.Equal(0, samples.Values[^1], 40.0);

        // The echo of a hall makes a short sound longer.
        Assert.True(SoundRecipe.Read("noise fall=.1\nroom 30 .2").Length > 1);
    }

    [Theory]
    [InlineData("sine pitch=high", "line 1: high is not a number")]
    [InlineData("sine\nhorn", "line 2: unknown word horn")]
    [InlineData("noise loud=3", "line 1: a layer has no value loud")]
    [InlineData("speech \"D OUCH\"", "line 1: unknown speech sound OUCH")]
    [InlineData("use nothing", "line 1: unknown sound nothing")]
    public void Errors_name_line_and_word(string recipe, string fault) =>
        Assert.Equal(fault, Assert.Throws<FormatException>(() => SoundRecipe.Read(recipe)).Message);

    [Fact]
    public void Every_shipped_sound_is_audible()
    {
        var sounds = Assets.LoadAll<Sound>("Sound");
        Assert.Empty(Errors);
        // No two names differ only in capitals.
        Assert.Equal(sounds.Length, sounds.Select(s => s.Name.ToLowerInvariant()).Distinct().Count());
        const int audible = 5000;
        foreach (var sound in sounds)
        {
            Assert.InRange(sound.Length, 0.03f, 30);
            sound.Render();
            Assert.True(sound.Samples!.Values.Max(v => Math.Abs((int)v)) > audible, sound.Name + " is silent");
        }

        // Every sound named in the weapon table exists.
        var names = sounds.Select(s => s.Name.ToLowerInvariant()).ToHashSet();
        var rows = Assets.Load<TextAsset>("CSV/Weapon")!.Text
            .Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Select(l => l.Trim().Split(','))
            .ToArray();
        var headings = rows[0];
        for (var column = 0; column < headings.Length; column++)
        {
            if (!headings[column].EndsWith("_SOUND_NAME"))
                continue;

            Assert.All(rows.Skip(1).Where(r => r[column].Length > 0),
                r => Assert.Contains(r[column].ToLowerInvariant(), names));
        }
    }

    [Fact]
    public void Music_loops_without_a_gap()
    {
        var music = Assets.Load<Sound>("Music/BGMTitle")!;
        Assert.InRange(music.Length, 120, 400);

        // A short piece loops without a click: the step from the last sample to the first one is no larger than the
        // others. The samples of the two channels alternate.
        var piece = Render("score\ntempo 90\nkey A\nchords Am9 Fmaj7\npad 1\nbass 1\nroom 20 .3");
        Assert.Equal(2, piece.Channels);
        var largestStep = Enumerable.Range(1, piece.Frames - 1)
            .Max(i => Math.Abs(piece.Values[i * 2] - piece.Values[i * 2 - 2]));
        Assert.InRange(Math.Abs(piece.Values[0] - piece.Values[^2]), 0, largestStep);
    }

    [Fact]
    public void A_source_plays_in_game_time_on_every_host()
    {
        var source = SceneObject.Create("source").Add<SoundSource>();
        source.Play();
        Assert.False(source.IsPlaying);

        // The sound is two seconds long, and the first half second is skipped.
        source.Clip = new Sound("test", SoundRecipe.Read("sine hold=1 rise=.5 fall=.5"));
        source.Play(0.5f);
        Host.Run(1.4);
        Assert.True(source.IsPlaying);
        Assert.Equal(1.9, source.Position, 0.03);
        Host.Run(0.2);
        Assert.False(source.IsPlaying);

        // The second half plays twice as fast.
        source.Play();
        Host.Run(1);
        source.Pitch = 2;
        Host.Run(0.4);
        Assert.True(source.IsPlaying);
        Host.Run(0.2);
        Assert.False(source.IsPlaying);

        // A hidden source stops. When it is shown again, it only plays if it is set to.
        source.Play();
        source.Owner.SetActive(false);
        source.Owner.SetActive(true);
        Assert.False(source.IsPlaying);
        source.PlayOnEnable = true;
        source.Loop = true;
        source.Owner.SetActive(false);
        source.Owner.SetActive(true);
        Host.Run(10);
        Assert.True(source.IsPlaying);
    }

    /// <summary>A loudspeaker that only measures the volume.</summary>
    sealed class FakeDevice : ISoundDevice
    {
        public SoundFiller? Filler;

        public bool HasFailed { get; set; }

        public void Start(SoundFiller fill, int rate) => Filler = fill;

        public void Dispose()
        {
        }

        /// <summary>Plays a tenth of a second and returns the volume of the left and right channels.</summary>
        public (double Left, double Right) Listen()
        {
            const int frames = Rate / 10, channels = 2;
            var buffer = new float[frames * channels];
            Filler!(buffer);
            double VolumeOf(int channel) =>
                Math.Sqrt(buffer.Where((_, i) => i % channels == channel).Sum(v => (double)v * v) / frames);
            return (VolumeOf(0), VolumeOf(1));
        }
    }

    [Fact]
    public void Stereo_gives_direction_and_distance_and_the_master_volume_applies()
    {
        var device = new FakeDevice();
        using var board = new SoundBoard(device);
        var eye = SceneObject.Create("eye");
        eye.Tag = "MainCamera";
        eye.Add<Camera>();
        var source = SceneObject.Create("shot").Add<SoundSource>();
        source.Clip = new Sound("tone", SoundRecipe.Read("sine pitch=500 hold=9 rise=.01 fall=1"));
        source.Clip.Render();
        source.SpatialBlend = 1;
        source.MaxDistance = 40;
        source.LinearRollOff = true;
        source.Play();

        // The volume of a shot at a place. It changes gradually, so the first tenth of a second doesn't count.
        (double Left, double Right) At(Vector3 place)
        {
            source.Transform.Position = place;
            board.Update();
            device.Listen();
            return device.Listen();
        }

        var left = At(new Vector3(-10, 0, 0));
        var right = At(new Vector3(10, 0, 0));
        Assert.True(left.Left > left.Right * 1.8);
        Assert.True(right.Right > right.Left * 1.8);
        var near = At(new Vector3(0, 0, 5));
        var far = At(new Vector3(0, 0, 30));
        Assert.Equal(near.Left, near.Right, 0.01);
        Assert.InRange(far.Left / near.Left, 0.15, 0.35);
        Assert.Equal(0, At(new Vector3(0, 0, source.MaxDistance + 1)).Left, 0.001);

        Listener.Volume = 0;
        Assert.Equal(0, At(new Vector3(0, 0, 5)).Left, 0.001);
        Listener.Volume = 1;

        source.Stop();
        board.Update();
        device.Listen();
        Assert.Equal(0, device.Listen().Left, 0.001);
    }

    [Fact]
    public void A_headset_that_is_plugged_in_later_plays_the_current_music()
    {
        var device = new FakeDevice();
        using var board = new SoundBoard(device);
        var title = PlayMusic();
        board.Update();
        // It takes a moment to find out that there is no device.
        device.HasFailed = true;
        board.Update();
        title.Stop();
        var lobby = PlayMusic();
        board.Update();
        Host.Run(5);

        device.HasFailed = false;
        board.Update();
        Assert.True(device.Listen().Left > 0.1);

        lobby.Stop();
        board.Update();
        device.Listen();
        Assert.Equal(0, device.Listen().Left, 0.001);

        static SoundSource PlayMusic()
        {
            var source = SceneObject.Create("music").Add<SoundSource>();
            source.Clip = new Sound("tone", SoundRecipe.Read("sine pitch=500 hold=1"));
            source.Clip.Render();
            source.Loop = true;
            source.Play();
            return source;
        }
    }

    [Fact]
    public void Too_many_sounds_end_the_one_with_the_least_left_to_hear()
    {
        // A shot with a long tail, and a step.
        var shot = Render("noise fall=.2\nroom 30 .2");
        var step = Render("noise fall=.2");
        var mixer = new SoundMixer();
        static Voice Play(SoundSamples samples, float volume, float from = 0, bool loops = false) =>
            new(samples, from * samples.Rate, loops) { Target = new EarVolume(volume, volume, 1) };

        var tails = Enumerable.Range(0, 47).Select(_ => Play(shot, volume: 1, from: 0.5f)).ToArray();
        var distantEngine = Play(step, volume: 1e-4f, loops: true);
        foreach (var voice in tails.Append(distantEngine))
            mixer.Add(voice);

        // The step is quieter than the shots were, but not than their tails.
        var nearStep = Play(step, volume: 0.3f);
        var ownShot = Play(shot, volume: 1);
        var distantStep = Play(step, volume: 1e-5f);
        mixer.Add(nearStep);
        Assert.True(distantEngine.IsFadingOut);
        mixer.Add(ownShot);
        Assert.Single(tails, t => t.IsFadingOut);
        mixer.Add(distantStep);
        Assert.True(distantStep.IsOver);
        Assert.False(nearStep.IsFadingOut || ownShot.IsFadingOut);

        // The tails end before their samples do, when they can't be heard any more.
        var buffer = new float[2048];
        for (var i = 0; i < 2 * Rate / buffer.Length; i++)
            mixer.Fill(buffer);

        Assert.All(tails, t => Assert.True(t.IsOver && t.Position < shot.Frames * 0.9));
    }

    [Fact]
    public void Sounds_do_not_pile_up_while_the_device_is_suspended()
    {
        var mixer = new SoundMixer();
        var step = Render("noise fall=.2");
        for (var i = 0; i < 1000; i++)
        {
            var voice = new Voice(step, 0, loops: false) { Target = new EarVolume(1, 1, 1) };
            mixer.Add(voice);
            // Its source has stopped.
            voice.IsFadingOut = true;
        }

        Assert.InRange(mixer.Count, 1, 100);
    }

    [Fact]
    public void An_engine_that_found_no_room_is_heard_after_the_shots()
    {
        var device = new FakeDevice();
        using var board = new SoundBoard(device);
        void Start(string recipe, float volume, bool loops)
        {
            var source = SceneObject.Create("source").Add<SoundSource>();
            source.Clip = new Sound("test", SoundRecipe.Read(recipe));
            source.Clip.Render();
            source.Volume = volume;
            source.Loop = loops;
            source.Play();
        }

        Start("sine pitch=300 hold=1", volume: 0.1f, loops: true);
        for (var i = 0; i < 50; i++)
            Start("noise fall=.1", volume: 1, loops: false);

        for (var i = 0; i < 5; i++)
        {
            board.Update();
            device.Listen();
            Host.Run(0.1);
        }

        Assert.InRange(device.Listen().Left, 0.02, 0.1);
    }
}
