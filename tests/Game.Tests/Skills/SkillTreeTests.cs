using Krelo.Core;
using Krelo.Skills;

namespace Krelo.Tests.Skills;

public class SkillTreeTests : ProfileTest
{
    static SkillPlayer Node(int index) => SkillTree.Instance.ListSkillPlayer[index];

    void Open(int heroLevel = 99)
    {
        Play();
        Hub.HeroLv.SetLevel(heroLevel);
        SkillTree.Instance.Build();
    }

    static void Pay(TypeResourcesValue what, int amount) => Wallet.AddResource(TypeResources.Resources, (int)what, amount, false, int.MaxValue);

    [Fact]
    public void Learned_skills_are_saved_with_their_path()
    {
        Open();
        var told = new List<(int, int)>();
        Node(1).updateUI = (index, level) => told.Add((index, level));
        Node(1).Level.IncreaseCurrentLevel();
        Node(3).Level.IncreaseCurrentLevel();
        Node(3).Level.IncreaseCurrentLevel();
        Assert.Equal([(1, 1)], told);
        Assert.Equal((Node(3).GoldUpgrade, Node(3).SoulUpgrade), (Node(3).Resources.GetResource(0, 0), Node(3).Resources.GetResource(0, 1)));
        Assert.Equal([(0, 1, true), (1, 3, true), (3, 0, true)], Hero.skillData.Select(s => (s.indexSkill, s.indexSelectLineSkill, s.isEquip)));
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
        for (int i = 0; i < 4 && SkillTree.Instance.NextToLearn(_ => true) is { } next; i++)
        {
            order.Add(next.SkillIndex);
            next.Level.IncreaseCurrentLevel();
        }
        Assert.Equal([1, 2, 4, 7], order);
    }

    [Fact]
    public void Upgrade_needs_the_hero_level_a_price_and_the_money()
    {
        Open(heroLevel: 0);
        Pay(TypeResourcesValue.Gold, 100_000_000);
        Assert.False(Node(1).CanUpdate());
        Hub.HeroLv.SetLevel(400);
        Assert.True(Node(1).CanUpdate());
        Node(1).Level.SetLevel(UtilityGame.MAX_SKILL_LEVEL);
        Assert.False(Node(1).CanUpdate());

        Data.skillPrice.listSkillTiers = [0];              // a table without rows
        Assert.Equal((0, 0, 0), Data.skillPrice.GetTier(2, 1) is var none ? (none.goldUpgrade, none.soulUpgrade, none.resetPrice) : default);
        Assert.False(Node(2).CanUpdate());
        Assert.Equal(9999, Node(1).GetPriceUpgrade(TypeResources.Resources, 2));
        Assert.Same(Node(1).GetDataSkillLevel(10), Node(1).GetDataSkillLevel(15));
    }
}
