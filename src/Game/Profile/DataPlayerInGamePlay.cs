using Krelo.Data;

namespace Krelo.Profile;

/// <summary>Snapshot of a hero for a match, also sent to other players as their opponent.</summary>
public class DataPlayerInGamePlay
{
    const int LastLevelOfCharms = 10;

    public string id = "";
    /// <summary>Hero id, and level from 0.</summary>
    public int h, l;
    /// <summary>Levels of weapon, armour, ring and amulet.</summary>
    public int w, a, r, v;
    /// <summary>The equipped costume; -1 for none.</summary>
    public int sn = -1;
    public int po;
    /// <summary>Experience.</summary>
    public float e;
    /// <summary>Name displayed to other players.</summary>
    public string n = "";
    /// <summary>Pairs of the skill's index times 100, and its level.</summary>
    public List<int> sl = [];
    /// <summary>Pairs of a charm's id and its level.</summary>
    public List<int> al = [];

    /// <summary>Sanitizes data from other devices: removes unknown ids and limits levels to the valid range. Returns this instance.</summary>
    public DataPlayerInGamePlay Check()
    {
        var data = ObjectDataManager.Instance;
        id = id ?? "";
        n = n ?? "";
        h = h >= 0 && h < data.heroCollection.ListHero.Length ? h : 0;
        l = Math.Clamp(l, 0, UtilityGame.MAX_HERO_LEVEL);
        w = Piece(w);
        a = Piece(a);
        r = Piece(r);
        v = Piece(v);
        sn = Math.Max(sn, -1);
        e = float.IsFinite(e) ? Math.Max(e, 0) : 0;
        int skills = data.GetSkillsConnection(h).listSkills.Count;
        sl = Pairs(sl, skill => skill >= 0 && skill / 100 < skills, UtilityGame.MAX_SKILL_LEVEL);
        al = Pairs(al, data.accessoriesData.AccessoriesDataDict.ContainsKey, LastLevelOfCharms);
        return this;

        static int Piece(int level) => Math.Clamp(level, 0, UtilityGame.MAX_EQUIPMENT_LEVEL);
    }

    static List<int> Pairs(List<int>? pairs, Func<int, bool> isKnown, int highest) =>
        [.. (pairs ?? []).Chunk(2).Where(pair => pair.Length == 2 && isKnown(pair[0])).SelectMany(pair => new[] { pair[0], Math.Clamp(pair[1], 0, highest) })];
}

/// <summary>An opponent that was found by the server or generated.</summary>
public sealed class FindMatchingData
{
    /// <summary>Status code of the server's response.</summary>
    public int er;
    public string na = "";
    /// <summary>The opponent's <see cref="DataPlayerInGamePlay"/>, serialized and compressed.</summary>
    public string dt = "";
    /// <summary>Rating, number of duels, hero level and win rate.</summary>
    public int el, bc, lv;
    public float wr;
}
