namespace Krelo.Data;

/// <summary>Prices for upgrading and resetting one skill level.</summary>
public class Tier
{
    public int goldUpgrade;
    public int soulUpgrade;
    public int resetPrice;
}

/// <summary>Prices of a tier, by skill level.</summary>
public class TierLevel
{
    [NonSerialized] public TextAsset? textAsset;
    public Tier[] tiers = [];

    public Tier GetLevel(int level) => tiers[level];
}

/// <summary>Prices of all skills. Each node of a skill tree belongs to a price tier.</summary>
public class SkillPrice
{
    public int[] listSkillTiers = [];
    public TierLevel[] listTierLevels = [];

    /// <summary>Returns zero prices for an unknown skill or level. Check <see cref="HasTier"/> before selling.</summary>
    public Tier GetTier(int skillIndex, int level) => HasTier(skillIndex, level) ? listTierLevels[listSkillTiers[skillIndex]].GetLevel(level) : new();

    public bool HasTier(int skillIndex, int level) =>
        skillIndex >= 0 && skillIndex < listSkillTiers.Length && listSkillTiers[skillIndex] is >= 0 and var tier && tier < listTierLevels.Length
        && level >= 0 && level < listTierLevels[tier].tiers.Length;

    /// <summary>Loads the tier of each node, then the prices of each tier.</summary>
    public void LoadData(TextAsset skillTierAsset)
    {
        var rows = CSVReader.Read(skillTierAsset);
        listSkillTiers = new int[rows.Count];
        foreach (var row in rows)
        {
            if (int.TryParse(row.String("idSkill"), out int id) && id >= 0 && id < rows.Count && int.TryParse(row.String("tier"), out int tier))
                listSkillTiers[id] = tier;
            else Log.Error("id is not exist: " + row.String("idSkill"));
        }
        foreach (var tier in listTierLevels)
            if (tier.textAsset != null)
                tier.tiers = [.. CSVReader.Read(tier.textAsset).Select(row => new Tier
                {
                    goldUpgrade = row.Int("goldUpgrade"), soulUpgrade = row.Int("soulUpgrade"), resetPrice = row.Int("resetPrice"),
                })];
    }
}
