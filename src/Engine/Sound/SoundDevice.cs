using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>The sound card, or a loopback device whose output can be read. Wraps the few functions of OpenAL that the game needs.</summary>
sealed unsafe class SoundDevice : IDisposable
{
    public const int Rate = 44100;

    const string Library = "openal";
    const int Frequency = 0x1007, Channels = 0x1990, Type = 0x1991, Stereo = 0x1501, Floats = 0x1406, Connected = 0x313, Limiter = 0x199A;
    const int SourceRelative = 0x202, PitchOf = 0x1003, PlaceOf = 0x1004, LoopingOf = 0x1007, BufferOf = 0x1009, GainOf = 0x100A, StateOf = 0x1010;
    const int Processed = 0x1016, Playing = 0x1012, RollOff = 0x1021, Mono16 = 0x1101, Stereo16 = 0x1103;

    /// <summary>The gain with which each ear hears a mono sound in the centre. Stereo sounds are turned down by it to match, and the listener's gain makes up
    /// for it.</summary>
    const float CentreGain = 0.595f;

    readonly nint device, context;
    readonly bool isLoopback;

    SoundDevice(nint device, bool isLoopback)
    {
        this.device = device;
        this.isLoopback = isLoopback;
        // The limiter prevents distortion when many loud sounds coincide.
        var attributes = stackalloc int[] { Limiter, 1, Frequency, Rate, Channels, Stereo, Type, Floats, 0 };
        if (!isLoopback) attributes[2] = 0;                  // ends the list here: a real card keeps its own format
        context = alcCreateContext(device, attributes);
        alcMakeContextCurrent(context);
        alListenerf(GainOf, 1 / CentreGain);
    }

    /// <summary>Opens the sound card. Logs a line and returns null on a machine without sound.</summary>
    public static SoundDevice? Open()
    {
        string trouble = "there is no sound card";
        try
        {
            SilenceAlsaErrors();
            nint device = alcOpenDevice(0);
            if (device != 0) return new(device, isLoopback: false);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException or BadImageFormatException) { trouble = error.Message; }
        Journal.Info($"The game is silent: {trouble}.");
        return null;
    }

    /// <summary>Keeps ALSA from writing errors to the console on a machine without a sound card.</summary>
    static void SilenceAlsaErrors()
    {
        if (OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libasound.so.2", out nint library)
            && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out nint set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)set)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore() { }

    /// <summary>Creates a loopback device, which plays only when <see cref="Render"/> is called. For tests.</summary>
    public static SoundDevice OpenLoopback() => new(alcLoopbackOpenDeviceSOFT(0), isLoopback: true);

    public bool IsLoopback => isLoopback;

    /// <summary>Renders the next samples of a loopback device, left and right alternating.</summary>
    public void Render(Span<float> samples)
    {
        fixed (float* to = samples) alcRenderSamplesSOFT(device, to, samples.Length / 2);
    }

    /// <summary>Switches to another sound card if this one was disconnected.</summary>
    public void ReconnectIfLost()
    {
        int connected = 1;
        alcGetIntegerv(device, Connected, 1, &connected);
        if (connected != 0 || isLoopback) return;
        fixed (byte* name = "alcReopenDeviceSOFT"u8)
        {
            var reopen = (delegate* unmanaged[Cdecl]<nint, nint, int*, byte>)alcGetProcAddress(device, name);
            if (reopen != null) reopen(device, 0, null);
        }
    }

    public uint NewSource()
    {
        uint source;
        alGenSources(1, &source);
        alSourcei(source, SourceRelative, 1);
        alSourcef(source, RollOff, 0);
        return source;
    }

    public uint NewBuffer()
    {
        uint buffer;
        alGenBuffers(1, &buffer);
        return buffer;
    }

    public void Fill(uint buffer, ReadOnlySpan<short> samples, bool stereo, int rate)
    {
        fixed (short* from = samples) alBufferData(buffer, stereo ? Stereo16 : Mono16, from, samples.Length * 2, rate);
    }

    public void Play(uint source, uint buffer, bool loop)
    {
        alSourcei(source, BufferOf, (int)buffer);
        alSourcei(source, LoopingOf, loop ? 1 : 0);
        alSourcePlay(source);
    }

    public void Play(uint source) => alSourcePlay(source);

    public void Stop(uint source)
    {
        alSourceStop(source);
        alSourcei(source, BufferOf, 0);
    }

    public bool IsPlaying(uint source) => Get(source, StateOf) == Playing;
    public void Queue(uint source, uint buffer) => alSourceQueueBuffers(source, 1, &buffer);

    /// <summary>Takes a buffer that has been played to its end off the queue; 0 if there is none.</summary>
    public uint Unqueue(uint source)
    {
        uint buffer = 0;
        if (Get(source, Processed) > 0) alSourceUnqueueBuffers(source, 1, &buffer);
        return buffer;
    }

    public void SetGain(uint source, float gain, bool stereo) => alSourcef(source, GainOf, stereo ? gain * CentreGain : gain);
    public void SetPitch(uint source, float pitch) => alSourcef(source, PitchOf, pitch);
    /// <summary>-1 is left, 1 is right. Doesn't affect stereo sounds.</summary>
    public void SetPan(uint source, float pan) => alSource3f(source, PlaceOf, pan, 0, -MathF.Sqrt(1 - pan * pan));

    /// <summary>Deletes a source and sets the caller's variable to 0.</summary>
    public void DeleteSource(ref uint source)
    {
        fixed (uint* gone = &source) alDeleteSources(1, gone);
        source = 0;
    }

    public void DeleteBuffer(ref uint buffer)
    {
        fixed (uint* gone = &buffer) alDeleteBuffers(1, gone);
        buffer = 0;
    }

    static int Get(uint source, int what)
    {
        int value;
        alGetSourcei(source, what, &value);
        return value;
    }

    public void Dispose()
    {
        alcMakeContextCurrent(0);
        alcDestroyContext(context);
        alcCloseDevice(device);
    }

    [DllImport(Library)] static extern nint alcOpenDevice(nint name);
    [DllImport(Library)] static extern nint alcLoopbackOpenDeviceSOFT(nint name);
    [DllImport(Library)] static extern void alcRenderSamplesSOFT(nint device, float* to, int count);
    [DllImport(Library)] static extern void* alcGetProcAddress(nint device, byte* name);
    [DllImport(Library)] static extern void alcGetIntegerv(nint device, int what, int size, int* values);
    [DllImport(Library)] static extern byte alcCloseDevice(nint device);
    [DllImport(Library)] static extern nint alcCreateContext(nint device, int* attributes);
    [DllImport(Library)] static extern byte alcMakeContextCurrent(nint context);
    [DllImport(Library)] static extern void alcDestroyContext(nint context);
    [DllImport(Library)] static extern void alListenerf(int what, float value);
    [DllImport(Library)] static extern void alGenSources(int count, uint* sources);
    [DllImport(Library)] static extern void alDeleteSources(int count, uint* sources);
    [DllImport(Library)] static extern void alGenBuffers(int count, uint* buffers);
    [DllImport(Library)] static extern void alDeleteBuffers(int count, uint* buffers);
    [DllImport(Library)] static extern void alBufferData(uint buffer, int format, short* data, int size, int rate);
    [DllImport(Library)] static extern void alSourcei(uint source, int what, int value);
    [DllImport(Library)] static extern void alSourcef(uint source, int what, float value);
    [DllImport(Library)] static extern void alSource3f(uint source, int what, float x, float y, float z);
    [DllImport(Library)] static extern void alGetSourcei(uint source, int what, int* value);
    [DllImport(Library)] static extern void alSourcePlay(uint source);
    [DllImport(Library)] static extern void alSourceStop(uint source);
    [DllImport(Library)] static extern void alSourceQueueBuffers(uint source, int count, uint* buffers);
    [DllImport(Library)] static extern void alSourceUnqueueBuffers(uint source, int count, uint* buffers);
}
