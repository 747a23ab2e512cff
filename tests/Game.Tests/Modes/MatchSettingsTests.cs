/*
 * Checks what DataSceneManager holds after each kind of match has been prepared: power-ups, map
 * and stage, reward ratios, the hero and the opponent. The tests call its SaveData methods
 * directly and read the fields back, without loading a scene. The manager is shared, so within a
 * test each call also shows whether values of the previous one linger. Listener records analytics
 * events as text, and the last test covers the limits of equipment levels.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>What the menus hand over to the next match.</summary>
public sealed class MatchSettingsTests : MatchTestBase
{
    sealed class Listener : Statistics
    {
        public List<string> Heard { get; } = [];
        /// <summary>
        /// Name and arguments are joined with spaces, so a test can compare a whole event with one
        /// string.
        /// </summary>
        public override void LogEventUserBehaviour(string eventName, params object[] args) => Heard.Add(string.Join(' ', [eventName, .. args]));
    }

    static DataSceneManager MatchSettings => DataSceneManager.Instance;

    [Fact]
    public void Power_ups_come_from_an_ad_or_the_selection_and_never_in_raids()
    {
        MatchSettings.SaveDataPVE(TypeLevelMap.Hard, mapId: 2, stageId: 7, watchedVideo: 1, ratioGold: 2, ratioExp: 3, rateDropEventCoin: 0.1f);
        // One watched video grants all four power-ups, although the selection was never asked.
        Assert.Equal([0, 1, 2, 3], MatchSettings.dataPowerUp);
        Assert.Equal((TypeLevelMap.Hard, 2, 7, "Map/PVE/Map2", 2, 3), (MatchSettings.typeLevelMap, MatchSettings.mapId, MatchSettings.stageId, MatchSettings.map, MatchSettings.ratioGold, MatchSettings.ratioExp));
        MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 1, stageId: 3, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        // The four from the call before must be gone, not merely left unused.
        Assert.Empty(MatchSettings.dataPowerUp);
        // 2 minutes and 5.9 seconds become 2 * 60 + 5 = 125 below; the fraction is dropped.
        GameManager.Instance.currentDataPlayer!.timeBestSurvival = new(2, 5.9f);
        MatchSettings.SaveDataSurvival([false, true, false, true], 1, 1, 0);
        // The flags become the indexes of the true entries, here 1 and 3.
        Assert.Equal([1, 3], MatchSettings.dataPowerUp);
        Assert.Equal(125, MatchSettings.bestTimeSurvival);
        MatchSettings.SaveDataPVE(TypeLevelMap.Normal, mapId: 0, stageId: 0, watchedVideo: 2, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        Assert.Empty(MatchSettings.dataPowerUp);
    }

    [Fact]
    public void Only_trials_use_a_preset_hero()
    {
        MatchSettings.SaveDataSurvival([], 1, 1, 0);
        var own = MatchSettings.dataPlayer;
        MatchSettings.SetDataPlayer(false);
        // Outside a trial the same object must remain, not an equal copy.
        Assert.Same(own, MatchSettings.dataPlayer);
        MatchSettings.SaveDataHeroTrying(2);
        Assert.Equal((2, MatchSettings.listDataTryingHero[0].heroLevel, 0, 8, TypeLevelMap.Normal),
            (MatchSettings.dataPlayer!.h, MatchSettings.dataPlayer.l, MatchSettings.mapId, MatchSettings.stageId, MatchSettings.typeLevelMap));
        MatchSettings.heroId = -1;
        MatchSettings.SetDataPlayer(true);
        // The preset survives a heroId of -1, so the trial hero does not depend on that field
        // here.
        Assert.Equal(2, MatchSettings.dataPlayer.h);
        MatchSettings.SaveDataHeroTrying(1);                         // without a preset of his own, he must not get the last one
        Assert.Equal((1, 4), (MatchSettings.dataPlayer.h, MatchSettings.dataPlayer.l));
    }

    [Fact]
    public void Each_equipped_accessory_is_reported_to_the_analytics()
    {
        var heard = new Listener();
        // Has to be in place before the calls below, or their events would not reach the list.
        stage.Provide<Statistics>(heard);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVPMode;
        GameManager.Instance.currentDataPlayer!.namePVP = "Anna";
        MatchSettings.SaveDataPVP(3, new() { h = 4 });
        Assert.Equal((3, "Anna", 4), (MatchSettings.typeMap, MatchSettings.namePlayer, MatchSettings.dataEnemy!.h));
        Assert.Empty(heard.Heard);
        // Pairs of accessory and level: 5 at 2 and 9 at 1 are reported, the pair starting with -1
        // is skipped, and the final 7 has no level and is ignored.
        MatchSettings.dataPlayer!.al = [5, 2, -1, 0, 9, 1, 7];
        MatchSettings.TrackingAccessories();
        Assert.Equal(["UseAccessoriesByMode PVPMode 5 2", "UseAccessoriesByMode PVPMode 9 1"], heard.Heard);
    }

    /// <summary>
    /// Levels are kept within 0 to 149, so 200 gives 149 and -3 gives 0. A piece outside the enum
    /// must not throw and reads as 0.
    /// </summary>
    [Theory]
    [InlineData(EquipmentType.Weapon, 200, 149), InlineData(EquipmentType.Armor, -3, 0), InlineData(EquipmentType.Ring, 30, 30),
        InlineData((EquipmentType)9, 30, 0)]
    public void Equipment_levels_of_preset_heroes_are_limited(EquipmentType piece, int level, int kept)
    {
        var hero = new DataPlayerObj();
        hero.SetEquipmentLevel(piece, level);
        Assert.Equal(kept, hero.GetEquipmentLevel(piece));
    }
}
