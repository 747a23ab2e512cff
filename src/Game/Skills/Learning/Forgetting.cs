using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Skills;

/// <summary>What it takes to forget a skill, and what comes back.</summary>
public static class Forgetting
{
    /// <summary>Of the gold that was paid for it.</summary>
    const float RefundShare = 0.8f;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Only the last one that was learned, and only if it has a level.</summary>
    public static bool IsPossible(int skill) =>
        Hub.currentDataPlayer?.skillData.Where(known => known.isEquip).MaxBy(known => known.indexSkill) is { level: > 0 } last && last.indexSkill == skill;

    /// <summary>In cinnabar: 2, and 3 more for each level of the skill (src/Balance/SkillPlan.cs).</summary>
    public static int PriceOf(SkillPlayer node) => ObjectDataManager.Instance.GetTier(node.SkillIndex, node.Lv).resetPrice;

    public static int RefundOf(int skill) => (int)(Hub.GetGoldRefundForSkill(skill) * RefundShare);

    public static bool CanPay(SkillPlayer node) => Wallet.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, PriceOf(node));

    /// <summary>The way is open again. All of it in one step; the answer is the gold that came back, or null if nothing happened.</summary>
    public static int? Forget(SkillPlayer node)
    {
        int skill = node.SkillIndex;
        if (!IsPossible(skill) || !CanPay(node)) return null;
        var record = Hub.currentDataPlayer!;
        int refund = RefundOf(skill), price = PriceOf(node);
        record.skillData.RemoveAll(known => known.indexSkill == skill);
        foreach (int before in node.Data.preConnectSkillIndex)
        {
            if (record.skillData.Find(known => known.indexSkill == before) is not { } parent) continue;
            (parent.isSelectIndex, parent.indexSelectLineSkill) = (false, 0);
            if (!parent.isEquip) record.skillData.Remove(parent);
        }
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, refund, false);
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, price, false);
        Hub.SaveDataToLocal();
        return refund;
    }
}
