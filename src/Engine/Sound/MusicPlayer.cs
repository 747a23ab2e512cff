namespace Krelo.Engine;

/// <summary>Plays one piece of music and fades others out.</summary>
sealed class MusicPlayer : IDisposable
{
    readonly SoundDevice device;
    readonly List<MusicStream> streams = [];
    volatile MusicStream[] heard = [];                     // a copy for the music thread, so that the game never waits for the decoder
    readonly Thread? thread;
    MusicStream? next;                                     // begins when the other pieces have faded out
    volatile bool isDisposed;

    public MusicPlayer(SoundDevice device)
    {
        this.device = device;
        if (device.IsLoopback) return;
        // A separate thread keeps the music playing while the game is busy loading.
        thread = new(() => { while (!isDisposed) { Fill(); Thread.Sleep(50); } }) { IsBackground = true, Name = "music", Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    public bool IsQuiet => streams.Count == 0 && next == null;

    void Fill()
    {
        foreach (var stream in heard) stream.Fill();
    }

    /// <summary>Crossfades to a piece of music within some seconds, or to silence.</summary>
    public void Play(string? name, string file, MusicRule rule, float fade)
    {
        next?.Close();
        next = null;
        float pace = fade > 0 ? 1 / fade : float.PositiveInfinity;
        MusicStream? known = null;
        foreach (var stream in streams)
        {
            if (stream.Name == name) known = stream;
            stream.IsFadingOut = stream.Name != name;
            stream.LevelRate = pace;
        }
        if (fade <= 0) Drop();
        if (name == null || known != null) return;
        var wanted = new MusicStream(device, name, file, rule) { LevelRate = pace, Level = rule.Once || fade <= 0 ? 1 : 0 };
        if (rule.Once && streams.Count > 0) next = wanted;
        else Begin(wanted);
    }

    /// <summary>Removes the pieces that must stop at once. The same piece may begin anew right afterwards.</summary>
    void Drop()
    {
        var leaving = streams.FindAll(stream => stream.IsFadingOut);
        streams.RemoveAll(leaving.Contains);
        heard = [.. streams];
        foreach (var stream in leaving) stream.Close();
    }

    void Begin(MusicStream stream)
    {
        stream.Gain = 0;
        streams.Add(stream);
        heard = [.. streams];
    }

    public void Update(float seconds, float decibels)
    {
        if (device.IsLoopback) Fill();
        for (int i = streams.Count - 1; i >= 0; i--)
        {
            var stream = streams[i];
            stream.Level = Math.Clamp(stream.Level + (stream.IsFadingOut ? -seconds : seconds) * stream.LevelRate, 0, 1);
            // equal-power crossfade: two pieces together are as loud as one
            stream.Gain = MathF.Sin(stream.Level * MathF.PI / 2) * Sound.GainOf(decibels + stream.Rule.Level);
            if (!stream.IsDone && !(stream.IsFadingOut && stream.Level == 0)) continue;
            streams.RemoveAt(i);
            heard = [.. streams];
            stream.Close();
        }
        if (next == null || streams.Count > 0) return;
        Begin(next);
        next = null;
    }

    public void Dispose()
    {
        isDisposed = true;
        thread?.Join();
        next?.Close();
        foreach (var stream in streams) stream.Close();
        streams.Clear();
    }
}
