using NVorbis;

namespace Krelo.Engine;

/// <summary>A sound file. It is decoded when it is first needed, and freed when others need the memory.</summary>
sealed class SoundClip(string file)
{
    short[]? samples;                                      // decoded, but not copied to the sound card yet
    Task? decoding;
    int rate;
    uint buffer;

    /// <summary>The buffer on the sound card; 0 if the sound isn't loaded.</summary>
    public uint Buffer => buffer;
    public int Bytes { get; private set; }
    public bool IsStereo { get; private set; }
    public bool IsBroken { get; private set; }
    public long LastUse { get; set; }

    /// <summary>Starts decoding the sound in the background, unless that is done already.</summary>
    public void Prepare()
    {
        if (buffer == 0 && !IsBroken) decoding ??= Task.Run(Decode);
    }

    /// <summary>Waits until the sound is decoded. For tests.</summary>
    public void FinishDecoding() => decoding?.Wait();

    /// <summary>Returns true once the sound can be played. Until then, it is being decoded.</summary>
    public bool Ready(SoundDevice device)
    {
        if (buffer != 0) return true;
        Prepare();
        if (decoding is not { IsCompleted: true }) return false;
        decoding = null;
        if (samples == null) { IsBroken = true; return false; }
        buffer = device.NewBuffer();
        device.Fill(buffer, samples, IsStereo, rate);
        Bytes = samples.Length * sizeof(short);
        samples = null;
        return true;
    }

    public void FreeBuffer(SoundDevice device) => device.DeleteBuffer(ref buffer);

    void Decode()
    {
        try
        {
            using var reader = new VorbisReader(file);
            IsStereo = reader.Channels == 2;
            rate = reader.SampleRate;
            var all = new short[reader.TotalSamples * reader.Channels];
            var piece = new float[8192];
            int filled = 0;
            while (filled < all.Length && reader.ReadSamples(piece, 0, Math.Min(piece.Length, all.Length - filled)) is > 0 and var count)
            {
                ToShorts(piece.AsSpan(0, count), all.AsSpan(filled));
                filled += count;
            }
            samples = all;
        }
        catch (Exception error) { Journal.Error($"{file} can't be decoded: {error.Message}"); }
    }

    public static void ToShorts(ReadOnlySpan<float> from, Span<short> to)
    {
        for (int i = 0; i < from.Length; i++) to[i] = (short)Math.Clamp(from[i] * 32768, short.MinValue, short.MaxValue);
    }
}
