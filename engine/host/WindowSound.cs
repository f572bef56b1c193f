using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Plays sound on the machine's speakers. Opening and closing them can take long or fail, so all of it happens on
/// another thread. If the system's sound server stops, the device is opened again once the server is back.
/// </summary>
sealed unsafe class WindowSound : ISoundDevice
{
    /// <summary>How many samples are requested at once. This sets the delay from a shot to its sound.</summary>
    const int Buffer = 1024;

    /// <summary>If the device requests no samples for this long, it has stopped.</summary>
    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(3);

    /// <summary>The longest pause between two attempts to open a device.</summary>
    static readonly TimeSpan MaxPause = TimeSpan.FromSeconds(9);

    /// <summary>Closing a device never ends if its sound server has stopped.</summary>
    static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);

    /// <summary>The sound library calls a static function, which finds the filler here.</summary>
    static SoundFiller? filler;

    /// <summary>Whether the device has requested samples since the last check.</summary>
    static volatile bool isAlive;

    readonly ManualResetEventSlim isClosing = new();
    Thread? thread;
    volatile bool hasFailed;
    AudioStream stream;

    public bool HasFailed => hasFailed;

    public void Start(SoundFiller fill, int rate)
    {
        filler = fill;
        if (thread is not null)
            return;

        thread = new Thread(() => Run((uint)rate)) { IsBackground = true, Name = "Sound device" };
        thread.Start();
    }

    void Run(uint rate)
    {
        var usesServer = false;
        bool OpenAny()
        {
            usesServer = SoundServer.AcceptsConnections();
            return (usesServer || HasSoundCard) && Open(rate);
        }

        if (!OpenAny())
        {
            hasFailed = true;
            Log.Info("no sound device");
            // The player may plug in a headset later.
            if (!KeepTrying(OpenAny))
                return;

            hasFailed = false;
        }

        var serverProcess = usesServer ? SoundServer.FindProcess() : null;
        while (!isClosing.Wait(Timeout))
        {
            if (isAlive)
            {
                isAlive = false;
                continue;
            }

            // A server that still runs has only suspended the device.
            var hasServerStopped = serverProcess is not null && !Directory.Exists(serverProcess);
            if (usesServer && !hasServerStopped)
                continue;

            Log.Info("the sound device has stopped");
            // The library has only one device. If it can't be closed, it is still in use, unless the server is gone.
            if (!Close() && !hasServerStopped)
                return;

            if (!KeepTrying(() => (!usesServer || SoundServer.AcceptsConnections()) && Open(rate)))
                return;

            serverProcess = usesServer ? SoundServer.FindProcess() : null;
        }

        Close();
    }

    /// <summary>Returns true once the device is open, and false if the game closes before that.</summary>
    bool KeepTrying(Func<bool> open)
    {
        // Each failed attempt can print errors, so the pauses become longer.
        var pause = Timeout;
        while (!isClosing.Wait(pause))
        {
            if (open())
                return true;

            if (pause < MaxPause)
                pause += Timeout;
        }

        return false;
    }

    /// <summary>Checked first, because the sound library prints long errors when there is no device.</summary>
    static bool HasSoundCard =>
        !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("PULSE_SERVER") is not null
        || (Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any());

    bool Open(uint rate)
    {
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return false;

        Raylib.SetAudioStreamBufferSizeDefault(Buffer);
        stream = Raylib.LoadAudioStream(rate, sampleSize: 32, channels: 2);
        if (!Raylib.IsAudioStreamValid(stream))
            return false;

        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        return true;
    }

    /// <summary>Returns false if the device isn't closed in time.</summary>
    bool Close()
    {
        if (!Raylib.IsAudioDeviceReady())
            return true;

        Raylib.UnloadAudioStream(stream);
        stream = default;
        var closing = new Thread(Raylib.CloseAudioDevice) { IsBackground = true, Name = "Closing sound" };
        closing.Start();
        return closing.Join(CloseTimeout);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames)
    {
        var samples = new Span<float>(buffer, (int)frames * 2);
        isAlive = true;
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
        isClosing.Set();
        thread?.Join(2 * CloseTimeout);
    }
}
