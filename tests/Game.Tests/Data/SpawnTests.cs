/*
 * Checks the way from a stage's spawn plan to the enemies of a match, and the drops and power
 * values that go with it. MapLevel parses the plan into sections and waves and then calculates the
 * stage's power. StateDataInMap takes either those sections or the plan's text, and both ways must
 * give the same enemies.
 */
using Krelo.Core;
using Krelo.Data;

namespace Krelo.Tests.Data;

public class SpawnTests : DataTest
{
    /// <summary>
    /// The columns are section, wave, enemy, special, level, amount and the number of enemies left
    /// to start the next wave. The empty line and the short row for enemy 8 are skipped. Section 1
    /// returns after section 2 and so forms a third section.
    /// </summary>
    const string Plan = "1,1,7,False,1~2,2~3,0\n1,2,7,False,2,3,1\r\n\n1,2,8\n2,1,9,true,3,1,0\n1,1,4,False,0,0~1,0";

    [Fact]
    public void Stage_plan_is_parsed_into_sections_and_waves()
    {
        var stage = new MapLevel();
        stage.LoadDataSpawnPoint(Table(Plan), Data);
        Assert.Equal([1, 2, 1], stage.ListDataSpawnEnemy.Select(section => section.spawnPointid));
        Assert.Equal([2, 1, 1], stage.ListDataSpawnEnemy.Select(section => section.dataSpawnPoint.Count));
        // Of an amount such as 2~3 the lower end is counted: 2 + 3 = 5 for enemy 7, and 0 for
        // enemy 4.
        Assert.Equal((5, 1, 0), (stage.listEnemyId[7], stage.listEnemyId[9], stage.listEnemyId[4]));
        Assert.True(stage.isSpecial);
        stage.LoadDataPower(Data);
        var levels = Data.dataLevelConfigPVE;
        // Power takes the upper ends instead: enemy 7 has level 2 in both rows and 3 + 3 = 6
        // units, enemy 4 has one.
        float expected = levels[7].GetPower(2, isSpecial: false, TypeLevelMap.Normal, Data) * 6
            + levels[9].GetPower(3, isSpecial: true, TypeLevelMap.Normal, Data)
            + levels[4].GetPower(0, isSpecial: false, TypeLevelMap.Normal, Data);
        Assert.Equal(expected, stage.power, 1f);
    }

    [Fact]
    public void Match_draws_enemies_from_the_stage_plan()
    {
        var stage = new MapLevel();
        stage.LoadDataSpawnPoint(Table(Plan), objectDataManager: null);
        var table = new StateDataInMap();
        table.SetSpawnPointEnemy(stage.ListDataSpawnEnemy);
        var text = new StateDataInMap();
        text.AddData(Plan);
        foreach (var plan in new[] { table, text })
        {
            Assert.Equal([5, 1, 0], plan.spawnPoinEnemy.Select(section => section.CountEnemy()));
            Assert.True(plan.spawnPoinEnemy[1].turnEnemy[0].dataEnemy[0] is { id: 9, level: 3, isSpec: true });
            Assert.Equal(1, plan.spawnPoinEnemy[0].turnEnemy[1].numEnemyToNext);
        }
        // The parsed plan also lists enemy 4, whose amount is 0; reading the text leaves it out.
        Assert.Equal([7, 9, 4], table.listIdEnemy);
        Assert.Equal([7, 9], text.listIdEnemy);
        Assert.Throws<FormatException>(() => new StateDataInMap().AddData("1,1,7,perhaps,1,1,0"));
    }

    [Fact]
    public void Drops_have_the_given_probabilities()
    {
        // Thresholds are cumulative and out of 100: the first card has 10 %, the second 40 - 10 =
        // 30 %, and the remaining 60 % give null, counted here as -1.
        var group = new MapItemDropGroupData { totalRate = 40, reward = [new(new("Cards:0:1"), 10), new(new("Cards:1:1"), 40)] };
        var drawn = Enumerable.Range(0, 10000).Select(_ => group.GetItemRandom()?.id ?? -1).CountBy(id => id).ToDictionary();
        Assert.InRange(drawn[-1], 5800, 6200);
        Assert.InRange(drawn[0], 850, 1150);
        Assert.InRange(drawn[1], 2800, 3200);
    }

    [Fact]
    public void Missing_level_has_no_power()
    {
        using var log = new LogLines();
        Assert.Equal(0, Data.dataLevelConfigPVE[0].GetPower(101, isSpecial: false, TypeLevelMap.Normal, Data));
        Assert.Equal("Error : Half Farmer has no level 101", Assert.Single(log));
    }
}
