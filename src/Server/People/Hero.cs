using System.Text.Json;

namespace Krelo.Server;

/// <summary>A hero as players send him and meet him. The short names are those of the texts.</summary>
public sealed class Hero
{
    public const int Heroes = 5, MaxLevel = 499, MaxGear = 149;
    const int MostCostumes = 99, MostPairs = 64, MostCharms = 2, MostOfCharm = 10, Near = 10, Close = 3, LongestName = 40;

    static readonly JsonSerializerOptions options = new() { IncludeFields = true,
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowReadingFromString };

    /// <summary>From this level on, counted from 0, heroes meet only each other.</summary>
    public const int HighLevel = 100;

    public string id = "";
    /// <summary>Which of the five, his level, and those of weapon, armour, ring and amulet.</summary>
    public int h, l, w, a, r, v;
    public int sn = -1, po;
    public float e;
    public string n = "";
    /// <summary>Pairs of skills, and of charms, with their levels.</summary>
    public List<int> sl = [], al = [];

    /// <summary>When the server heard of him, in seconds, and the highest level that he ever had. Only the server writes them.</summary>
    public long at;
    public int top;

    /// <summary>He has learned no more since the server heard of him last than play brings; but a saved game may bring back what he was. Whoever comes for the
    /// first time is believed: he may have played elsewhere.</summary>
    internal void LimitProgress(Hero? before, DateTime now, Facts facts)
    {
        at = (long)(now - DateTime.UnixEpoch).TotalSeconds;
        if (before is { at: > 0 }) LimitLevel(before, facts);
        top = Math.Max(l, before?.top ?? 0);
        po = Math.Min(po, facts.MaxPowerOf(this));
    }

    void LimitLevel(Hero before, Facts facts)
    {
        double most = facts.ExperienceTo(before.l) + Math.Min(before.e, facts.ExperienceAt(before.l))
            + Facts.MaxGain(facts.experienceASecond, TimeSpan.FromSeconds(Math.Abs(at - before.at)));       // the clock may have been ahead
        while (l > Math.Max(before.l, before.top) && facts.ExperienceTo(l) > most) l--;
        (w, a, r, v) = (Math.Min(w, l), Math.Min(a, l), Math.Min(r, l), Math.Min(v, l));
    }

    /// <summary>A duel between the two is fair as they are. Power tells nothing of skills, and there a level more strikes twice as hard.</summary>
    public bool IsFairRivalOf(Hero other) =>
        Math.Abs(po - other.po) <= other.po / 10 && Math.Abs(l - other.l) <= Near && l < HighLevel == other.l < HighLevel && MostSkill == other.MostSkill
            && Math.Max(Math.Max(w - other.w, a - other.a), r - other.r) <= Close;

    /// <summary>He keeps as much as the game gives to somebody of his level.</summary>
    internal void LimitToLevel(Facts facts)
    {
        e = Math.Min(e, facts.ExperienceAt(l));            // with more he would rise as the fight begins
        sl = [.. sl.Chunk(2).Where(skill => skill is [>= 0, _]).DistinctBy(skill => skill[0] / 100)
            .SelectMany(skill => new[] { skill[0], Math.Min(skill[1], facts.SkillAt(h, skill[0] / 100, l)) })];
        al = [.. al.Chunk(2).Where(charm => charm is [>= 0, _] && facts.HasCharm(charm[0], l)).DistinctBy(charm => charm[0]).Take(MostCharms)
            .SelectMany(charm => new[] { charm[0], Math.Min(charm[1], MostOfCharm) })];
        po = Math.Max(po, facts.StrengthOf(this));
    }

    int MostSkill => sl.Where((_, i) => i % 2 == 1).DefaultIfEmpty().Max();

    /// <summary>What players send about a hero, brought within bounds: which of them he is, his level, his name.</summary>
    public static int ClampHero(int hero) => Math.Clamp(hero, 0, Heroes - 1);
    public static int ClampLevel(int level) => Math.Clamp(level, 0, MaxLevel);
    public static string Shorten(string? name) => name is { Length: > LongestName } ? name[..LongestName] : name ?? "";

    public string Write() => JsonSerializer.Serialize(this, options);

    /// <summary>Reads a packed hero and brings everything within bounds. Null if it is none.</summary>
    public static Hero? Read(string packed) => Packed.Unpack(packed, Packed.MaxHero) is { } text ? Parse(text) : null;

    public static Hero? Parse(string text)
    {
        try
        {
            if (JsonSerializer.Deserialize<Hero>(text, options) is not { } hero) return null;
            (hero.id, hero.n) = (Shorten(hero.id), Shorten(hero.n));
            (hero.h, hero.l) = (ClampHero(hero.h), ClampLevel(hero.l));
            int highest = Math.Min(hero.l, MaxGear);      // no piece gets ahead of its hero
            int Gear(int level) => Math.Clamp(level, 0, highest);
            (hero.w, hero.a, hero.r, hero.v) = (Gear(hero.w), Gear(hero.a), Gear(hero.r), Gear(hero.v));
            (hero.sn, hero.po) = (Math.Clamp(hero.sn, -1, MostCostumes), Math.Max(hero.po, 0));
            hero.e = float.IsFinite(hero.e) ? Math.Max(hero.e, 0) : 0;
            (hero.sl, hero.al) = (Pairs(hero.sl), Pairs(hero.al));
            return hero;
        }
        catch (JsonException) { return null; }

        static List<int> Pairs(List<int>? list) => [.. (list ?? []).Take(MostPairs).Select(number => Math.Clamp(number, -1, 100_000))];
    }
}
