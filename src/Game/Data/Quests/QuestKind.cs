using Krelo.Engine;

namespace Krelo.Data;

/// <summary>How a kind of quest is displayed.</summary>
/// <param name="Text">Localization key of the task. The placeholders are the required number, or the enemy and the number.</param>
/// <param name="Icon">A white icon on the given colour. A quest to defeat enemies shows the enemy's portrait instead.</param>
public sealed record QuestKind(string Text, string Icon, Colour Colour)
{
#pragma warning disable CS8524                             // unnamed values need no row; a named value without one stays an error
    public static QuestKind Of(QuestType type) => type switch
    {
        QuestType.None => new("", "scroll-unfurled", Pigment.Plum),
        QuestType.KillMonster => new("quest_kill_monster_description", "scroll-unfurled", Pigment.Plum),
        QuestType.UpgardeItem => new("quest_upgarde_item_description", "anvil", Pigment.Indigo),
        QuestType.Craft => new("quest_craft", "backpack", Pigment.Ochre),
        QuestType.WatchAds => new("quest_watch_ads_description", "film", Pigment.Slate),
        QuestType.WinPVP => new("quest_win_pvp_description", "crossed-sabres", Pigment.Madder),
        QuestType.CompleteAll => new("clear_all_quest", "scroll-unfurled", Pigment.Plum),
        QuestType.PlayRaid => new("quest_play_raid", "burning-meteor", Pigment.Vermilion),
        QuestType.UseSkip => new("quest_use_skips", "running-ninja", Pigment.Malachite),
    };
#pragma warning restore CS8524
}
