using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The window of the campaign: the stages of a map, and an overview of all maps. Stages that were won since the last look are animated.</summary>
public sealed class ControlMapLevel : AnimatorPanel, ILocalized, IStageMapWindow
{
    /// <summary>Until the first stage of this map is unlocked, players can't browse beyond it.</summary>
    const int FirstHiddenMap = 3;
    const float PaintDelay = 0.35f;

    /// <summary>What was won and locked when each map was shown last.</summary>
    sealed class ShownState
    {
        public readonly Dictionary<(int Slot, int Map), int> Won = [];
        public readonly HashSet<(int Slot, int Map)> Closed = [];
    }

    StageMapView view = null!;
    WorldMapView? world;

    public int indexMap { get; private set; }
    /// <summary>The highest difficulty on which the last stage of the shown map was won.</summary>
    public TypeLevelMap typeMap { get; private set; } = TypeLevelMap.Normal;

    static MapLevelManager Maps => MapLevelManager.Instance;
    static GameManager Hub => GameManager.Instance;

    public IReadOnlyList<LevelMapSelect> itemLevel => view.Map.Stages;

    protected override void OnCreate()
    {
        view = Object.Add<StageMapView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.PreviousMap.Clicked += BackMap;
        view.NextMap.Clicked += NextMap;
        view.World.Clicked += OpenWorld;
        foreach (var stage in itemLevel) stage.Requested += OpenRequest;
    }

    // ---- opening

    public override void Open()
    {
        if (IsOpened) return;
        LoadUIMap();
        AnalyticManager.Instance.LogScenceTitle("Choose State Game");
        base.Open();
    }

    public override void OpenPanelOnly()
    {
        if (!IsOpened && indexMap < Maps.NumberMap) LoadMapSelect(indexMap);          // a shortcut may have changed it
        base.OpenPanelOnly();
    }

    public override void CloseNotPlayAnimation()
    {
        CloseWorld();
        base.CloseNotPlayAnimation();
    }

    public override void ClosePanelOnly()
    {
        CloseWorld();
        base.ClosePanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) LoadMapSelect(indexMap);
    }

    /// <summary>Finds the stage that the player has reached.</summary>
    public void SetMapProcess() => Maps.SetMapProcess();

    /// <summary>Shows the map that the player has reached.</summary>
    public void LoadUIMap()
    {
        SetMapProcess();
        LoadMapSelect(Maps.mapProcessing);
    }

    /// <summary>Shows a map in the open window, without changing the difficulty.</summary>
    public void LoadMap(int mapId)
    {
        var before = typeMap;
        LoadMapSelect(mapId);
        Stage.Service<WidgetInput>().Focus.Set(view.Window.FirstFocus);          // it was on a stage of the map that the window opened with
        typeMap = before;
        AnalyticManager.Instance.SetMapLevelUserProperty(typeMap);
    }

    public void NextMap()
    {
        if (indexMap < LastMap) LoadMapSelect(indexMap + 1);
    }

    public void BackMap()
    {
        if (indexMap > 0) LoadMapSelect(indexMap - 1);
    }

    static int LastMap => IsUnlocked(FirstHiddenMap, 0) ? Maps.NumberMap - 1 : Math.Min(FirstHiddenMap, Maps.NumberMap - 1);

    public static bool IsUnlocked(int mapId, int stageId) => mapId < Maps.NumberMap && Maps.IsUnlocked(TypeLevelMap.Normal, mapId, stageId);

    // ---- stages of a map

    void LoadMapSelect(int map)
    {
        if (map < 0 || map >= Maps.NumberMap) return;
        indexMap = map;
        int won = Won(map);
        var key = (Hub.selectedSlotIndex, map);
        var seen = Stage.Service<ShownState>().Won;
        int before = Math.Min(won, seen.GetValueOrDefault(key, won));
        seen.TryAdd(key, won);
        for (int i = 0; i < itemLevel.Count; i++) Fill(i, before < won && i > before);
        view.ShowLand(map, Stars(map),
            map > 0 ? Text("map_name_" + (map - 1)) : null, map < LastMap ? Text("map_name_" + (map + 1)) : null);
        int standing = StageOfHero(map, won);
        view.Map.Show(map, Maps.listAllMap[map].land, before, Hub.selectedHeroId, standing);
        if (IsCampaignWon) for (int i = 0; i < itemLevel.Count; i++) itemLevel[i].Highlight(i == standing);
        view.Window.FirstFocus = itemLevel[standing >= 0 ? standing : Math.Min(won, UtilityGame.MAX_STAGE_ID)].StageButton;
        CancelTimer(nameof(AnimateProgress));
        if (before < won) After(PaintDelay, AnimateProgress);
    }

    /// <summary>Whether the whole campaign is won.</summary>
    static bool IsCampaignWon => Maps.IsCompletedStage(TypeLevelMap.Normal, Maps.mapProcessing, Maps.stageProcessing);

    /// <summary>Returns the stage at which the hero stands, or -1 if he is on another map. After the whole campaign it is the stage that the main menu
    /// suggests.</summary>
    static int StageOfHero(int map, int won)
    {
        if (!IsCampaignWon) return map == Maps.mapProcessing ? Math.Min(won, UtilityGame.MAX_STAGE_ID) : -1;
        var next = NextFight.For(Hub.GetBattlePoint());
        return next.Map == map ? next.StageId : -1;
    }

    /// <summary>Returns a text with the stars of a map, out of those on all difficulties that were begun there.</summary>
    public static string Stars(int map) =>
        Text("stars_of", Maps.GetMapStar(map),
            3 * UtilityGame.MAX_STAGE_IN_MAP * Math.Max(1, UtilityGame.listTypeMap.Count(level => Maps.GetMapStar(map, level) > 0)));

    /// <summary>Returns the number of stages that are won without a gap.</summary>
    static int Won(int map)
    {
        int won = 0;
        while (won <= UtilityGame.MAX_STAGE_ID && Maps.IsCompletedStage(TypeLevelMap.Normal, map, won))
            won++;
        return won;
    }

    /// <param name="isUnpainted">True while the animation hasn't reached the stage.</param>
    void Fill(int stageId, bool isUnpainted = false)
    {
        var stage = Maps.GetDataStageRaw(indexMap, stageId);
        var hardest = Maps.GetLevelMapMaxPass(indexMap, stageId);
        bool isOpen = !isUnpainted && IsUnlocked(indexMap, stageId);
        if (!isOpen) hardest = TypeLevelMap.Normal;
        itemLevel[stageId].UpdateInfo(hardest, indexMap, stageId, isOpen ? Maps.GetMapStar(indexMap, stageId, hardest) : 0, isOpen, stage.isBoss,
            stage.isSpecial);
        typeMap = hardest;
    }

    /// <summary>Animates the path over newly won stages, then unlocks the next one.</summary>
    void AnimateProgress()
    {
        if (!IsOpened) return;
        int map = indexMap, won = Won(map);
        Stage.Service<ShownState>().Won[(Hub.selectedSlotIndex, map)] = won;
        var voice = Stage.Service<Sound>().Play("paint_loop", loop: true, owner: this);
        view.Map.PaintTo(won).Then(() =>
        {
            voice?.Stop();
            if (map != indexMap) return;
            for (int i = 0; i < itemLevel.Count; i++) Fill(i);
            if (won > UtilityGame.MAX_STAGE_ID) return;
            itemLevel[won].StageButton.StampIn();
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
        });
    }

    // ---- opening a stage

    void OpenRequest(StageRequest request)
    {
        if (Controller is not { } menu || menu.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest) is not { } ask)
            return;
        Stage.Service<WidgetInput>().Focus.Set(itemLevel[request.StageId].StageButton);             // the keyboard focus returns to it
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapRequest);
        ask.SetInfoMapRequest(request);
    }

    public void ShowStage(TypeLevelMap typeMap, int mapId, int stageId)
    {
        CloseWorld();
        LoadMap(mapId);
        (Maps.mapIdSelected, Maps.stageIdSelected) = (mapId, stageId);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVEMode;
        OpenRequest(StageRequest.Of(typeMap, mapId, stageId));
    }

    // ---- overview of all maps

    public override bool CanClose => world is not { Window.IsOpen: true };

    public override void ProcessBackButton() => CloseWorld();

    void OpenWorld()
    {
        if (world == null)
        {
            world = new SceneObject("world", Object).Add<WorldMapView>(w => w.Build());
            world.Window.BackButton.Clicked += CloseWorld;
            world.Window.Balances.Object.Hide();             // the map below shows them already
            world.Picked += land =>
            {
                CloseWorld();
                LoadMapSelect(land);
            };
        }
        var closed = Stage.Service<ShownState>().Closed;
        for (int land = 0; land < Math.Min(WorldMapView.Lands, Maps.NumberMap); land++)
        {
            bool isOpen = IsUnlocked(land, 0);
            world.Slices[land].Show(land, Stars(land),
                isOpen ? null : Text("pass_stage_unlock_feature", land, UtilityGame.MAX_STAGE_IN_MAP), Maps.IsCompletedMap(TypeLevelMap.Normal, land),
                land == Maps.mapProcessing ? Hub.selectedHeroId : -1);
            if (!isOpen) closed.Add((Hub.selectedSlotIndex, land));
            else if (closed.Remove((Hub.selectedSlotIndex, land)))
            {
                world.Slices[land].PaintIn();
                SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
            }
        }
        world.Window.Open();
    }

    void CloseWorld()
    {
        if (!CanClose) world!.Window.Close();
    }
}
