/*
 * Fills and runs the window shown before a campaign stage. Everything passes through
 * SetInfoMapRequest: opening, a change of language and a click on a difficulty each hand it a
 * request, and it sets the map, stage, difficulty and stamina that the other methods read. From
 * these come the locks, advice, drops and buttons. PlayGame goes through Request to StartGame,
 * which takes the stamina and starts the stage after a short delay.
 */
using Krelo.Ai;
using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The window before a campaign stage: difficulties, enemies, possible drops, and the buttons that start it.</summary>
public sealed class ControlRequestMap : ControlRequestMapBase, ILocalized
{
    const int MaxEnemies = 4;
    const float StartDelay = 0.2f, SceneryPixelsPerStage = 230;

    StageRequestView view = null!;
    RankingPVEOut rankingPVE = null!;
    /// <summary>
    /// In the order in which the view shows them, because a picked drop arrives as an index into
    /// this list.
    /// </summary>
    List<BaseItem> drops = [];
    /// <summary>
    /// The last request as it was shown, so with the difficulty that was really used. Null until
    /// the first request, when there is nothing to repeat.
    /// </summary>
    StageRequest? shown;

    public int stageId { get; private set; }
    public int indexMap { get; private set; }
    public TypeLevelMap typeMap { get; private set; }

    static MapLevelManager Maps => MapLevelManager.Instance;
    static ObjectDataManager Data => ObjectDataManager.Instance;
    static IReadOnlyList<TypeLevelMap> Difficulties => UtilityGame.listTypeMap;

    protected override void OnCreate()
    {
        view = Object.Add<StageRequestView>(v => v.Build(hasDumplings: false));
        rankingPVE = new(view.Fastest);
        view.Window.CloseButton.Clicked += Close;
        view.Difficulties.Picked += index => ClickLevelMap(Difficulties[index]);
        view.Drops.Picked += index => this.PostEvent(EventID.ShowInfoItem, drops[index]);
        view.Improve.Clicked += () => view.Advice?.Improve?.Invoke();
        view.Fight.Clicked += PlayGame;
        view.Shortcut.Clicked += SkipButtonOnClick;
        // Stamina affects only the buttons, so the rest is left alone. A closed window can ignore
        // the event, since OpenPanelOnly fills it anew.
        this.RegisterListener(EventID.ChangeStamina, (_, _) => { if (IsOpened) ShowButtons(); });
    }

    public override void OpenPanelOnly()
    {
        if (shown != null) SetInfoMapRequest(shown);       // a shortcut may have changed something
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (shown != null) SetInfoMapRequest(StageRequest.Of(typeMap, indexMap, stageId));
    }

    // ---- content

    public void ClickLevelMap(TypeLevelMap typeMap)
    {
        if (typeMap == TypeLevelMap.None) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapRequest);
        // Keeps the stage and changes only the difficulty. If that one is locked,
        // SetInfoMapRequest falls back to a playable one.
        SetInfoMapRequest(StageRequest.Of(typeMap, indexMap, stageId));
    }

    public void SetInfoMapRequest(StageRequest request)
    {
        // Compared before the fields below are overwritten. Another difficulty of the same stage
        // leaves the scenery and figures as they are.
        bool isOtherStage = shown == null || (indexMap, stageId) != (request.MapId, request.StageId);
        // Map and stage must be set before IsPlayable is asked, because LockReason judges a
        // difficulty for the stage in these fields.
        indexMap = request.MapId;
        stageId = request.StageId;
        // Takes the last playable difficulty in the list. If only the first two are open, a
        // request for the third becomes one for the second; if none is open, the request stays as
        // it was.
        if (!IsPlayable(request.Difficulty) && Difficulties.LastOrDefault(IsPlayable, TypeLevelMap.None) is var open and not TypeLevelMap.None)
            request = StageRequest.Of(open, indexMap, stageId);        // the requested difficulty may still be closed
        shown = request;
        typeMap = request.Difficulty;
        stamina = request.Stamina;
        // Lets StartGame run again, which otherwise works once per request.
        isClickedStart = false;
        if (isOtherStage) ShowScenery();
        view.ShowRewards($"+{UtilityGame.ConvertKMT((long)request.Gold)}", $"+{UtilityGame.ConvertKMT((long)request.Exp)}");
        InitButtonStatePerStage();
        ShowAccessoriesInMap();
        ShowButtons();
        rankingPVE.GetRankPVE(typeMap, indexMap, stageId);
    }

    void ShowScenery()
    {
        // The scenery shifts by 230 with each stage, so stage 3 stands at 690.
        view.ShowStage(indexMap, stageId, Maps.listAllMap[indexMap].land, MapBuilder.HourOf(Stage, indexMap, stageId), SceneryPixelsPerStage * stageId);
        var all = Stage.Service<Creatures>().All;
        var slips = Maps.GetDataStageRaw(indexMap, stageId).listEnemyId;
        // The key is the enemy's id and the value its count. An empty list is caught first, as
        // MaxBy has no element to return there.
        int strongest = slips.Count == 0 ? -1 : slips.MaxBy(kind => HealthOf(kind.Key)).Key;
        // Null for an enemy without a creature. OfType drops these only after MaxEnemies were
        // taken, so fewer than four figures may appear.
        string? FigureOf(int enemy) => all.FirstOrDefault(creature => creature.Id == enemy)?.Body.figure;
        // chooses bosses, the strongest enemy, then the most frequent ones; the strongest stands last
        view.ShowCharacters(Hub.selectedHeroId, [.. slips.OrderByDescending(kind => Data.listBossCollection.Contains(kind.Key))
            .ThenByDescending(kind => FigureOf(kind.Key) == MenuCharacter.Lands[indexMap].Botch)
            .ThenByDescending(kind => kind.Key == strongest)
            .ThenByDescending(kind => kind.Value)
            .Select(kind => kind.Key).Take(MaxEnemies).OrderBy(HealthOf).Select(FigureOf).OfType<string>()]);
    }

    /// <summary>
    /// Uses the first level of the first state as the measure. An enemy without an entry counts as
    /// 0 and so sorts as the weakest.
    /// </summary>
    static float HealthOf(int enemy) => Data.dataLevelConfigPVE.TryGetValue(enemy, out var levels) ? levels.dataState[0].dataLevel[0].HpMax : 0;

    int Stars(TypeLevelMap level) => Maps.GetMapStar(indexMap, stageId, level);

    /// <summary>
    /// Skipping needs full stars on the shown difficulty; below that the view gets the reason as
    /// text, otherwise null.
    /// </summary>
    void ShowButtons() =>
        view.ShowButtons(stamina, Shortage.CanPay(TypeResourcesValue.Stamina, stamina),
            Stars(typeMap) < MapLevelManager.MaxStars ? Text("skip_needs_stars") : null);

    void InitButtonStatePerStage()
    {
        int own = Hub.GetBattlePoint();
        var advice = Advice.BeforeStage(typeMap, indexMap, stageId, scene =>
            OpenWindow(scene == TypeEventScene.OpenUpgradeSkill ? TypeWindowInMainMenu.Skill : TypeWindowInMainMenu.Update));
        // Advice that the player can act on comes first, then a waiting gift, then advice without
        // an action. GiftAdvice is null when the hero is strong enough.
        view.ShowHeroPower(Text("power_number", UtilityGame.ConvertKMT((long)own)), advice is { Improve: not null } ? advice : GiftAdvice ?? advice);
        for (int i = 0; i < Difficulties.Count; i++)
        {
            var level = Difficulties[i];
            // Each difficulty is compared with the hero's own power, so several rows can be marked
            // as too hard at once.
            int needed = StagePower.Of(level, indexMap, stageId);
            view.ShowDifficulty(i,
                new(UtilityGame.GetLocalizeTypeLevelMap(level), Text("power_number", UtilityGame.ConvertKMT((long)needed)), Stars(level), LockReason(i),
                    level == typeMap, !StagePower.IsEnough(own, needed)));
        }
    }

    /// <summary>A gift that waits in the main menu, if the hero is too weak and could use it.</summary>
    Advice? GiftAdvice => !Advice.IsStrongEnough(typeMap, indexMap, stageId) && SceneMainMenu.controls?.controlsUI.Entries.ReadyGift is var (card, opens)
        ? new(Text("gift_waits", card.Hint!), card.Picture, () => OpenWindow(opens), "gift")
        : null;

    void OpenWindow(TypeWindowInMainMenu window)
    {
        Stage.Service<WidgetInput>().Focus.Set(view.Fight);      // the keyboard focus after his return
        Controller?.OpenPopupAndCloseParent(window);
    }

    /// <summary>
    /// Asks LockReason, so the fallback in SetInfoMapRequest and the locks on the rows can't
    /// disagree.
    /// </summary>
    public bool IsPlayable(TypeLevelMap level) => LockReason(Maps.GetTypeMapIndex(level)) == null;

    /// <summary>
    /// Null means playable, and test mode opens everything. A locked first difficulty gives the
    /// condition for the stage itself; a later one points to the one before it, so index 2 names
    /// the difficulty at index 1.
    /// </summary>
    string? LockReason(int index)
    {
        if (Hub.isTest || Maps.IsPlayable(Difficulties[index], indexMap, stageId)) return null;
        if (index > 0) return Text("win_all_stars_first", UtilityGame.GetLocalizeTypeLevelMap(Difficulties[index - 1]));
        return UtilityGame.UnlockCondition(indexMap, stageId);
    }

    /// <summary>Lists recipes, those of the rarest charms first, then materials.</summary>
    void ShowAccessoriesInMap()
    {
        var book = Data.CollectionAccessoryData;
        // OfType also removes ids for which the helper returned null, so drops holds no gaps.
        drops = [.. GetItemInMap(book.accessoryCollection).Select(AccessoriesHelper.GetRecipesData).OfType<RecipeData>().OrderByDescending(pattern =>
            AccessoriesHelper.GetAccessoryData(pattern.idAccessory).rarity),
            .. GetItemInMap(book.materialCollection).Select(AccessoriesHelper.GetMaterialsData).OfType<MaterialData>()];
        // Maps drops one to one without reordering, which keeps the view's indices valid for the
        // list.
        view.ShowDrops([.. drops.Select(thing =>
            thing is RecipeData ? Reward.Of(new Item(TypeResources.Recipes, thing.id, 1)) : new Reward(thing.spriteName, Name: thing.NameLocalize))]);
    }

    /// <summary>
    /// A row counts only if one of its places matches difficulty, map and stage together, so the
    /// drops change with the difficulty.
    /// </summary>
    IEnumerable<int> GetItemInMap(List<AccessoryCollection> collection) =>
        from row in collection
        where row.dropAccessoryCollectionMap.Exists(place => (place.typeMap, place.mapId, place.stageId) == (typeMap, indexMap, stageId))
        select row.id;

    // ---- starting the stage

    public override void PlayGame() => Request(0, () =>
    {
        // Runs as the callback handed to Request. The logged number joins map and stage: map 2,
        // stage 5 becomes 2005.
        StartGame();
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPlayPVENormal, $"{typeMap}_{indexMap * 1000 + stageId}");
    });

    /// <summary>
    /// The delayed start reads difficulty, map and stage when it runs, not when it is scheduled, so
    /// these fields must keep their values until then.
    /// </summary>
    public override void StartGame()
    {
        // A second click during the delay would otherwise take the stamina twice and schedule a
        // second start.
        if (isClickedStart) return;
        isClickedStart = true;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.StartGame);
        Hub.SubStatmina(stamina);
        ModeManager.Instance.CurrentModePlay = TypeMode.PVEMode;
        // not on this window, which may be closed meanwhile
        Maps.StartDelayMethod(StartDelay, () => Maps.StartMapLevel(typeMap, indexMap, stageId, powerUps: false));
        CoverMenu();
    }

    public void SkipButtonOnClick()
    {
        // Hands over the stage before the window opens, so that it opens with this stage's data.
        Controller?.GetPanelControl<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE)?.SetInfoBasePVE(typeMap, indexMap, stageId);
        Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.SkipBattlePVE);
    }

    /// <summary>Marks the stage as won. For the developer tools.</summary>
    public void CheatPassStage()
    {
        // Applies to the shown difficulty only. The save follows the result so that it can include
        // it.
        Maps.DoneLevelStateGame(typeMap, indexMap, stageId, star: 3, clearTime: 180, bestTime: 180, gold: 1000, exp: 100);
        Hub.SaveDataPlayer();
    }
}
