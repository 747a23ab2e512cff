/*
 * Checks the numbers a hero brings into a match and the opponents it meets. The first two tests
 * rebuild Hub's stats from table rows, equipment, skills and charms, replacing some rows to get
 * round numbers. The others look at the match data: the snapshot of the player's own hero,
 * generated opponents, and damaged texts that must come out with usable values.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Profile;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Profile;

public class RivalTests : ProfileTest
{
    [Fact]
    public void Hero_stats_include_level_equipment_skills_and_charms()
    {
        Play();
        Hero.Level = 10;
        Hero.itemWeapon.level = 3;
        Hero.itemArmor.level = 4;
        Hero.itemRing.level = 5;
        var row = Data.GetHeroDataLevel(0, level: 10);
        var pieces = Data.equipmentCollection.ListEquipmentDataLevel;
        // Each piece adds one stat from the row of its own level: weapon 3 attack, armor 4
        // defense, ring 5 health. Attack weighs 40, defense 20 and health 1.
        double bare = (row.Attack + pieces[3].Attack) * 40d + (row.Def + pieces[4].Defend) * 20d + row.HpMax + pieces[5].Hp;
        Assert.Equal(bare, Hub.GetBattlePoint(), 1d);

        int passive = Data.GetSkillsConnection(0).listSkills.FindIndex(node => Data.skillCollection.GetSkill(node.typeName) is { Type: SkillType.Passive });
        Data.GetSkill<Skill>(0, passive)!.DataLevel[1] = new() { AttackPer = 0.5f, Heath = 7 };
        Data.accessoriesData.AccessoriesDataDict[0].listIdsPropertype = [900, 901];
        // A normal property adds points, read from the list by charm level: level 1 gives 10. The
        // one below is a share of 1, which doubles the value.
        Data.accessoriesData.PropertiesDataDict[900] = new() { id = 900, isNormal = true, statType = StatType.PhysicalDefense, valuePerLevel = [5, 10, 15] };
        Data.accessoriesData.PropertiesDataDict[901] = new() { id = 901, statType = StatType.Health, value = 1 };
        // The same skill is listed again without being equipped; if it counted too, attack would
        // rise by 100% and not by 50%.
        Hero.skillData = [new(passive, level: 1, indexSelect: 0, isEquip: true, isSelect: false),
            new(passive, level: 1, indexSelect: 0, isEquip: false, isSelect: false)];
        Wallet.AddResource(TypeResources.Accessory, 0, 1, save: false);
        var charm = Wallet.GetResourceAccessory()[0];
        charm.level = 1;
        // -1 marks an empty place and is left out of the equipped list, which holds pairs of id
        // and level.
        Player.listPlayerCreated[0].IdAccessory = [-1, charm.idOnInventory];
        Assert.Equal([0, 1], Hub.GetCurrentAccessoryIdAndLevelEquipped());
        var stats = Hub.GetHeroStat()!;
        // Shares multiply the sum of hero and equipment, and points are added afterwards: health
        // is 7 + 2 * (hero + ring).
        Assert.Equal(((int)(1.5f * (row.Attack + pieces[3].Attack)), (int)(10 + row.Def + pieces[4].Defend), (int)(7 + 2 * (row.HpMax + pieces[5].Hp))),
            (stats[StatType.PhysicalDamage], stats[StatType.PhysicalDefense], stats[StatType.Health]));
        // bonuses for a single fight are added to the shares
        Assert.Equal((int)(7 + 2.2f * (row.HpMax + pieces[5].Hp)), Hub.GetHeroStat(bonusShare: 0.2f)![StatType.Health]);
        // The list ends at level 2, so level 3 adds no points and writes an error to the log; the
        // other stats are still computed.
        charm.level = 3;
        using var log = new LogLines();
        Assert.Equal((int)(row.Def + pieces[4].Defend), Hub.GetHeroStat()![StatType.PhysicalDefense]);
        Assert.Contains("Error : Level is over: 1", log);
    }

    /// <summary>A bonus of 1 is either a point, or a share that doubles the hero's own value. Other stats have an effect only in matches.</summary>
    [Fact]
    public void Charm_changes_only_its_own_stat()
    {
        Play();
        Data.accessoriesData.AccessoriesDataDict[0].listIdsPropertype = [900];
        // Compares the hero without charms to the same hero with charm 0 at level 0, for each stat
        // as points and as a share. A stat the hero does not have must change nothing. The stat
        // and the kind open both compared texts, so a failure names the combination.
        foreach (var stat in Enum.GetValues<StatType>())
            foreach (bool isNormal in new[] { true, false })
            {
                Data.accessoriesData.PropertiesDataDict[900] = new() { id = 900, isNormal = isNormal, statType = stat, value = 1 };
                var bare = Hub.GetHeroStat(0, Hero, [])!;
                var worn = Hub.GetHeroStat(0, Hero, [0, 0])!;
                var changes = worn.Where(row => row.Value != bare[row.Key]).Select(row => $"{row.Key} {row.Value - bare[row.Key]}");
                var expected = bare.TryGetValue(stat, out int own) ? $"{stat} {(isNormal ? 1 : own)}" : "";
                Assert.Equal($"{stat}, {isNormal}: {expected}", $"{stat}, {isNormal}: {string.Join(", ", changes)}");
            }
    }

    /// <summary>
    /// The levels all differ, so swapped values would be noticed. The match name replaces the
    /// hero's name, and only the equipped skill appears, index 4 at level 7 as "400 7".
    /// </summary>
    [Fact]
    public void Match_snapshot_contains_the_selected_hero()
    {
        Play();
        Hub.CreateHero(3, "Ben");
        Hub.SelectPlayerStartGame(1);
        Hero.Level = 10;
        Hero.itemWeapon.level = 3;
        Hero.itemArmor.level = 4;
        Hero.itemRing.level = 5;
        Hero.itemVong.level = 6;
        Hero.activeSkinId = 2;
        Hero.namePVP = "Benny";
        Hero.skillData = [new(indexSkill: 4, level: 7, indexSelect: 5, isEquip: true, isSelect: false),
            new(indexSkill: 5, level: 2, indexSelect: 6, isEquip: false, isSelect: false)];
        var hero = Hub.GetDataPlayerInGamePlay();
        Assert.Equal((3, 10, 3, 4, 5, 6), (hero.h, hero.l, hero.w, hero.a, hero.r, hero.v));
        Assert.Equal((2, "Benny", "400 7"), (hero.sn, hero.n, string.Join(' ', hero.sl)));
    }

    [Fact]
    public void Generated_opponents_have_valid_levels_and_charms()
    {
        Play();
        Hero.skillData = [new(indexSkill: 3, level: 1, indexSelect: 4, isEquip: true, isSelect: true),
            new(indexSkill: 4, level: 10, indexSelect: 5, isEquip: true, isSelect: true),
            new(indexSkill: 5, level: 4, indexSelect: 6, isEquip: false, isSelect: true)];
        Hub.UpdateLevelPlayer(480, 0);
        // Opponents are random, so many are drawn to reach the edges of the ranges.
        for (int i = 0; i < 300; i++)
        {
            var rival = Hub.GetBotFindMatching("Rival");
            var hero = Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(rival.dt));
            Assert.InRange(rival.lv, 475, 499);
            Assert.Equal((rival.lv, 4, 4), (hero.l, hero.sl.Count, hero.al.Count));
            Assert.All(new[] { hero.w, hero.a, hero.r, hero.v }, level => Assert.InRange(level, 1, 149));
            Assert.Equal((1, 10), (hero.sl[1], hero.sl[3]));                      // the same skill levels as the player's hero
            Assert.NotEqual(hero.al[0], hero.al[2]);
        }
        Hub.UpdateLevelPlayer(1, 0);
        // A level 1 hero must still meet opponents who are allowed to play this mode, so the lower
        // limit comes from the table.
        Assert.InRange(Hub.GetBotFindMatching("Rival").lv, Data.generalGameData.RequiredLevel(Feature.PVP), 60);
        // A fixed charm list takes precedence over the lists for the two places: the result is
        // charm 5 at level 1, not 1 or 2.
        Assert.Equal([5, 1], Hub.GetListAccessories(new() { listAccessories = [new(5, 1)], listTierSlot1 = [new(1, 1)], listTierSlot2 = [new(2, 1)] }));
        // Arguments without a matching entry give an empty list and no exception.
        Assert.Empty(Hub.RandomAccessories(9999, 0));
        Assert.Empty(Hub.RandomAccessories(1, 77));
    }

    [Theory]
    [InlineData("""{"h":-3,"l":99999,"w":-1,"a":500,"sn":-9,"e":"NaN","n":null,"sl":[0,99,-100,1,5000000,2,100],"al":[0,2147483647,-1,3,123456,1]}""")]
    [InlineData("""{"h":2147483647,"sl":null,"al":null}""")]
    public void Invalid_opponent_data_is_sanitized(string text)
    {
        Play();
        var rival = Record.Read<DataPlayerInGamePlay>(text);
        // Corrects the passed object itself, so the checks below depend on this call coming first.
        // Null lists must have been replaced by then, or Concat would throw.
        Assert.InRange(Hub.GetBattlePoint(rival), 1, int.MaxValue);
        Assert.InRange(rival.l, 0, 499);
        // Ids and levels alternate. The odd positions remain levels in the joined list only if the
        // first list has an even length; the first text starts with seven numbers, so the last one
        // has no level.
        Assert.All(rival.sl.Concat(rival.al).Where((_, i) => i % 2 == 1), level => Assert.InRange(level, 0, 10));
    }
}
