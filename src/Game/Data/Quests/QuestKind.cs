using Krelo.Engine;

namespace Krelo.Data;

/// <summary>How a kind of quest is shown, on the daily list and elsewhere.</summary>
/// <param name="Text">The key of what it asks for. {0} is how much, or whom and how much.</param>
/// <param name="Icon">A white icon on its colour. Who is to be finished shows his own face instead.</param>
public sealed record QuestKind(string Text, string Icon, Colour Colour)
{
#pragma warning disable CS8524                             // numbers without a name are no quests; a name without a row is an error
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
