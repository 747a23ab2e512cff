using System.Numerics;

namespace Krelo.Engine;

/// <summary>Plays effects and music by name. "pickup_coin" plays one of content/sounds/pickup_coin_1.ogg, _2 and so on.</summary>
/// <remarks>
/// Nothing is heard before <see cref="TurnOn()"/>, nor on a machine without a sound card; everything else works as usual.
/// </remarks>
public sealed class Sound : IStageService, IDisposable
{
    const int MaxVoices = 24, MaxVoicesPerSound = 4, MaxClipBytes = 16 << 20;
    const float MinInterval = 0.04f, LoopFade = 0.08f, MaxStepDistance = 1.15f, MaxStartDelay = 0.25f, Silence = -80;
    const float DuckSeconds = 0.03f, UnduckSeconds = 0.5f, ReturnFade = 3;

    readonly Random random = new();                        // a separate one, so that sounds don't change the random numbers of the game
    readonly Dictionary<string, SoundKind> kinds = [];
    readonly Dictionary<string, float> levels = new() { ["audioBGM"] = 0, ["audioSE"] = 0, ["audioTrans"] = 0 };
    readonly List<Voice> voices = new(MaxVoices);
    readonly Stack<Voice> idle = new(MaxVoices);
    readonly Stack<uint> sources = new(MaxVoices);
    readonly List<string> heard = new(2000);
    readonly HashSet<string> missing = [];
    Stage stage = null!;
    HashSet<string>? files;
    Mix? mix;
    SoundDevice? device;
    MusicPlayer? player;
    Task<SoundDevice?>? opening;
    (string? Name, float Fade)? pendingMusic;                   // music that was requested before the sound card was open
    string? nextMusic;
    float duck, targetDuck, unduckRate;
    bool on;

    void IStageService.Initialize(Stage stage)
    {
        this.stage = stage;
        stage.FrameEnding += Update;
    }

    /// <summary>The names that were requested while the sound was off, the latest last. For tests.</summary>
    public IReadOnlyList<string> RequestedSounds => heard;

    /// <summary>The names of the loops that are playing or would be, if the sound were on. For tests.</summary>
    internal IEnumerable<string> Loops => voices.Where(voice => voice is { Loops: true, Ending: false }).Select(voice => voice.Name);

    /// <summary>The music that is playing or about to begin.</summary>
    public string? NowPlaying { get; private set; }

    /// <summary>Turns the sound on. The first sound opens the sound card.</summary>
    public void TurnOn() => on = true;

    internal void TurnOn(SoundDevice with)
    {
        on = true;
        device = with;
        player = new(with);
    }

    /// <summary>By how many decibels the music is lowered at the moment.</summary>
    internal float Ducked => duck;

    // ---- effects

    /// <summary>Plays a sound at a position in the world. Without a position, or if its owner is in a window, it is heard everywhere. If the owner plays it as
    /// a loop already, that one is returned.</summary>
    /// <returns>Null if there is no such sound, it began only a moment ago, or it can't be heard from there.</returns>
    public Voice? Play(string name, SoundGroup group = SoundGroup.Effects, Vector2? at = null, float volume = 1, float pitch = 1, bool loop = false,
        object? owner = null) =>
        Play(new(), name, group, at, volume, pitch, loop, owner);

    /// <summary>Plays a short sound that can't be stopped. This allocates no memory.</summary>
    public void PlayOnce(string name, Vector2? at = null, object? owner = null, float volume = 1, float pitch = 1)
    {
        if (!idle.TryPop(out var voice)) voice = new() { IsReusable = true };
        if (Play(voice, name, SoundGroup.Effects, at, volume, pitch, loop: false, owner) is null or { IsDone: true })
            Recycle(voice);
    }

    Voice? Play(Voice voice, string name, SoundGroup group, Vector2? at, float volume, float pitch, bool loop, object? owner)
    {
        if (!on) RecordRequest(name);
        var kind = KindOf(name);
        if (kind.Variants.Length == 0) return null;
        if (loop && Running(kind, owner) is { } running) return running;

        double now = stage.Clock.RealNow;
        var rule = kind.Rule;
        if (rule.Group == SoundGroup.Steps
            && at is { } spot
            && !InWindow(owner)
            && ToScreenPosition(spot) is var away
            && MathF.Max(MathF.Abs(away.X), MathF.Abs(away.Y)) > MaxStepDistance)
            return null;
        if (!loop && now - kind.LastStart < MathF.Max(MinInterval, rule.Pause)) return null;
        if (!loop && kind.IsCoolingDown(owner, now)) return null;
        kind.LastStart = now;
        if (group == SoundGroup.Effects) group = rule.Group;
        voice.Begin(kind, kind.Next(random), loop, owner, Rules.Levels[(int)group], now);
        voice.At = InWindow(owner) ? null : at;
        voice.Volume = volume;
        voice.Pitch = pitch * (1 + rule.Pitch * (random.NextSingle() * 2 - 1));
        if (!on && !loop) { voice.IsDone = true; return voice; }

        if (rule.Duck > duck) targetDuck = rule.Duck;
        if (!loop)
        {
            if (Count(kind) >= MaxVoicesPerSound) EndQuietest(kind);
            if (voices.Count >= MaxVoices) EndQuietest(null);
        }
        Place(voice);
        voices.Add(voice);
        if (IsOpen()) Begin(voice);
        return voice;
    }

    /// <summary>Stops all sounds of an owner.</summary>
    public void Stop(object owner)
    {
        foreach (var voice in voices)
            if (Equals(voice.Owner, owner)) voice.Stop();
    }

    /// <summary>Decodes sounds in the background, so that they begin without delay when they are needed.</summary>
    public void Prepare(params IEnumerable<string> names)
    {
        if (!on) return;
        foreach (var name in names)
            foreach (var clip in KindOf(name).Variants) clip.Prepare();
    }

    /// <summary>Decodes sounds at once. For tests.</summary>
    internal void PrepareNow(params IEnumerable<string> names)
    {
        Prepare(names);
        foreach (var name in names)
            foreach (var clip in KindOf(name).Variants) clip.FinishDecoding();
    }

    // ---- music

    /// <summary>Crossfades to a piece of content/music within some seconds; null fades to silence. A piece that is playing already continues.</summary>
    /// <param name="then">The piece that follows softly when one that is played once has ended.</param>
    public void Music(string? name, float fade = 0.5f, string? then = null)
    {
        nextMusic = then;
        if (name != null && !on) RecordRequest(name);
        var file = FileOf(name);
        if (name != null && !File.Exists(file))
        {
            if (missing.Add(file)) Journal.Warn($"There is no music \"{name}\".");
            name = null;
        }
        NowPlaying = name;
        if (!on) return;
        if (IsOpen()) player!.Play(name, file, name == null ? new("", 0, Once: false) : Rules.OfMusic(name), fade);
        else pendingMusic = (name, fade);
    }

    string FileOf(string? music) => Path.Combine(stage.Options.Content, "music", music + ".ogg");

    // ---- levels

    /// <summary>Sets "audioBGM" (music), "audioSE" (effects) or "audioTrans" (music again, for changes of scene). -80 is silent.</summary>
    public void SetLevel(string group, float decibels)
    {
        if (levels.ContainsKey(group)) levels[group] = decibels;
        else Journal.Warn($"There is no sound level \"{group}\".");
    }

    public float GetLevel(string group) => levels.GetValueOrDefault(group);

    /// <summary>Converts a level between -80 and 0 to decibels, so that a slider feels even: half of it is 12 dB quieter, a quarter 24 dB.</summary>
    internal static float ToDecibels(float level) => level <= Silence ? 2 * Silence : 40 * MathF.Log10(1 - level / Silence);

    internal static float GainOf(float decibels) => decibels <= Silence ? 0 : MathF.Pow(10, decibels / 20);

    // ---- implementation

    Mix Rules => mix ??= Mix.Read(Path.Combine(stage.Options.Content, "sounds", "mix.txt"));

    void RecordRequest(string name)
    {
        if (heard.Count >= 2000) heard.RemoveRange(0, 1000);
        heard.Add(name);
    }

    SoundKind KindOf(string name)
    {
        if (kinds.TryGetValue(name, out var known)) return known;
        var folder = Path.Combine(stage.Options.Content, "sounds");
        files ??= Directory.Exists(folder) ? [.. Directory.EnumerateFiles(folder, "*.ogg").Select(f => Path.GetFileNameWithoutExtension(f))] : [];
        var variants = new List<SoundClip>();
        if (files.Contains(name)) variants.Add(new(Path.Combine(folder, name + ".ogg")));
        for (int i = 1; files.Contains($"{name}_{i}"); i++) variants.Add(new(Path.Combine(folder, $"{name}_{i}.ogg")));
        if (variants.Count == 0) Journal.Warn($"There is no sound \"{name}\".");
        return kinds[name] = new(name, Rules.Of(name), [.. variants]);
    }

    bool IsOpen()
    {
        if (device != null) return true;
        if (!on) return false;
        opening ??= Task.Run(SoundDevice.Open);
        if (!opening.IsCompleted) return false;
        if (opening.Result is not { } card)
        {
            on = false;
            foreach (var voice in voices) voice.IsDone |= !voice.Loops;
            voices.RemoveAll(v => v.IsDone);
            return false;
        }
        device = card;
        player = new(card);
        opening = null;
        if (pendingMusic is { } music && music.Name != null) player.Play(music.Name, FileOf(music.Name), Rules.OfMusic(music.Name), music.Fade);
        pendingMusic = null;
        return true;
    }

    void Begin(Voice voice)
    {
        if (device == null || !voice.Clip!.Ready(device)) return;
        voice.Clip.LastUse = stage.Clock.Frame;
        voice.Source = sources.TryPop(out uint free) ? free : device.NewSource();
        device.SetPitch(voice.Source, voice.Pitch);
        device.SetPan(voice.Source, voice.Pan);
        device.SetGain(voice.Source, voice.Gain, voice.Clip.IsStereo);
        device.Play(voice.Source, voice.Clip.Buffer, voice.Loops);
        FreeOldClips();
    }

    void Update()
    {
        if (on && (opening != null || pendingMusic != null)) IsOpen();
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            var voice = voices[i];
            if (voice.Loops && IsOwnerGone(voice.Owner)) voice.Ending = true;
            if (voice.Loops) voice.Fade = Math.Clamp(voice.Fade + (voice.Ending || IsPausedLoop(voice) ? -1 : 1) * Clock.Tick / LoopFade, 0, 1);
            if (voice.Ending && (!voice.Loops || voice.Fade == 0 || voice.Source == 0)) { End(i); continue; }
            if (!on) continue;
            Place(voice);
            if (voice.Source == 0)
            {
                Begin(voice);
                if (voice.Source == 0 && (voice.Clip!.IsBroken || !voice.Loops && stage.Clock.RealNow - voice.StartTime > MaxStartDelay))
                    End(i);
                continue;
            }
            if (!voice.Loops && !device!.IsPlaying(voice.Source)) { End(i); continue; }
            device!.SetPitch(voice.Source, voice.Pitch);
            device.SetPan(voice.Source, voice.Pan);
            device.SetGain(voice.Source, voice.Gain, voice.Clip!.IsStereo);
        }
        if (device == null) return;
        if (nextMusic is { } next && player!.IsQuiet) Music(next, ReturnFade);
        Duck();
        player!.Update(Clock.Tick, ToDecibels(levels["audioBGM"]) + ToDecibels(levels["audioTrans"]) - duck);
        if (stage.Clock.Frame % 120 == 0) device.ReconnectIfLost();
    }

    static SceneObject? ThingOf(object? owner) => owner as SceneObject ?? (owner as Component)?.Object;

    /// <summary>Windows have no position in the world.</summary>
    static bool InWindow(object? owner) => ThingOf(owner)?.GetInAncestors<ScreenRoot>() != null;

    /// <summary>Whether an owner is destroyed or hidden, which ends its loops.</summary>
    static bool IsOwnerGone(object? owner) => owner is Component { IsDestroyed: true }
        || ThingOf(owner) is { } thing && (thing.IsDestroyed || !thing.IsShownInScene);

    /// <summary>Whether a loop is silent because the game is paused. Those of windows go on.</summary>
    static bool IsPausedLoop(Voice voice) => Time.Scale == 0 && !InWindow(voice.Owner);

    void Duck()
    {
        foreach (var voice in voices)
            if (voice.Kind.Rule is { Holds: true } rule && voice.Source != 0) targetDuck = MathF.Max(targetDuck, rule.Duck);
        if (duck < targetDuck)
        {
            duck = Math.Min(duck + targetDuck * Clock.Tick / DuckSeconds, targetDuck);
            unduckRate = targetDuck / UnduckSeconds;
            return;
        }
        targetDuck = 0;
        duck = Math.Max(0, duck - unduckRate * Clock.Tick);
    }

    /// <summary>A position relative to the visible part of the world, whose edges are at -1 and 1.</summary>
    Vector2 ToScreenPosition(Vector2 at) =>
        Renderer.Of(stage).Camera is { IsDestroyed: false } camera
            ? (at - camera.Object.WorldPosition) / new Vector2(camera.HalfWidth, camera.HalfHeight) : default;

    /// <summary>Sets pan and volume by the position on the screen: up to 60 % to one side, and 3 dB less for each half screen beyond the edge.</summary>
    void Place(Voice voice)
    {
        float decibels = ToDecibels(levels["audioSE"]) + voice.GainDecibels;
        voice.Pan = 0;
        if (voice.Loops && voice.At != null && ThingOf(voice.Owner) is { } thing) voice.At = thing.WorldPosition;
        if (voice.At is { } at && Renderer.Of(stage).Camera is { IsDestroyed: false } camera)
        {
            var away = (at - camera.Object.WorldPosition) / new Vector2(camera.HalfWidth, camera.HalfHeight);
            voice.Pan = Math.Clamp(away.X, -1, 1) * 0.6f;
            decibels -= 3 * Math.Max(0, Math.Max(Math.Abs(away.X), Math.Abs(away.Y)) - 1);
        }
        voice.Gain = GainOf(decibels) * voice.Volume * voice.Fade;
    }

    Voice? Running(SoundKind kind, object? owner)
    {
        foreach (var voice in voices)
            if (voice.Loops && !voice.Ending && voice.Kind == kind && Equals(voice.Owner, owner))
                return voice;
        return null;
    }

    int Count(SoundKind kind)
    {
        int count = 0;
        foreach (var voice in voices)
            if (voice.Kind == kind) count++;
        return count;
    }

    /// <summary>Ends the quietest voice; of equally quiet ones, the oldest.</summary>
    void EndQuietest(SoundKind? kind)
    {
        int worst = -1;
        for (int i = 0; i < voices.Count; i++)
            if (!voices[i].Loops && (kind == null || voices[i].Kind == kind) && (worst < 0 || voices[i].Gain < voices[worst].Gain))
                worst = i;
        if (worst >= 0) End(worst);
    }

    void End(int at)
    {
        var voice = voices[at];
        voices.RemoveAt(at);
        voice.IsDone = true;
        if (voice.Source != 0)
        {
            device!.Stop(voice.Source);
            sources.Push(voice.Source);
            voice.Source = 0;
        }
        if (voice.IsReusable) Recycle(voice);
    }

    /// <summary>Keeps a voice for reuse, but not the reference to its owner.</summary>
    void Recycle(Voice voice)
    {
        voice.Owner = null;
        idle.Push(voice);
    }

    /// <summary>Frees the least recently used sounds if they take too much memory.</summary>
    void FreeOldClips()
    {
        long bytes = 0;
        foreach (var kind in kinds.Values)
            foreach (var clip in kind.Variants) bytes += clip.Buffer != 0 ? clip.Bytes : 0;
        while (bytes > MaxClipBytes)
        {
            var oldest = kinds.Values.SelectMany(k => k.Variants).Where(c => c.Buffer != 0 && !voices.Exists(v => v.Clip == c)).MinBy(c => c.LastUse);
            if (oldest == null) return;
            bytes -= oldest.Bytes;
            oldest.FreeBuffer(device!);
        }
    }

    public void Dispose()
    {
        if (opening?.Result is { } late) late.Dispose();
        if (device == null) return;
        for (int i = voices.Count - 1; i >= 0; i--) End(i);
        player!.Dispose();
        while (sources.TryPop(out uint source)) device.DeleteSource(ref source);
        foreach (var clip in kinds.Values.SelectMany(k => k.Variants)) clip.FreeBuffer(device);
        device.Dispose();
        device = null;
    }
}
