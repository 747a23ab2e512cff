/*
 * Calls the save methods of DataSceneManager directly and reads back what a match would find
 * there. The settings are one shared object, so several tests save twice in a row to show that the
 * second call replaces what the first one left. Listener stands in for the statistics service and
 * keeps reported events as text.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>What the menus hand over to the next match.</summary>
public sealed class HandOverTests : MatchRoom
{
    sealed class Listener : Statistics
    {
        public List<string> Heard { get; } = [];
        public override void LogEventUserBehaviour(string eventName, params object[] args) => Heard.Add(string.Join(' ', [eventName, .. args]));
    }

    static DataSceneManager Set => DataSceneManager.Instance;

    [Fact]
    public void Power_ups_come_from_an_ad_or_the_selection_and_never_in_raids()
    {
        Set.SaveDataPVE(TypeLevelMap.Hard, 2, 7, 1, 2, 3, 0.1f);
        // The fourth argument decides here: 1 gives all four power-ups, and 2 gives none at the
        // end of the test.
        Assert.Equal([0, 1, 2, 3], Set.dataPowerUp);
        Assert.Equal((TypeLevelMap.Hard, 2, 7, "Map/PVE/Map2", 2, 3), (Set.typeLevelMap, Set.mapId, Set.stageId, Set.map, Set.ratioGold, Set.ratioExp));
        // The raid is saved right after a stage with power-ups, so an empty list shows that they
        // were cleared.
        Set.SaveDataRaid(TypeLevelMap.Normal, 1, 3, 1, 1, 0);
        Assert.Empty(Set.dataPowerUp);
        GameManager.Instance.currentDataPlayer!.timeBestSurvival = new(2, 5.9f);
        Set.SaveDataSurvival([false, true, false, true], 1, 1, 0);
        // The list holds the positions of the flags that are true.
        Assert.Equal([1, 3], Set.dataPowerUp);
        // 2 minutes and 5.9 seconds become 2 * 60 + 5 = 125, as the fraction is dropped.
        Assert.Equal(125, Set.bestTimeSurvival);
        Set.SaveDataPVE(TypeLevelMap.Normal, 0, 0, 2, 1, 1, 0);
        Assert.Empty(Set.dataPowerUp);
    }

    [Fact]
    public void Only_trials_use_a_preset_hero()
    {
        Set.SaveDataSurvival([], 1, 1, 0);
        var own = Set.dataPlayer;
        Set.SetDataPlayer(false);
        Assert.Same(own, Set.dataPlayer);
        Set.SaveDataHeroTrying(2);
        Assert.Equal((2, Set.listDataTryingHero[0].heroLevel, 0, 8, TypeLevelMap.Normal),
            (Set.dataPlayer!.h, Set.dataPlayer.l, Set.mapId, Set.stageId, Set.typeLevelMap));
        // An invalid id shows that the preset is used here and not the hero id.
        Set.heroId = -1;
        Set.SetDataPlayer(true);
        Assert.Equal(2, Set.dataPlayer.h);
        Set.SaveDataHeroTrying(1);                         // without a preset of his own, he must not get the last one
        Assert.Equal((1, 4), (Set.dataPlayer.h, Set.dataPlayer.l));
    }

    [Fact]
    public void Each_equipped_accessory_is_reported_to_the_analytics()
    {
        var heard = new Listener();
        stage.Provide<Statistics>(heard);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVPMode;
        GameManager.Instance.currentDataPlayer!.namePVP = "Anna";
        Set.SaveDataPVP(3, new() { h = 4 });
        Assert.Equal((3, "Anna", 4), (Set.typeMap, Set.namePlayer, Set.dataEnemy!.h));
        Assert.Empty(heard.Heard);
        // The numbers are read in pairs: 5 2 and 9 1 are reported, the pair that starts with -1 is
        // skipped, and the single 7 at the end is ignored.
        Set.dataPlayer!.al = [5, 2, -1, 0, 9, 1, 7];
        Set.TrackingAccessories();
        Assert.Equal(["UseAccessoriesByMode PVPMode 5 2", "UseAccessoriesByMode PVPMode 9 1"], heard.Heard);
    }

    /// <summary>
    /// Levels are kept within 0 and 149, and a piece that the enum doesn't know reads as 0 instead
    /// of throwing.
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
