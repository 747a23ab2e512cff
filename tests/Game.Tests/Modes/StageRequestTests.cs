/*
 * Runs the main menu scene and follows a stage from the map window through the request window to
 * the start of a match. The constructor loads the menu and keeps its PanelController, from which
 * Window fetches the typed panels. Progress is set up by recording wins directly through Win and
 * WinLand, so no match has to be fought. The tests then open the windows as a player would, or
 * call ShowStage to reach the request window directly, and check the unlocked difficulties, the
 * listed drops and the stamina paid.
 */
using Krelo.Core;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Modes;

/// <summary>Choosing a stage on the campaign map, and starting it.</summary>
public class StageRequestTests : MatchTestBase
{
    readonly PanelController menu;

    public StageRequestTests()
    {
        // The load is not finished when this call returns, so the controller must be awaited
        // before it is stored in the field.
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        Until(() => PanelController.Instance != null, 10);
        Wait(0.1f);
        menu = PanelController.Instance!;
    }

    static MapLevelManager Maps => MapLevelManager.Instance;

    T Window<T>(TypeWindowInMainMenu type) where T : MainMenuBasePanel => menu.GetPanelControl<T>(type)!;

    static void Win(int map, int stageId, TypeLevelMap level = TypeLevelMap.Normal, int stars = 3) =>
        Maps.WinStage(map, stageId, stars, level);

    static void WinLand(int map)
    {
        for (int i = 0; i < UtilityGame.MAX_STAGE_IN_MAP; i++) Win(map, i);
    }

    [Fact]
    public void Map_window_opens_at_the_current_map_and_limits_browsing_ahead()
    {
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
        var map = Window<ControlMapLevel>(TypeWindowInMainMenu.MapSelect);
        Assert.Equal(0, map.indexMap);
        Assert.Equal([0], map.itemLevel.Where(item => item.isUnlock).Select(item => item.stageId));
        // Nine steps are more than the map allows: with nothing won, browsing stops three maps
        // ahead of map 0.
        for (int i = 0; i < 9; i++) map.NextMap();
        Assert.Equal(3, map.indexMap);
        menu.CloseToNonePopup();

        // Winning lands 0 to 2 moves the current map to 3, from where the last map comes within
        // reach.
        for (int land = 0; land < 3; land++) WinLand(land);
        // Stage 5 already has three stars on Normal from WinLand. The two on Hard must replace
        // them on the button, which the last assertion checks.
        Win(0, 5, TypeLevelMap.Hard, 2);
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
        Assert.Equal(3, map.indexMap);
        for (int i = 0; i < 9; i++) map.NextMap();
        Assert.Equal(Maps.NumberMap - 1, map.indexMap);
        map.LoadMap(0);
        Wait(2);                                           // the path is animated over newly won stages
        Assert.Equal((TypeLevelMap.Hard, 2), (map.itemLevel[5].typeMap, map.itemLevel[5].numberStar));
    }

    /// <summary>
    /// The columns are the stars won on Normal, Hard and Extreme, then the expected number of
    /// playable difficulties. In the row 3, 2, 0 the three stars on Normal open Hard, but two on
    /// Hard don't open Extreme, so the count is 2.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 1)]                               // only the first difficulty is open
    [InlineData(3, 0, 0, 2)]
    [InlineData(2, 0, 0, 1)]
    [InlineData(3, 2, 0, 2)]
    [InlineData(3, 3, 0, 3)]
    [InlineData(1, 1, 1, 3)]                               // a difficulty that was won stays open
    public void Next_difficulty_opens_with_three_stars(int normal, int hard, int extreme, int open)
    {
        // Zero stands for a difficulty that was not won, so no win may be recorded for it, not
        // even one without stars.
        if (normal > 0) Win(0, 0, TypeLevelMap.Normal, normal);
        if (hard > 0) Win(0, 0, TypeLevelMap.Hard, hard);
        if (extreme > 0) Win(0, 0, TypeLevelMap.Extreme, extreme);
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
        Window<ControlMapLevel>(TypeWindowInMainMenu.MapSelect).itemLevel[0].ClickStart();
        var request = Window<ControlRequestMap>(TypeWindowInMainMenu.MapRequest);
        Assert.True(request.IsOpened);
        Assert.Equal(open, UtilityGame.listTypeMap.Count(request.IsPlayable));
    }

    /// <summary>Enemies drop recipes, never finished accessories.</summary>
    [Fact]
    public void Listed_drops_are_recipes_instead_of_accessories()
    {
        Win(0, 0);
        Win(0, 1);
        Window<ControlMapLevel>(TypeWindowInMainMenu.MapSelect).ShowStage(TypeLevelMap.Normal, 0, 2);
        var promised = stage.Find<StageRequestView>()!.Drops.Cells.Where(cell => cell.Object.IsShown
            && cell.Reward != null).Select(cell => cell.Reward!).ToArray();
        // At least one recipe must be listed; otherwise the check below would also pass on an
        // empty list.
        Assert.Contains(promised, reward => reward.Source.Kind == TypeResources.Recipes);
        // A reward counts as finished if its kind is Accessory, or if it has stars but no overlay.
        bool IsFinishedCharm(Reward reward) => reward.Source.Kind == TypeResources.Accessory || reward.HasStars && reward.Overlay == null;
        Assert.DoesNotContain(promised, IsFinishedCharm);
    }

    /// <summary>After a win the menu asks for the highest unlocked difficulty. If the one before it lacks stars, the window selects the highest playable
    /// one.</summary>
    [Theory]
    [InlineData(2, TypeLevelMap.Normal), InlineData(3, TypeLevelMap.Hard)]
    public void Stage_window_selects_only_playable_difficulties(int stars, TypeLevelMap asked)
    {
        Win(0, 0);
        Win(0, 1, stars: stars);
        // The difficulty passed in may still be closed. With two stars on Normal the window must
        // fall back to Normal, with three it may keep Hard.
        Window<ControlMapLevel>(TypeWindowInMainMenu.MapSelect).ShowStage(Maps.GetLevelMapMaxUnlock(0, 1), 0, 1);
        Assert.Equal(asked, Window<ControlRequestMap>(TypeWindowInMainMenu.MapRequest).typeMap);
    }

    [Fact]
    public void Stamina_is_paid_once_and_only_if_the_match_starts()
    {
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
        Window<ControlMapLevel>(TypeWindowInMainMenu.MapSelect).itemLevel[0].ClickStart();
        var request = Window<ControlRequestMap>(TypeWindowInMainMenu.MapRequest);
        var wallet = ResourcesUtil.Instance;
        int cost = Maps.GetDataStageRaw(0, 0).stamina, had = (int)wallet.GetResourceStamina();

        // Taking away all stamina makes the first attempt fail: the purchase window opens and the
        // menu scene stays.
        GameManager.Instance.SubStatmina(had);
        request.PlayGame();
        Wait(0.5f);
        Assert.True(PopupManager.Instance.controlBuyItems.IsOpen);
        Assert.Equal(nameof(NameScene.mainMenu), stage.Scenes.Current);

        PopupManager.Instance.CloseBuyItems();
        wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Stamina, 50, save: true);
        // The second call comes before the match has loaded and must not be charged. From 50
        // stamina, exactly one cost may be missing afterwards, which also shows that the refused
        // attempt left no debt.
        request.PlayGame();
        request.PlayGame();
        Until(() => ManagerModeBase.Instance != null, 60);
        Assert.Equal(50 - cost, wallet.GetResourceStamina());
        Assert.Equal((TypeLevelMap.Normal, 0, 0), (DataSceneManager.Instance.typeLevelMap, DataSceneManager.Instance.mapId, DataSceneManager.Instance.stageId));
    }
}
