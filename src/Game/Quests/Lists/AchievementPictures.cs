using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>Pictures of the achievements.</summary>
public static class AchievementPictures
{
    /// <summary>Art name of an achievement's picture and the colour of its wax seal.</summary>
    public static (string Picture, Colour Wax) Of(AchievementType kind) => kind switch
    {
        AchievementType.Level => ("items/shop/growth_0", Pigment.Malachite),
        AchievementType.Perfectionism => ("ui/star", Pigment.Indigo),
        AchievementType.MonsterHunter => ("items/charms/painters-glasses", Pigment.Plum),
        AchievementType.Combative => ("items/charms/left-hook", Pigment.Vermilion),
        AchievementType.GenerousMan => ("items/charms/loose-pocket", Pigment.Ochre),
        AchievementType.Bloodthirsty => ("equipment/hero0_weapon_2", Pigment.Madder),
        AchievementType.FearOfDeath => ("equipment/hero0_armour_2", Pigment.Slate),
        AchievementType.Immortal => ("equipment/all_ring_2", Pigment.Sky),
        AchievementType.Artificer => ("equipment/all_amulet_3", Pigment.Murex),
        AchievementType.PerfectArmed => ("items/charms/latch-cord", Pigment.Copper),
        AchievementType.CombatExpert => ("items/charms/left-sandal", Pigment.Patina),
        AchievementType.CavalrymanIsNothing => ("props/half-well", Pigment.Malachite),
        AchievementType.ObnoxiousInsect => ("items/charms/pressed-daisy", Pigment.Moss),
        AchievementType.StopFallOnIce => ("items/charms/skate-strap", Pigment.Sky),
        AchievementType.CantBeBlowedByWind => ("items/charms/scarecrow-hat", Pigment.Woad),
        AchievementType.DragonSlayer => ("items/materials/approved-stamp", Pigment.Vermilion),
        AchievementType.InsectAgain => ("items/materials/last-excuse", Pigment.Night),
        AchievementType.BecomeAGod => ("items/charms/still-warm-tea", Pigment.Gold),
        AchievementType.BattleTime => ("items/charms/stolen-doorbell", Pigment.Indigo),
        AchievementType.GoodGambler => ("items/charms/lucky-tea-leaf", Pigment.Malachite),
        AchievementType.UnluckyMan => ("items/charms/stale-rice-cake", Pigment.Umber),
        AchievementType.RoadToGlory => ("items/charms/paper-crown", Pigment.Plum),
        _ => ("items/charms/blank-notebook", Pigment.Slate),
    };
}
