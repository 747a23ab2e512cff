using System.Globalization;
using System.IO.Enumeration;

namespace Krelo.Engine;

/// <summary>Groups of sounds whose levels can be set together in the mix.</summary>
public enum SoundGroup
{
    /// <summary>The group that the sound's own line in the mix names.</summary>
    Effects,
    Interface, Combat, Steps, Voices, Loops,
}

/// <summary>How a sound is mixed.</summary>
/// <param name="Pitch">Random variation of the pitch: 0.04 is 4 %.</param>
/// <param name="Duck">Decibels by which the sound lowers the music.</param>
/// <param name="Pause">Least time between two starts of the sound, in seconds.</param>
/// <param name="InTurn">Whether its variants are played in order, and not at random.</param>
/// <param name="Holds">Whether the music stays lowered for as long as the sound is heard.</param>
/// <param name="Rest">Least time between two starts by the same owner, in seconds.</param>
sealed record MixRule(string Pattern, SoundGroup Group, float Pitch, float Duck, float Pause, bool InTurn, bool Holds = false, float Rest = 0);

/// <summary>The level of a piece of music in decibels, and whether it is played only once.</summary>
sealed record MusicRule(string Pattern, float Level, bool Once);

/// <summary>The rules of content/sounds/mix.txt.</summary>
sealed class Mix
{
    static readonly MixRule defaultRule = new("*", SoundGroup.Combat, 0, 0, 0, InTurn: false);
    static readonly MusicRule defaultMusicRule = new("*", 0, Once: false);

    readonly List<MixRule> rules = [];
    readonly List<MusicRule> music = [];

    /// <summary>Decibels for each group.</summary>
    public readonly float[] Levels = new float[Enum.GetValues<SoundGroup>().Length];

    public MixRule Of(string sound) => rules.Find(r => FileSystemName.MatchesSimpleExpression(r.Pattern, sound, false)) ?? defaultRule;
    public MusicRule OfMusic(string name) => music.Find(r => FileSystemName.MatchesSimpleExpression(r.Pattern, name, false)) ?? defaultMusicRule;

    public static Mix Read(string file)
    {
        var mix = new Mix();
        if (!File.Exists(file)) return mix;
        int number = 0;
        foreach (var line in File.ReadLines(file))
        {
            number++;
            var words = line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0][0] == '#') continue;
            try { mix.Add(words); }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                Journal.Error($"{file}, line {number}: {error.Message}");
            }
        }
        return mix;
    }

    void Add(string[] words)
    {
        float Number(int at) => float.Parse(words[at], CultureInfo.InvariantCulture);
        float After(string word) => Array.IndexOf(words, word) is > 0 and var at ? Number(at + 1) : 0;
        SoundGroup Group(int at) => Enum.Parse<SoundGroup>(words[at], ignoreCase: true);

        if (words[0] == "level") Levels[(int)Group(1)] = Number(2);
        else if (words[0] == "music") music.Add(new(words[1], Number(2), words.Contains("once")));
        else
            rules.Add(new(words[0], Group(1), After("pitch") / 100, After("duck"), After("pause"), words.Contains("turn"), words.Contains("hold"),
                After("rest")));
    }
}
