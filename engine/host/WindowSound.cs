using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Plays sound on the machine's speakers. Opening them can take a second or fail, so it happens on another thread.
/// </summary>
sealed unsafe class WindowSound : ISoundDevice
{
    /// <summary>How many samples are requested at once. This sets the delay from a shot to its sound.</summary>
    const int Buffer = 1024;

    /// <summary>The sound library calls a static function, which finds the filler here.</summary>
    static SoundFiller? filler;

    Task? opening;
    AudioStream stream;

    public bool HasFailed { get; private set; }

    public void Start(SoundFiller fill, int rate)
    {
        filler = fill;
        opening ??= Task.Run(() => Open((uint)rate));
    }

    /// <summary>Checked first, because the sound library prints long errors when there is no device.</summary>
    static bool HasDevice
    {
        get
        {
            if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("PULSE_SERVER") is not null)
                return true;

            var runtime = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0";
            return File.Exists(runtime + "/pulse/native")
                || (Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any());
        }
    }

    void Open(uint rate)
    {
        if (HasDevice)
            Raylib.InitAudioDevice();

        if (!Raylib.IsAudioDeviceReady())
        {
            HasFailed = true;
            Log.Info("no sound device");
            return;
        }

        Raylib.SetAudioStreamBufferSizeDefault(Buffer);
        stream = Raylib.LoadAudioStream(rate, sampleSize: 32, channels: 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames)
    {
        var samples = new Span<float>(buffer, (int)frames * 2);
        try
        {
            filler?.Invoke(samples);
        }
        catch (Exception e)
        {
            // An exception must not reach the native library.
            samples.Clear();
            Log.Error(e, "sound mixer");
        }
    }

    public void Dispose()
    {
        filler = null;
        if (opening is null || !opening.Wait(TimeSpan.FromSeconds(2)) || HasFailed)
            return;

        Raylib.StopAudioStream(stream);
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }
}
