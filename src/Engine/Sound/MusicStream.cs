using NVorbis;

namespace Krelo.Engine;

/// <summary>A piece of music that is decoded while it plays, two seconds ahead.</summary>
sealed class MusicStream(SoundDevice device, string name, string file, MusicRule rule)
{
    const int BufferCount = 8, BufferLength = SoundDevice.Rate / 4;

    readonly uint[] buffers = new uint[BufferCount];
    uint source = device.NewSource();
    VorbisReader? reader;
    float[] floats = [];
    short[] shorts = [];
    bool begun, decoded;
    volatile bool done;

    public string Name => name;
    public MusicRule Rule => rule;
    /// <summary>Progress of its fade, from 0 (silent) to 1.</summary>
    public float Level { get; set; }
    public bool IsFadingOut { get; set; }
    /// <summary>Change of <see cref="Level"/> per second.</summary>
    public float LevelRate { get; set; }
    /// <summary>Whether the piece has reached its end.</summary>
    public bool IsDone => done;
    public float Gain { set => device.SetGain(source, value, stereo: true); }

    /// <summary>Decodes as much as the sound card has room for. Called by the music thread.</summary>
    public void Fill()
    {
        lock (buffers)
            if (!done) FillAll();
    }

    void FillAll()
    {
        try
        {
            if (reader == null)
            {
                reader = new(file);
                floats = new float[BufferLength * reader.Channels];
                shorts = new short[floats.Length];
            }
            // At most one round: after the buffers ran empty, as when the machine was asleep, each new one counts as played at once.
            for (int room = BufferCount; room > 0 && !decoded && NextBuffer() is > 0 and var buffer; room--)
            {
                int count = Read();
                SoundClip.ToShorts(floats.AsSpan(0, count), shorts);
                device.Fill(buffer, shorts.AsSpan(0, count), reader.Channels == 2, reader.SampleRate);
                device.Queue(source, buffer);
            }
        }
        catch (Exception error)
        {
            Journal.Error($"{file} can't be played: {error.Message}");
            decoded = begun = true;
        }
        if (device.IsPlaying(source)) return;
        if (decoded && begun) { done = true; return; }
        device.Play(source);
        begun = true;
    }

    uint NextBuffer()
    {
        foreach (ref uint buffer in buffers.AsSpan())
            if (buffer == 0) return buffer = device.NewBuffer();
        return device.Unqueue(source);
    }

    /// <summary>Decodes one buffer. If the piece loops, it continues with its beginning, without a gap.</summary>
    int Read()
    {
        int filled = 0;
        for (bool rewound = false; filled < floats.Length;)
        {
            int count = reader!.ReadSamples(floats, filled, floats.Length - filled);
            filled += count;
            if (count > 0) { rewound = false; continue; }
            if (rule.Once || rewound) { decoded = true; break; }
            reader.SeekTo(0);
            rewound = true;
        }
        return filled;
    }

    public void Close()
    {
        lock (buffers)
        {
            done = true;
            device.Stop(source);
            device.DeleteSource(ref source);
            foreach (ref uint buffer in buffers.AsSpan()) device.DeleteBuffer(ref buffer);
            reader?.Dispose();
        }
    }
}
