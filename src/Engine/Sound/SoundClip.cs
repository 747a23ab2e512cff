using NVorbis;

namespace Krelo.Engine;

/// <summary>One file of sound, decoded when it is first wanted and let go when others need the room.</summary>
sealed class SoundClip(string file)
{
    short[]? samples;                                      // between the worker that decodes and the card
    Task? decoding;
    int rate;
    uint buffer;

    /// <summary>On the card; 0 if it isn't there.</summary>
    public uint Buffer => buffer;
    public int Bytes { get; private set; }
    public bool IsStereo { get; private set; }
    public bool IsBroken { get; private set; }
    public long LastUse { get; set; }

    /// <summary>Begins to decode, unless that was done.</summary>
    public void Prepare()
    {
        if (buffer == 0 && !IsBroken) decoding ??= Task.Run(Decode);
    }

    /// <summary>Waits until it is decoded: for tests.</summary>
    public void FinishDecoding() => decoding?.Wait();

    /// <summary>True once the sound can be played.</summary>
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

    public void Forget(SoundDevice device) => device.DeleteBuffer(ref buffer);

    void Decode()
    {
        try
        {
            using var reader = new VorbisReader(file);
            (IsStereo, rate) = (reader.Channels == 2, reader.SampleRate);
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
