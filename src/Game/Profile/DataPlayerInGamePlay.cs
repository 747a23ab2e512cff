namespace Krelo.Profile;

/// <summary>A hero as he goes into a match, and as others meet him.</summary>
public class DataPlayerInGamePlay
{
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
}
