namespace Ironveil.Engine;

/// <summary>Generates samples from recipes. The same recipe always gives the same samples.</summary>
static class Synthesiser
{
    /// <summary>Changing values are updated once per this many samples.</summary>
    const int Stride = 16;

    /// <summary>For filters that don't emphasise their frequency.</summary>
    const float NeutralSharpness = 0.7f;

    public static SoundSamples Render(SoundRecipe recipe)
    {
        var channels = Mix(recipe);
        Finish(channels, recipe);
        var frames = channels[0].Length;
        var values = new short[frames * channels.Length];
        for (var channel = 0; channel < channels.Length; channel++)
        {
            for (var i = 0; i < frames; i++)
            {
                var value = Math.Clamp(channels[channel][i], -1, 1);
                values[i * channels.Length + channel] = (short)MathF.Round(value * short.MaxValue);
            }
        }

        return new SoundSamples(values, channels.Length, recipe.Rate);
    }

    /// <summary>Mixes all layers with echoes and reverberation, at any volume.</summary>
    static float[][] Mix(SoundRecipe recipe)
    {
        var frames = Math.Max(1, (int)MathF.Ceiling(recipe.Length * recipe.Rate));
        var channels = new float[recipe.IsStereo ? 2 : 1][];
        for (var i = 0; i < channels.Length; i++)
            channels[i] = new float[frames];

        // A fixed seed: the same recipe must always sound the same.
        var random = new Random(recipe.Layers.Count * 7919 + frames);
        if (recipe.Score is { } score)
            score.Play(channels, recipe.Rate);

        foreach (var layer in recipe.Layers)
            Add(layer, channels, recipe.Rate, random);

        foreach (var (delay, gain, highestFrequency) in recipe.Echoes)
        {
            foreach (var channel in channels)
                Echo(channel, (int)(delay * recipe.Rate), gain, highestFrequency, recipe.Rate);
        }

        if (recipe.Room.Mix <= 0)
            return channels;

        for (var side = 0; side < channels.Length; side++)
        {
            var room = new SoundRoom(recipe.Room.Size, recipe.Rate, side);
            // In looping music, the reverberation of the end is heard at the start.
            if (recipe.IsLoop)
            {
                var tail = Math.Min(frames, (int)(SoundRoom.TailOf(recipe.Room.Size) * recipe.Rate));
                foreach (var value in channels[side].AsSpan(^tail..))
                    room.Process(value);
            }

            foreach (ref var value in channels[side].AsSpan())
                value += room.Process(value) * recipe.Room.Mix;
        }

        return channels;
    }

    static void Echo(float[] channel, int delay, float gain, float highestFrequency, int rate)
    {
        var filter = new SoundFilter();
        filter.Tune(highestFrequency, NeutralSharpness, rate);
        var dry = (float[])channel.Clone();
        for (var i = delay; i < channel.Length; i++)
        {
            filter.Feed(dry[i - delay]);
            channel[i] += filter.Low * gain;
        }
    }

    /// <summary>Removes frequencies that no loudspeaker can play, and scales the peak to the recipe's level.</summary>
    static void Finish(float[][] channels, SoundRecipe recipe)
    {
        var loudest = 1e-6f;
        foreach (var channel in channels)
        {
            var filter = new SoundFilter();
            const float lowestFrequency = 25;
            filter.Tune(lowestFrequency, NeutralSharpness, recipe.Rate);
            foreach (ref var value in channel.AsSpan())
            {
                filter.Feed(value);
                value = filter.High;
                loudest = MathF.Max(loudest, MathF.Abs(value));
            }
        }

        var gain = recipe.Level / loudest;
        // Fade out the last 4 ms, because a sudden end clicks.
        var fadeLength = recipe.IsLoop ? 0 : Math.Min(channels[0].Length, (int)(0.004f * recipe.Rate));
        foreach (var channel in channels)
        {
            for (var i = 0; i < channel.Length; i++)
            {
                var remaining = channel.Length - i;
                channel[i] *= gain * (remaining <= fadeLength ? remaining / (float)fadeLength : 1);
            }
        }
    }

    /// <summary>Adds all repetitions of a layer to the channels.</summary>
    static void Add(SoundLayer layer, float[][] channels, int rate, Random random)
    {
        var usedSamples = layer.UsedRecipe is { } other ? Normalise(Mix(other)[0]) : null;
        for (var repetitionIndex = 0; repetitionIndex < layer.Repetitions; repetitionIndex++)
        {
            float RandomFactor(float range) => 1 + layer.Variation * range * (random.NextSingle() * 2 - 1);
            // As a fraction of the interval.
            var delay = layer.Variation * 0.5f * random.NextSingle();
            var start = layer.Start + layer.RepeatInterval * (repetitionIndex + delay);
            var gain = layer.Gain * RandomFactor(0.7f);
            var tune = RandomFactor(0.12f);
            // For another recipe, the pitch is its speed; 1 is normal.
            var samples = usedSamples is not null
                ? Resample(usedSamples, layer.Pitch.From * tune)
                : Play(layer, tune, rate, random);
            for (var side = 0; side < channels.Length; side++)
            {
                var sideGain = channels.Length == 1 ? 1 : MathF.Sqrt((1 + (side == 0 ? -layer.Pan : layer.Pan)) / 2);
                var target = channels[side];
                var firstIndex = (int)(start * rate);
                for (var i = 0; i < samples.Length && firstIndex + i < target.Length; i++)
                    target[firstIndex + i] += samples[i] * gain * sideGain;
            }
        }
    }

    /// <summary>
    /// Scales a recipe used by another one to a standard volume, so that its gain always means the same.
    /// </summary>
    static float[] Normalise(float[] samples)
    {
        var loudest = 1e-6f;
        foreach (var value in samples)
            loudest = MathF.Max(loudest, MathF.Abs(value));

        foreach (ref var value in samples.AsSpan())
            value /= loudest;

        return samples;
    }

    static float[] Resample(float[] samples, float speed)
    {
        var result = new float[(int)(samples.Length / speed)];
        for (var i = 0; i < result.Length; i++)
        {
            var position = i * speed;
            var index = (int)position;
            var next = index + 1 < samples.Length ? samples[index + 1] : 0;
            result[i] = samples[index] + (next - samples[index]) * (position - index);
        }

        return result;
    }

    /// <summary>Generates one repetition of a layer.</summary>
    internal static float[] Play(SoundLayer layer, float tune, int rate, Random random)
    {
        var length = layer.Length;
        var samples = new float[(int)(length * rate) + 1];
        Fill(layer, samples, tune, rate, random);
        var low = new SoundFilter();
        var high = new SoundFilter();
        var band = new SoundFilter();
        // In a layer with speech, BendDuration contains the speed.
        var bendDuration = layer.BendDuration > 0 && layer.Wave != Wave.Speech ? layer.BendDuration : length;
        var loudness = 0f;
        var nextLoudness = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var stepInStride = i % Stride;
            if (stepInStride == 0)
            {
                var fraction = i / (bendDuration * rate);
                Tune(ref low, layer.LowPass, i, fraction, layer.FilterSharpness, rate);
                Tune(ref high, layer.HighPass, i, fraction, layer.FilterSharpness, rate);
                Tune(ref band, layer.BandPass, i, fraction, layer.FilterSharpness, rate);
                loudness = layer.LoudnessAt(i / (float)rate);
                nextLoudness = layer.LoudnessAt((i + Stride) / (float)rate);
            }

            // The first moments of a crack are over within one stride.
            var volume = layer.Attack * rate < Stride * 2 && i < Stride * 3
                ? layer.LoudnessAt(i / (float)rate)
                : loudness + (nextLoudness - loudness) * stepInStride / Stride;
            if (layer.Tremolo.Depth > 0)
            {
                var wave = MathF.Sin(MathF.Tau * layer.Tremolo.Rate * i / rate);
                volume *= 1 - layer.Tremolo.Depth * (0.5f + 0.5f * wave);
            }

            var value = samples[i] * volume;
            if (layer.Distortion > 0)
                value = MathF.Tanh(value * layer.Distortion);

            if (layer.BandPass.IsSet)
            {
                band.Feed(value);
                value = band.Band;
            }

            if (layer.LowPass.IsSet)
            {
                low.Feed(value);
                value = low.Low;
            }

            if (layer.HighPass.IsSet)
            {
                high.Feed(value);
                value = high.High;
            }

            samples[i] = value;
        }

        return samples;
    }

    static void Tune(ref SoundFilter filter, Sweep pitch, int index, float fraction, float sharpness, int rate)
    {
        if (pitch.IsSet && (index == 0 || pitch.Changes))
            filter.Tune(pitch.ValueAt(fraction), sharpness, rate);
    }

    static void Fill(SoundLayer layer, float[] samples, float tune, int rate, Random random)
    {
        switch (layer.Wave)
        {
            case Wave.Noise:
                foreach (ref var value in samples.AsSpan())
                    value = random.NextSingle() * 2 - 1;

                break;
            case Wave.Grit:
                // The product makes most grains quiet and only a few loud.
                foreach (ref var value in samples.AsSpan())
                {
                    var grain = random.NextSingle() * 2 - 1;
                    value = random.NextSingle() < layer.Pitch.From / rate ? grain * MathF.Abs(grain) * 8 : 0;
                }

                break;
            case Wave.Ring:
                FillRing(layer, samples, tune, rate, random);
                break;
            case Wave.Pluck:
                FillPluck(layer, samples, tune, rate, random);
                break;
            case Wave.Speech:
                Speech.Fill(layer, samples, tune, rate, random);
                break;
            default:
                FillTone(layer, samples, tune, rate);
                break;
        }
    }

    static void FillTone(SoundLayer layer, float[] samples, float tune, int rate)
    {
        var bend = (layer.BendDuration > 0 ? layer.BendDuration : layer.Length) * rate;
        var phase = 0f;
        var phaseStep = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % Stride == 0)
            {
                var wobble = layer.Vibrato.Depth > 0
                    ? 1 + layer.Vibrato.Depth * MathF.Sin(MathF.Tau * layer.Vibrato.Rate * i / rate)
                    : 1;
                phaseStep = layer.Pitch.ValueAt(i / bend) * tune * wobble / rate;
            }

            samples[i] = layer.Wave switch
            {
                Wave.Sine => MathF.Sin(MathF.Tau * phase),
                Wave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
                Wave.Saw => 2 * phase - 1 - Corner(phase, phaseStep),
                _ => (phase < 0.5f ? 1 : -1) + Corner(phase, phaseStep) - Corner((phase + 0.5f) % 1, phaseStep),
            };
            phase += phaseStep;
            phase -= MathF.Floor(phase);
        }
    }

    /// <summary>Rounds the jump of a sawtooth wave, which would sound harsh otherwise (the PolyBLEP method).</summary>
    static float Corner(float phase, float phaseStep)
    {
        if (phase < phaseStep)
        {
            var after = phase / phaseStep;
            return after + after - after * after - 1;
        }

        if (phase <= 1 - phaseStep)
            return 0;

        var previous = (phase - 1) / phaseStep;
        return previous * previous + previous + previous + 1;
    }

    static void FillRing(SoundLayer layer, float[] samples, float tune, int rate, Random random)
    {
        for (var overtone = 0; overtone < layer.Overtones.Length; overtone++)
        {
            var pitch = layer.Pitch.From * tune * layer.Overtones[overtone]
                * (1 + layer.Variation * 0.03f * (random.NextSingle() - 0.5f));
            // The samples can't hold frequencies above half their rate.
            if (pitch > rate * 0.45f)
                continue;

            // Rotate a point on a shrinking circle, which gives a tone without computing a sine per sample.
            var decayPerSample = MathF.Exp(-MathF.Pow(layer.Overtones[overtone], 0.8f) * 3 / (layer.Decay * rate));
            var (sin, cos) = MathF.SinCos(MathF.Tau * pitch / rate);
            var (x, y) = (0f, 1 / layer.Overtones[overtone]);
            for (var i = 0; i < samples.Length; i++)
            {
                samples[i] += x;
                (x, y) = ((x * cos + y * sin) * decayPerSample, (y * cos - x * sin) * decayPerSample);
            }
        }
    }

    /// <summary>
    /// A plucked string, by the Karplus-Strong method: a period of noise repeats, and each round smooths it a little
    /// more, until only a fading tone is left.
    /// </summary>
    static void FillPluck(SoundLayer layer, float[] samples, float tune, int rate, Random random)
    {
        // The smoothing delays the sound by half a sample, so the line is that much shorter than the period.
        var period = MathF.Max(2, rate / (layer.Pitch.From * tune) - 0.5f);
        var line = new float[(int)period];
        // The line has whole samples. Mixing each value with the one before it adds the missing fraction.
        var delayFraction = period - line.Length;
        var smoothed = 0f;
        // The string starts with soft noise.
        foreach (ref var value in line.AsSpan())
        {
            smoothed += (random.NextSingle() * 2 - 1 - smoothed) * 0.4f;
            value = smoothed * 2;
        }

        var decay = MathF.Pow(0.001f, period / rate / MathF.Max(0.05f, layer.Decay * 1.5f));
        var lastSlot = 0f;
        var previous = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            ref var slot = ref line[i % line.Length];
            var value = slot * (1 - delayFraction) + lastSlot * delayFraction;
            lastSlot = slot;
            slot = (value + previous) * 0.5f * decay;
            previous = value;
            samples[i] = value;
        }
    }
}
