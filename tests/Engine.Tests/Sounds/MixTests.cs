using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Krelo.Engine.Tests.Sounds;

/// <summary>Plays short scripts and checks which sounds are audible at the end, how loud in decibels, and with which pan.</summary>
/// <remarks>"blow@6,0:a" plays a sound at a position in the world for the owner "a"; "hum" is a loop; "30" makes 30 updates. "window" puts an owner into a
/// window, "silence" stops its sounds, "end" destroys it.</remarks>
[Collection("one sound card")]                           // a process has only one, and two tests at a time would both play on it
public sealed class MixTests : IDisposable
{
    const string Rules = """
        level combat -2
        level steps -5
        level loops -3
        hum* loops
        step steps
        cry  voices rest 0.5
        bell interface pause 0.3
        """;

    readonly string folder = Directory.CreateTempSubdirectory("mix").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData("blow 1", "blow -2 0")]
    [InlineData("blow@3.2,0 1", "blow -2 0.3")]                                     // halfway to the edge
    [InlineData("camera@10,0 blow@3.6,0 1", "blow -2 -0.6")]
    [InlineData("camera@10,0 blow@-9.2,0 blow@10,7.2 1", "blow -8 -0.6")]           // the second one is dropped, because it begins together with the first
    [InlineData("blow@0,7.2 1", "blow -5 0")]                                       // as far above the screen as its centre is from its edge
    [InlineData("level-40 blow 1", "blow -14 0")]
    [InlineData("step 1", "step -5 0")]
    [InlineData("step@7,0 1", "step -5.3 0.6")]
    [InlineData("step@8,0 step@0,5 1", "")]                                         // footsteps beyond the edge are silent
    [InlineData("bell 10 bell 1", "bell 0 0")]
    [InlineData("bell 20 bell 1", "bell 0 0, bell 0 0")]
    [InlineData("cry:a 10 cry:a cry:b 1", "cry 0 0, cry 0 0")]                      // the pause between two sounds counts for each owner
    [InlineData("cry:a 32 cry:a 1", "cry 0 0, cry 0 0")]
    [InlineData("pause blow 10 blow 1", "blow -2 0, blow -2 0")]                    // menus make sounds while the game is paused
    [InlineData("hum:a 10", "hum -3 0")]
    [InlineData("hum:a 10 hum:a hum:b 10", "hum -3 0, hum -3 0")]
    [InlineData("hum@0,0:a 10 move:a@6.4,0 1", "hum -3 0.6")]
    [InlineData("blow@0,0:a 2 move:a@6.4,0 1", "blow -2 0")]                        // only loops follow their owner
    [InlineData("hum:a hum:b 10 pause 10", "")]
    [InlineData("hum:a hum:b 10 pause 10 go 10", "hum -3 0, hum -3 0")]
    [InlineData("window:a hum:a hum:b 10 pause 10", "hum -3 0")]
    [InlineData("window:a blow@640,360:a 1", "blow -2 0")]
    [InlineData("hum:a hum:b blow:a 10 end:a 10", "hum -3 0, blow -2 0")]           // a sound that doesn't loop is played to its end
    [InlineData("hum:a hum:b blow:a 10 hide:a 10", "hum -3 0, blow -2 0")]
    [InlineData("hum:a hum:b blow:a 10 silence:a 10", "hum -3 0")]
    public void Sounds_have_the_expected_volume_and_pan(string script, string heard)
    {
        var sounds = Directory.CreateDirectory(Path.Combine(folder, "sounds")).FullName;
        File.WriteAllText(Path.Combine(sounds, "mix.txt"), Rules);
        foreach (var name in (string[])["blow", "step", "cry", "bell", "hum"])
            File.Copy(Path.Combine(Folders.Content, "sounds", name == "hum" ? "flame_loop.ogg" : "boss_appear.ogg"), Path.Combine(sounds, name + ".ogg"));
        using var stage = new Stage(new() { Content = folder });
        var sound = stage.Service<Sound>();
        sound.TurnOn(SoundDevice.OpenLoopback());
        sound.PrepareNow("blow", "step", "cry", "bell", "hum");
        var camera = new SceneObject("camera").Add<Camera>();
        var known = new Dictionary<string, SceneObject>();
        var voices = new List<Voice>();
        foreach (var word in script.Split(' '))
        {
            if (int.TryParse(word, out int updates) && updates > 0)
            {
                for (; updates > 0; updates--) stage.Update();
                continue;
            }
            var (name, place, who) = Read(word);
            var thing = who == "" ? null : known.TryGetValue(who, out var old) ? old : known[who] = new(who);
            switch (name)
            {
                case "camera": camera.Object.Position = place!.Value; break;
                case "level-40": sound.SetLevel("audioSE", -40); break;
                case "pause" or "go": Time.Scale = name == "go" ? 1 : 0; break;
                case "hide": thing!.Hide(); break;
                case "end": thing!.Destroy(); break;
                case "silence": sound.Stop(thing!); break;
                case "move": thing!.Position = place!.Value; break;
                case "window": thing!.Add<ScreenRoot>(); break;
                default:
                    if (sound.Play(name, at: place, loop: name == "hum", owner: thing) is { } voice && !voices.Contains(voice))
                        voices.Add(voice);
                    break;
            }
        }
        Assert.Equal(heard, string.Join(", ", voices.Where(voice => !voice.IsDone && voice.Gain > 0).Select(voice =>
            string.Create(CultureInfo.InvariantCulture,
                $"{voice.Name} {MathF.Round(20 * MathF.Log10(voice.Gain), 1) + 0f} {MathF.Round(voice.Pan, 2) + 0f}"))));
    }

    [Fact]
    public void Pauses_are_kept_by_owner_and_not_by_hash_code()
    {
        var kind = new SoundKind("cry", new("*", SoundGroup.Voices, 0, 0, 0, InTurn: false, Rest: 1), []);
        var owners = new Dictionary<int, object>();
        object owner;
        do owner = new(); while (owners.TryAdd(RuntimeHelpers.GetHashCode(owner), owner));          // until two have the same
        Assert.False(kind.IsCoolingDown(owners[RuntimeHelpers.GetHashCode(owner)], now: 0));
        Assert.False(kind.IsCoolingDown(owner, now: 0));
        Assert.True(kind.IsCoolingDown(owner, now: 0.9));
    }

    static (string Name, Vector2? Place, string Who) Read(string word)
    {
        var (rest, who) = word.Split(':') is [var before, var after] ? (before, after) : (word, "");
        if (who.Split('@') is [var one, var where]) { who = one; rest = $"{rest}@{where}"; }
        if (rest.Split('@') is not [var name, var at]) return (rest, null, who);
        var numbers = at.Split(',').Select(number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
        return (name, new(numbers[0], numbers[1]), who);
    }
}
