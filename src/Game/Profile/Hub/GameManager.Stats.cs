/*
 * Calculates a hero's attack, defence and health, and from them a single number for power. Both
 * GetHeroStat and GetBattlePoint fill a StatSums with passive skills and charms and let its Total
 * join these with the hero's level and equipment, so a change to the bonus rules affects both.
 * They differ in their source: GetHeroStat reads the hero's record, GetBattlePoint the data
 * prepared for a match. Charms travel as a flat list in which each id is followed by its level.
 */
using Krelo.Data;

namespace Krelo.Profile;

// A hero's total stats from level, passive skills, equipment and charms.
public sealed partial class GameManager
{
    /// <summary>Sums of the bonuses to health, attack and defence. Those named "Per" are shares.</summary>
    struct StatSums
    {
        /// <summary>
        /// A share of 0.1 means 10 percent. The struct changes itself, so keep it in one local
        /// variable; a copy would collect its own sums.
        /// </summary>
        public float Health, HealthPer, Attack, AttackPer, Defence, DefencePer;

        public void AddSkill(int heroId, int skillIndex, int level)
        {
            // Skills that aren't passive or have no level rows add nothing, without an error.
            if (Data.GetSkill<Skill>(heroId, skillIndex) is not { Type: SkillType.Passive, DataLevel.Count: > 0 } skill)
                return;
            // The level is used as the index and kept in range: with 5 rows, level 8 reads row 4
            // and level -1 reads row 0.
            var row = skill.DataLevel[Math.Clamp(level, 0, skill.DataLevel.Count - 1)];
            Health += row.Heath;
            HealthPer += row.HeathPer;
            Attack += row.Attack;
            AttackPer += row.AttackPer;
            Defence += row.Def;
            DefencePer += row.DefPer;
        }

        /// <param name="place">Index of the level in the hero's list of charms, for the error message.</param>
        public void AddCharm(AccessoryData charm, int level, int place)
        {
            foreach (int id in charm.listIdsPropertype)
            {
                var property = AccessoriesHelper.GetPropertyData(id);
                float value = property.value;
                // Values per level take precedence over the fixed value, which otherwise holds at
                // any level.
                if (property.valuePerLevel is { Count: > 0 } steps)
                {
                    // Unlike skills, charms with a level outside the table are not adjusted: 5
                    // steps accept 0 to 4. Only this property is skipped; the charm's others still
                    // count.
                    if (level < 0 || level >= steps.Count)
                    {
                        Log.Error("Level is over: " + place);
                        continue;
                    }
                    value = steps[level];
                }
                // isNormal decides between a fixed amount and a share. Properties for other stats
                // are ignored here.
                switch (property.statType)
                {
                    case StatType.Health: if (property.isNormal) Health += value; else HealthPer += value; break;
                    case StatType.PhysicalDefense: if (property.isNormal) Defence += value; else DefencePer += value; break;
                    case StatType.PhysicalDamage: if (property.isNormal) Attack += value; else AttackPer += value; break;
                }
            }
        }

        /// <summary>
        /// Shares raise the sum of hero and equipment, but not the fixed bonuses. With hero attack
        /// 100, weapon 50, share 0.2 and fixed bonus 30, attack is 30 + 1.2 * 150 = 210. Equipment
        /// without data for its level counts as 0.
        /// </summary>
        public readonly (float Attack, float Defence, float Health) Total(int heroId, int level, int weapon, int armour, int ring)
        {
            var hero = Data.GetHeroDataLevel(heroId, level);
            var pieces = Data.equipmentCollection;
            return (Attack + (1 + AttackPer) * (hero.Attack + (pieces.GetDataLevel(weapon)?.Attack ?? 0)),
                Defence + (1 + DefencePer) * (hero.Def + (pieces.GetDataLevel(armour)?.Defend ?? 0)),
                Health + (1 + HealthPer) * (hero.HpMax + (pieces.GetDataLevel(ring)?.Hp ?? 0)));
        }
    }

    /// <param name="level">Calculates the stats for another level than the hero's own.</param>
    /// <param name="bonusShare">Additional share of attack, defence and health for one fight.</param>
    public Dictionary<StatType, int>? GetHeroStat(int? level = null, float bonusShare = 0) =>
        GetHeroStat(selectedHeroId, currentDataPlayer, GetCurrentAccessoryIdAndLevelEquipped(), level, bonusShare);

    /// <param name="listAccessories">Pairs of a charm's id and its level.</param>
    public Dictionary<StatType, int>? GetHeroStat(int heroId, DataPlayer? dataPlayer, List<int> listAccessories, int? level = null, float bonusShare = 0)
    {
        if (dataPlayer == null) return null;
        // The fight's bonus joins the other shares instead of multiplying them: 0.1 here and 0.2
        // from a skill give a factor of 1.3, not 1.32.
        var sums = new StatSums { AttackPer = bonusShare, DefencePer = bonusShare, HealthPer = bonusShare };
        foreach (var skill in dataPlayer.skillData)
            if (skill.isEquip) sums.AddSkill(heroId, skill.indexSkill, skill.level);
        // The condition needs a complete pair, so a last id without a level is ignored. The index
        // of the level goes along for the error message.
        for (int i = 0; i + 1 < listAccessories.Count; i += 2)
            sums.AddCharm(AccessoriesHelper.GetAccessoryData(listAccessories[i]), listAccessories[i + 1], i + 1);
        // Another level replaces only the hero's own; skills, charms and equipment stay as
        // recorded.
        var (attack, defence, health) = sums.Total(heroId, level ?? dataPlayer.Level, dataPlayer.itemWeapon.level, dataPlayer.itemArmor.level,
            dataPlayer.itemRing.level);
        // The casts drop the fraction, so 210.9 becomes 210.
        return new() { [StatType.PhysicalDamage] = (int)attack, [StatType.PhysicalDefense] = (int)defence, [StatType.Health] = (int)health };
    }

    public int GetBattlePoint() => GetBattlePoint(GetDataPlayerInGamePlay());

    /// <summary>Power of a hero: a single number for comparing strength.</summary>
    public int GetBattlePoint(DataPlayerInGamePlay data)
    {
        // Comes before the loops below, which read two entries at a time and, unlike GetHeroStat,
        // don't test for an incomplete pair.
        data.Check();
        var sums = new StatSums();
        // The first number of a pair holds the skill's index in its hundreds: 203 / 100 gives
        // index 2, and the remainder is unused here.
        for (int i = 0; i < data.sl.Count; i += 2) sums.AddSkill(data.h, data.sl[i] / 100, data.sl[i + 1]);
        double charms = 0;
        for (int i = 0; i < data.al.Count; i += 2)
        {
            var charm = AccessoriesHelper.GetAccessoryData(data.al[i]);
            sums.AddCharm(charm, data.al[i + 1], i + 1);
            // Charms add points of their own besides their effect on the stats: 50 points plus 10
            // per level give 80 at level 3. The cast to double comes before the multiplication, so
            // large values can't overflow an int.
            charms += charm.battlePoint + (double)data.al[i + 1] * charm.battlePointInc;
        }
        var (attack, defence, health) = sums.Total(data.h, data.l, data.w, data.a, data.r);
        // Attack 210, defence 100 and health 1000 give 8400 + 2000 + 1000 = 11400, and charms
        // worth 80 make it 11480. The limit is applied before the cast, so a huge sum ends at the
        // largest int.
        return (int)Math.Min(Math.Truncate(attack * 40d + defence * 20d + health) + charms, int.MaxValue);
    }

    // ---- equipped charms

    IEnumerable<ItemDistinc> EquippedCharms(DataCreatePlayerInfo? slot) => (slot?.IdAccessory ?? []).Where(id => id >= 0)
        .Select(id => Wallet.GetResourceAccessory().Find(item => item.idOnInventory == id)).OfType<ItemDistinc>();

    /// <summary>The charms that the selected hero wears.</summary>
    [PublicApi] public List<ItemDistinc> GetAccessoryEquipped() => [.. EquippedCharms(SlotAt(selectedSlotIndex))];

    /// <summary>
    /// Compares the item's id in the tables, not the inventory id that the hero's list of worn
    /// charms contains.
    /// </summary>
    [PublicApi] public bool CheckEquippedAccessory(int id) => EquippedCharms(SlotAt(selectedSlotIndex)).Any(item => item.idItem == id);

    /// <summary>Pairs of a charm's id and its level.</summary>
    public List<int> GetAccessoryIdAndLevelEquipped(int indexSlot) => [.. EquippedCharms(SlotAt(indexSlot)).SelectMany(item => new[] { item.idItem, item.level })];
    /// <summary>
    /// Supplies the short form of GetHeroStat. Empty places and charms missing from the wallet are
    /// left out, so pairs don't reveal the place where a charm is worn.
    /// </summary>
    public List<int> GetCurrentAccessoryIdAndLevelEquipped() => GetAccessoryIdAndLevelEquipped(selectedSlotIndex);

    /// <summary>Icon of a piece of equipment at a level.</summary>
    public string GetIcon(EquipmentType equipmentType, int heroId, int level) => equipmentType switch
    {
        EquipmentType.Weapon => Data.equipmentCollection.GetWeapon(heroId)?.GetLinkIcon(level) ?? "",
        EquipmentType.Armor => Data.equipmentCollection.GetArmor(heroId)?.GetLinkIcon(level) ?? "",
        EquipmentType.Ring => Data.equipmentCollection.Ring.GetLinkIcon(level),
        EquipmentType.Amulet => Data.equipmentCollection.Armulet.GetLinkIcon(level),
        _ => "",
    };

    /// <summary>
    /// The selected hero matters only for weapons and armour; rings and amulets have the same icons
    /// for all heroes.
    /// </summary>
    public string GetIcon(EquipmentType equipmentType, int level) => GetIcon(equipmentType, selectedHeroId, level);
}
