using Krelo.Data;

namespace Krelo.Profile;

/// <summary>A hero as he goes into a match, and as others meet him.</summary>
public class DataPlayerInGamePlay
{
    const int LastLevelOfCharms = 10;

    public string id = "";
    /// <summary>Which hero, and his level, counted from 0.</summary>
    public int h, l;
    /// <summary>The levels of weapon, armour, ring and amulet.</summary>
    public int w, a, r, v;
    /// <summary>The costume he wears; -1 is none.</summary>
    public int sn = -1;
    public int po;
    public float e;
    public string n = "";
    /// <summary>Pairs: a hundred times the skill's index, and its level.</summary>
    public List<int> sl = [];
    /// <summary>Pairs: an accessory, and its level.</summary>
    public List<int> al = [];

    /// <summary>Makes one that came from elsewhere safe to use: what the tables don't know is left out, and levels stay within theirs.</summary>
    public DataPlayerInGamePlay Check()
    {
        var data = ObjectDataManager.Instance;
        (id, n) = (id ?? "", n ?? "");
        h = h >= 0 && h < data.heroCollection.ListHero.Length ? h : 0;
        l = Math.Clamp(l, 0, UtilityGame.MAX_HERO_LEVEL);
        (w, a, r, v) = (Piece(w), Piece(a), Piece(r), Piece(v));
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

/// <summary>A rival whom the server found, or one that was made up.</summary>
public sealed class FindMatchingData
{
    /// <summary>The server's answer in a number.</summary>
    public int er;
    public string na = "";
    /// <summary>His <see cref="DataPlayerInGamePlay"/> as packed text.</summary>
    public string dt = "";
    /// <summary>His rating, battles, level and share of wins.</summary>
    public int el, bc, lv;
    public float wr;
}
