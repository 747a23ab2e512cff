using System.Text.Json;

namespace Krelo.Server;

/// <summary>A hero in duels, as clients send and receive it. The short names are those of the JSON format.</summary>
public sealed class Hero
{
    public const int Heroes = 5, MaxLevel = 499, MaxGear = 149;
    const int MostCostumes = 99, MostPairs = 64, MostCharms = 2, MaxCharmLevel = 10, Near = 10, Close = 3, LongestName = 40;

    static readonly JsonSerializerOptions options = new() { IncludeFields = true,
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowReadingFromString };

    /// <summary>From this level on, counted from 0, heroes are matched only with each other.</summary>
    public const int HighLevel = 100;

    public string id = "";
    /// <summary>Hero 0 to 4, and the levels of hero, weapon, armour, ring and amulet.</summary>
    public int h, l, w, a, r, v;
    public int sn = -1, po;
    public float e;
    public string n = "";
    /// <summary>Skills and charms, each as a pair of id and level.</summary>
    public List<int> sl = [], al = [];

    /// <summary>Unix time of the last report, and the highest level so far. Set only by the server.</summary>
    public long at;
    public int top;

    /// <summary>Limits the level to what can have been reached by play since the last report. A level that the hero had before is accepted, since a backup may
    /// have been restored, and so is the first report, since the player may have played elsewhere.</summary>
    internal void LimitProgress(Hero? before, DateTime now, GameData gameData)
    {
        at = (long)(now - DateTime.UnixEpoch).TotalSeconds;
        if (before is { at: > 0 }) LimitLevel(before, gameData);
        top = Math.Max(l, before?.top ?? 0);
        po = Math.Min(po, gameData.MaxPowerOf(this));
    }

    void LimitLevel(Hero before, GameData gameData)
    {
        double most = gameData.ExperienceTo(before.l) + Math.Min(before.e, gameData.ExperienceAt(before.l))
            + GameData.MaxGain(gameData.experienceASecond, TimeSpan.FromSeconds(Math.Abs(at - before.at)));  // absolute, as the clock may have been ahead
        while (l > Math.Max(before.l, before.top) && gameData.ExperienceTo(l) > most) l--;
        w = Math.Min(w, l);
        a = Math.Min(a, l);
        r = Math.Min(r, l);
        v = Math.Min(v, l);
    }

    /// <summary>True if two heroes can duel as they are. Skills are compared separately: battle points hardly show them, but each level doubles the
    /// damage.</summary>
    public bool IsFairRivalOf(Hero other) =>
        Math.Abs(po - other.po) <= other.po / 10 && Math.Abs(l - other.l) <= Near && l < HighLevel == other.l < HighLevel && MostSkill == other.MostSkill
            && Math.Max(Math.Max(w - other.w, a - other.a), r - other.r) <= Close;

    /// <summary>Limits skills, charms and experience to what the level allows.</summary>
    internal void LimitToLevel(GameData gameData)
    {
        e = Math.Min(e, gameData.ExperienceAt(l));            // more would raise the level as soon as a fight begins
        sl = [.. sl.Chunk(2).Where(skill => skill is [>= 0, _]).DistinctBy(skill => skill[0] / 100)
            .SelectMany(skill => new[] { skill[0], Math.Min(skill[1], gameData.SkillAt(h, skill[0] / 100, l)) })];
        al = [.. al.Chunk(2).Where(charm => charm is [>= 0, _] && gameData.HasCharm(charm[0], l)).DistinctBy(charm => charm[0]).Take(MostCharms)
            .SelectMany(charm => new[] { charm[0], Math.Min(charm[1], MaxCharmLevel) })];
        po = Math.Max(po, gameData.StrengthOf(this));
    }

    int MostSkill => sl.Where((_, i) => i % 2 == 1).DefaultIfEmpty().Max();

    /// <summary>Limit values that clients send to their valid range.</summary>
    public static int ClampHero(int hero) => Math.Clamp(hero, 0, Heroes - 1);
    public static int ClampLevel(int level) => Math.Clamp(level, 0, MaxLevel);
    public static string Shorten(string? name) => name is { Length: > LongestName } ? name[..LongestName] : name ?? "";

    public string Write() => JsonSerializer.Serialize(this, options);

    /// <summary>Reads a packed hero and limits all values to their valid range. Null if it can't be read.</summary>
    public static Hero? Read(string packed) => CompressedText.Unpack(packed, CompressedText.MaxHero) is { } text ? Parse(text) : null;

    public static Hero? Parse(string text)
    {
        try
        {
            if (JsonSerializer.Deserialize<Hero>(text, options) is not { } hero) return null;
            hero.id = Shorten(hero.id);
            hero.n = Shorten(hero.n);
            hero.h = ClampHero(hero.h);
            hero.l = ClampLevel(hero.l);
            int highest = Math.Min(hero.l, MaxGear);       // gear can't have a higher level than its hero
            int Gear(int level) => Math.Clamp(level, 0, highest);
            hero.w = Gear(hero.w);
            hero.a = Gear(hero.a);
            hero.r = Gear(hero.r);
            hero.v = Gear(hero.v);
            hero.sn = Math.Clamp(hero.sn, -1, MostCostumes);
            hero.po = Math.Max(hero.po, 0);
            hero.e = float.IsFinite(hero.e) ? Math.Max(hero.e, 0) : 0;
            hero.sl = Pairs(hero.sl);
            hero.al = Pairs(hero.al);
            return hero;
        }
        catch (JsonException) { return null; }

        static List<int> Pairs(List<int>? list) => [.. (list ?? []).Take(MostPairs).Select(number => Math.Clamp(number, -1, 100_000))];
    }
}
