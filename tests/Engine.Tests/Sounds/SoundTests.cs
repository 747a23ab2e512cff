/*
 * Plays sounds and music through a loopback device and measures the samples that come out. Listen
 * is the clock of these tests: it updates the stage and renders one sixtieth of a second in turn,
 * so game time and sound time stay together and nothing waits for real time. Loudness and Decibels
 * turn the samples into numbers to compare. The last test uses a second stage whose sound is never
 * turned on.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Sounds;

/// <summary>Reads the output of the game from a loopback sound device.</summary>
[Collection("one sound card")]
public sealed class SoundTests : IDisposable
{
    const int Rate = SoundDevice.Rate;

    readonly Stage stage = new();
    readonly Sound sound;
    readonly SoundDevice device = SoundDevice.OpenLoopback();

    public SoundTests()
    {
        sound = stage.Service<Sound>();
        sound.TurnOn(device);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>Runs the game and returns what was heard, left and right samples alternating.</summary>
    float[] Listen(double seconds)
    {
        // Whole updates only: 0.5 s are 30 updates, and 0.02 s are cut from 1.2 to one. Each gives
        // Rate / 60 samples for both sides.
        var heard = new float[(int)(seconds * 60) * (Rate / 60) * 2];
        for (int at = 0; at < heard.Length; at += Rate / 60 * 2)
        {
            stage.Update();
            device.Render(heard.AsSpan(at, Rate / 60 * 2));
        }
        return heard;
    }

    /// <summary>
    /// Root of the mean square. `side` 0 takes the left samples, 1 the right ones, -1 both. The sum
    /// of one side is still divided by the length of both, which cancels out when two sides are
    /// compared.
    /// </summary>
    static float Loudness(ReadOnlySpan<float> heard, int side = -1)
    {
        double sum = 0;
        for (int i = 0; i < heard.Length; i++)
            if (side < 0 || i % 2 == side) sum += heard[i] * heard[i];
        return (float)Math.Sqrt(sum / heard.Length);
    }

    /// <summary>
    /// Twice the amplitude is about 6 dB. `softer` must not be 0.
    /// </summary>
    static float Decibels(float louder, float softer) => 20 * MathF.Log10(louder / softer);

    [Fact]
    public void Pan_and_volume_follow_the_position_on_the_screen()
    {
        new SceneObject().Add(new Camera());
        sound.PrepareNow("arrow_burst");

        float[] At(float x)
        {
            var voice = sound.Play("arrow_burst", at: new(x, 0))!;
            var heard = Listen(0.5);
            voice.Stop();
            // Lets the stopped sound die away, so that it isn't heard in the next recording.
            Listen(0.2);
            return heard;
        }

        var left = At(-6.4f);
        var middle = At(0);
        var right = At(6.4f);
        var far = At(6.4f * 5);
        // At the edges one side must lead by at least 3 dB, but the other is never cut off: at
        // most 20 dB.
        Assert.Equal(0, Decibels(Loudness(middle, 0), Loudness(middle, 1)), 0.1);
        Assert.InRange(Decibels(Loudness(left, 0), Loudness(left, 1)), 3, 20);
        Assert.InRange(Decibels(Loudness(right, 1), Loudness(right, 0)), 3, 20);
        Assert.Equal(12, Decibels(Loudness(right), Loudness(far)), 0.5);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Sound_starts_once_its_file_is_decoded(bool loops)
    {
        var voice = sound.Play("arrow_burst", loop: loops)!;
        // Play returns before the file is ready. Waiting here makes the result independent of the
        // speed of the decoder, and the voice must then start by itself.
        voice.Clip!.FinishDecoding();
        Assert.InRange(Loudness(Listen(0.4)), 0.001f, 1);
    }

    [Fact]
    public void Random_variants_never_repeat_at_once_and_coins_play_in_order()
    {
        var hits = new List<SoundClip>();
        var coins = new List<SoundClip>();
        for (int i = 0; i < 40; i++)
        {
            hits.Add(sound.Play("sword_hit_light")!.Clip!);
            coins.Add(sound.Play("pickup_coin")!.Clip!);
            Listen(0.05);
        }
        // Pairs each hit with the next one.
        Assert.All(hits.Zip(hits.Skip(1)), pair => Assert.NotSame(pair.First, pair.Second));
        Assert.Equal(3, hits.Distinct().Count());
        Assert.Equal(4, coins.Distinct().Count());
        // Pairs each coin with the one four later: with four clips in turn, the fifth is the first
        // again.
        Assert.All(coins.Zip(coins.Skip(4)), pair => Assert.Same(pair.First, pair.Second));
    }

    [Fact]
    public void Number_of_simultaneous_sounds_is_limited()
    {
        sound.PrepareNow("heal");
        Assert.NotNull(sound.Play("heal"));
        Assert.Null(sound.Play("heal"));                   // at the same moment
        var heals = new List<Voice>();
        for (int i = 0; i < 5; i++)
        {
            Listen(0.05);
            // The third sound is played at a tenth of the volume.
            heals.Add(sound.Play("heal", volume: i == 2 ? 0.1f : 1)!);
        }
        // When there are too many, the softest one gives way, here index 2, and not the one that
        // began first.
        Assert.Equal([2], Enumerable.Range(0, 5).Where(i => heals[i].IsDone));

        var all = Directory.GetFiles(Path.Combine(Folders.Content, "sounds"), "*.ogg").Take(40).Select(f =>
            sound.Play(Path.GetFileNameWithoutExtension(f))!).ToList();
        // The limit of 24 holds for the sounds together, whatever their names, so the heals still
        // playing count as well.
        Assert.Equal(24, all.Count(v => !v.IsDone) + heals.Count(v => !v.IsDone));
    }

    [Fact]
    public void Loop_plays_once_for_each_owner_and_ends_with_it()
    {
        sound.PrepareNow("flame_loop");
        var owner = new SceneObject();
        var loop = sound.Play("flame_loop", loop: true, owner: owner)!;
        Assert.Same(loop, sound.Play("flame_loop", loop: true, owner: owner));
        // Only a sound that really loops is still audible afterwards.
        Listen(2);                                         // longer than the file
        Assert.True(Loudness(Listen(0.2)) > 0.001f);
        owner.Hide();
        // Nine updates, enough for the stage to notice the hidden owner and for the loop to fade
        // out.
        Listen(0.15);
        Assert.True(loop.IsDone);
        Assert.True(Loudness(Listen(0.1)) < 1e-5f);
    }

    [Fact]
    public void Sounds_of_windows_have_no_position()
    {
        new SceneObject().Add(new Camera());
        var window = new SceneObject("window") { Position = new(640, 360) };
        window.Add<ScreenRoot>();
        // The button is a child of the window, so the position, which is in px of the screen, is
        // dropped instead of being taken for a place in the world.
        Assert.Null(sound.Play("heal", at: window.WorldPosition, owner: new SceneObject("button", window))!.At);
        var rocket = new SceneObject("rocket");
        var loop = sound.Play("black_hole_loop", at: default(Vector2), loop: true, owner: rocket)!;
        rocket.Position = new(3, 4);
        // One update, after which the loop has taken over the position of its owner.
        Listen(0.02);
        Assert.Equal(new(3, 4), loop.At);
    }

    [Fact]
    public void Music_loops_without_a_gap()
    {
        sound.Music("pressed-woods-blunder", 0);
        using var file = new NVorbis.VorbisReader(Path.Combine(Folders.Content, "music", "pressed-woods-blunder.ogg"));
        // TotalSamples counts one side, and `heard` holds both in turn, hence twice as many.
        int length = (int)file.TotalSamples * 2;
        var heard = Listen(length / 2.0 / Rate + 2);
        // Both rounds must be the same, down to the sample. The first one begins with the short fade-in of the sound device.
        var first = heard[(Rate / 5)..(Rate / 5 + Rate)];
        // The same half second as `first`, exactly one round later.
        var second = heard[(length + Rate / 5)..(length + Rate / 5 + Rate)];
        Assert.True(Loudness(first) > 0.001f);
        for (int i = 0; i < first.Length; i++) Assert.Equal(first[i], second[i], 0.001f);
        float step = 0;
        // Looks at 100 samples of each side before and after the seam. The distance is 2 because
        // the neighbour in the array belongs to the other side.
        for (int i = length - 200; i < length + 200; i++) step = Math.Max(step, Math.Abs(heard[i] - heard[i - 2]));
        Assert.True(step < 0.1f, $"The seam clicks: {step}");
    }

    [Fact]
    public void Music_continues_after_the_machine_was_asleep()
    {
        sound.Music("title", 0);
        Listen(3);
        // Renders four seconds without an update, so nothing refills the music in the meantime.
        device.Render(new float[Rate * 2 * 4]);            // the buffers run empty
        Listen(0.5);
        Assert.InRange(Loudness(Listen(2)), 0.01f, 1);
    }

    [Fact]
    public void Latest_request_for_music_wins_during_a_fade()
    {
        sound.Music("duel", 1);
        Listen(0.5);
        float half = Loudness(Listen(0.1));
        Assert.True(half > 0);
        sound.Music(name: null, 1);
        // The fade-out must start from the level reached so far. A jump to full volume would
        // exceed one and a half times `half`.
        Assert.True(Loudness(Listen(0.4)) <= half * 1.5f);
        Listen(0.3);
        // Silent 0.7 s after the request although the fade is given as 1 s, since the music had
        // come up only part of the way.
        Assert.Equal(0, Loudness(Listen(0.2)));

        // No update lies between the three requests, so only the last one may count.
        foreach (var name in new[] { "duel", null, "duel" }) sound.Music(name, 0);           // stopped, and requested again at the same moment
        Assert.True(Loudness(Listen(1)) > 0);
        sound.Music("victory", 0.3f);                      // played once, after the other piece has faded out
        Assert.True(Loudness(Listen(2)) > 0);
        Listen(8);
        Assert.Equal(0, Loudness(Listen(1)));
    }

    [Fact]
    public void Music_of_the_scene_returns_after_a_jingle()
    {
        sound.Music("duel", 0);
        Listen(0.5);
        // `then` names the piece that follows once the jingle has ended; 7 s later it is still
        // playing, after 10 s "duel" has taken over.
        sound.Music("victory", 0.3f, then: "duel");
        Listen(7);
        Assert.Equal("victory", sound.NowPlaying);
        Listen(3);
        Assert.Equal("duel", sound.NowPlaying);
        Listen(2);
        Assert.True(Loudness(Listen(0.5)) > 0.001f);
    }

    [Fact]
    public void Many_loud_sounds_at_once_do_not_clip()
    {
        string[] names = ["explosion_large", "thunder_strike", "critical_hit", "sword_hit_heavy", "boss_appear", "land_heavy", "gun_shotgun"];
        sound.PrepareNow(names);
        sound.Music("duel", 0);
        float peak = 0;
        for (int i = 0; i < 20; i++)
        {
            foreach (var name in names) sound.Play(name);
            // Both signs count, since a sample can clip at -1 as well as at 1.
            peak = Math.Max(peak, Listen(0.1).Max(Math.Abs));
        }
        // The lower bound shows that the mix really reaches its limit. Without it, sounds that are
        // merely too soft would pass.
        Assert.InRange(peak, 0.9f, 1.001f);
    }

    [Fact]
    public void Levels_and_loud_sounds_lower_the_music()
    {
        sound.PrepareNow("boss_appear");
        // Makes the effects themselves inaudible. They must lower the music all the same, by 8 dB.
        sound.SetLevel("audioSE", -80);
        sound.Music("duel", 0);
        Listen(1);
        sound.Play("boss_appear");
        Listen(0.05);
        Assert.Equal(8, sound.Ducked, 0.4);
        Listen(1);
        Assert.Equal(8, sound.Ducked, 0.4);                // its loud part comes late
        Listen(2.8);
        Assert.Equal(0, sound.Ducked);
        sound.SetLevel("audioTrans", -80);
        Listen(0.1);
        // Compared without a tolerance: a level of -80 means silence and not just a very soft
        // sound.
        Assert.Equal(0, Loudness(Listen(0.2)));
    }

    [Fact]
    public void Without_a_sound_card_requests_are_remembered_and_nothing_fails()
    {
        using var silent = new Stage();
        var deaf = silent.Service<Sound>();
        var lines = new List<string>();
        Journal.Written += Note;
        // A sound that plays once counts as finished immediately, while a loop stays alive until
        // it is stopped, so callers can treat both as usual.
        Assert.True(deaf.Play("heal")!.IsDone);
        var loop = deaf.Play("wind_loop", loop: true)!;
        deaf.Music("title");
        for (int i = 0; i < 3; i++) Assert.Null(deaf.Play("no-such-sound"));
        silent.Update();
        Assert.False(loop.IsDone);
        loop.Stop();
        for (int i = 0; i < 10; i++) silent.Update();
        Journal.Written -= Note;
        Assert.True(loop.IsDone);
        // Requests are kept in order, music included, and also those for a sound that doesn't
        // exist.
        Assert.Equal(["heal", "wind_loop", "title", "no-such-sound", "no-such-sound", "no-such-sound"], deaf.RequestedSounds);
        // Three failed requests are reported once.
        Assert.Single(lines);

        // Other tests write to the same journal, perhaps at the same time, so lines are filtered
        // by the name and added under a lock.
        void Note(LogLevel logLevel, string line) { lock (lines) if (line.Contains("no-such-sound")) lines.Add(line); }
    }
}
