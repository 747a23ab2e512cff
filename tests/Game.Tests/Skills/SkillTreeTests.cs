/*
 * Checks how skills are learned, offered, described and paid for. Open() starts a game, sets the
 * hero level and builds the tree; the tests then raise levels through Node(i).Level and read the
 * effect on neighbouring nodes, on the saved skillData or on the texts. Build() can be called
 * again to rebuild the tree from what was saved. The description test and the price test overwrite
 * table rows in memory to get values they can recognise.
 */
using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Data;
using Krelo.HeroRooms;
using Krelo.Skills;

namespace Krelo.Tests.Skills;

public class SkillTreeTests : ProfileTest
{
    /// <summary>
    /// Looks the node up on each call, so after another Build() it returns the rebuilt one.
    /// </summary>
    static SkillPlayer Node(int index) => SkillTree.Instance.ListSkillPlayer[index];

    void Open(int heroLevel = 99)
    {
        Play();
        Hub.HeroLv.SetLevel(heroLevel);
        SkillTree.Instance.Build();
    }

    static void Pay(TypeResourcesValue what, int amount) => Wallet.AddResource(TypeResources.Resources, (int)what, amount, save: false, int.MaxValue);

    [Fact]
    public void Learned_skills_are_saved_with_their_path()
    {
        Open();
        var told = new List<(int, int)>();
        Node(1).updateUI = (index, level) => told.Add((index, level));
        Node(1).Level.IncreaseCurrentLevel();
        Node(3).Level.IncreaseCurrentLevel();
        Node(3).Level.IncreaseCurrentLevel();
        // The callback belongs to node 1, so the two levels of node 3 must not reach it.
        Assert.Equal([(1, 1)], told);
        Assert.Equal((Node(3).GoldUpgrade, Node(3).SoulUpgrade), (Node(3).Resources.GetResource(0, 0), Node(3).Resources.GetResource(0, 1)));
        // Learning node 3 is also noted at its parent: the entry of skill 1 gets 3 as its selected
        // line, while the entry of skill 3 has no successor yet and keeps 0.
        Assert.Equal([(0, 1, true), (1, 3, true), (3, 0, true)], Hero.skillData.Select(s => (s.indexSkill, s.indexSelectLineSkill, s.isEquip)));
        // The list ends in pairs of skill index times 100 and level: node 1 at level 1 gives 100,
        // 1 and node 3 at level 2 gives 300, 2.
        Assert.Equal([100, 1, 300, 2], Hub.GetDataPlayerInGamePlay().sl[^4..]);

        SkillTree.Instance.Build();
        Assert.True(Node(3) is { IsEquip: true, Lv: 2 });
        Assert.True(Node(1) is { IsSelectIndex: true, IndexSelectLineSkill: 3 });
        Assert.Equal(0, Node(1).GetIndexSelectLineSkill());
    }

    [Fact]
    public void Choosing_a_branch_closes_the_others()
    {
        Open();
        Assert.True(Node(1).CheckIsActive());
        Assert.False(Node(2).CheckIsActive() || Node(3).CheckIsActive());
        Node(1).Level.IncreaseCurrentLevel();
        // Nodes 2 and 3 are rival branches after node 1. Both are open until one is learned, which
        // closes the other and opens what follows it, here node 5.
        Assert.True(Node(2).CheckIsActive() && Node(3).CheckIsActive());
        Node(3).Level.IncreaseCurrentLevel();
        Assert.False(Node(2).CheckIsActive());
        Assert.True(Node(5).CheckIsActive());
        Node(5).IsLock = true;
        Assert.False(Node(5).CheckIsActive());
    }

    /// <summary>The fourth choice is between more gold and more experience.</summary>
    [Fact]
    public void Suggested_skills_are_active_ones_first_and_more_gold_last()
    {
        Open();
        var order = new List<int>();
        // Each suggestion is learned before the next is asked for, because that changes which
        // nodes are open.
        for (int i = 0; i < 4 && SkillTree.Instance.NextToLearn(_ => true) is { } next; i++)
        {
            order.Add(next.SkillIndex);
            next.Level.IncreaseCurrentLevel();
        }
        Assert.Equal([1, 2, 4, 7], order);
    }

    /// <summary>Each column gets a different number: a description must have those that the table of its skill uses. The companion, at the end, has its own
    /// table.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Description_of_a_skill_has_all_numbers_of_its_row(int hero)
    {
        // Columns named here appear in the text as plain numbers, the others as percentages.
        string[] flat = ["Attack", "Def", "Heath", "enumPassive", "timeCoolDown"];
        Play(hero);
        Localize.CurrentLanguage = LanguageType.English;
        SkillTree.Instance.Build();
        var missing = new List<string>();
        foreach (var node in SkillTree.Instance.ListSkillPlayer.SkipLast(1))
        {
            node.Level.SetLevel(UtilityGame.MAX_SKILL_LEVEL);
            var row = node.GetDataSkillCurrentLevel()!;
            var numbers = new Dictionary<float, float>();  // equal values stay equal
            var columns = new Dictionary<string, string>();
            foreach (var field in row.GetType().GetFields().Where(field => field.FieldType == typeof(float) && field.Name != nameof(row.ratioDivisionDamage)))
            {
                float value = (float)field.GetValue(row)!;
                if (value == 0 || field.Name == nameof(row.rateChange) && value == 1) continue;       // a certain effect has no chance to mention
                // Gives 0.11, 0.13, 0.15 and so on, which read as 11, 13, 15 in percent. A value
                // met before keeps its replacement, as a text may mention a shared number just
                // once.
                numbers.TryAdd(value, 0.11f + 0.02f * numbers.Count);
                field.SetValue(row, numbers[value]);
                // For CriticalRate even the flat columns are shown as percentages.
                bool isShare = !flat.Contains(field.Name) || node.SkillBase.TypeName == SkillTypeName.CriticalRate;
                columns[field.Name] = isShare ? $"{100 * numbers[value]:0}" : $"{numbers[value]:0.00}";
            }
            var text = node.GetDescription();
            if (node.SkillBase.TypeName == SkillTypeName.UltraTechnology) text = text.Replace("11", " 11");        // "111%" of a shot are 11% more
            // The number has to stand alone: 13 isn't found in 213 or 13.5, but it is in "13." at
            // the end of a sentence.
            missing.AddRange(columns.Where(column => !Regex.IsMatch(text, $@"(?<![\d.]){column.Value}(?![\d.]\d)"))
                .Select(column => $"{node.SkillBase.TypeName}: {column.Key} {column.Value} isn't in \"{text}\""));
        }
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [Fact]
    public void Upgrade_needs_the_hero_level_a_price_and_the_money()
    {
        Open(heroLevel: 0);
        Pay(TypeResourcesValue.Gold, 100_000_000);
        // There is plenty of gold, so the hero level is what forbids the upgrade here.
        Assert.False(Node(1).CanUpdate());
        Hub.HeroLv.SetLevel(400);
        Assert.True(Node(1).CanUpdate());
        Node(1).Level.SetLevel(UtilityGame.MAX_SKILL_LEVEL);
        Assert.False(Node(1).CanUpdate());

        Data.skillPrice.listSkillTiers = [0];              // a table without rows
        // `is var none` matches any result and merely names it, so the three prices can be
        // compared at once.
        Assert.Equal((0, 0, 0), Data.skillPrice.GetTier(2, level: 1) is var none ? (none.goldUpgrade, none.soulUpgrade, none.resetPrice) : default);
        Assert.False(Node(2).CanUpdate());
        // Without a price row the upgrade costs 9999 rather than nothing, so missing data can't
        // make it free.
        Assert.Equal(9999, Node(1).GetPriceUpgrade(TypeResources.Resources, 2));
        Assert.Same(Node(1).GetDataSkillLevel(10), Node(1).GetDataSkillLevel(15));
    }
}
