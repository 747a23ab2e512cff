/*
 * Keeps the chosen hero, map, stage and difficulty, and draws the view from them. OnCreate starts
 * with the choice of the last match, replaces a stage that isn't unlocked, and may move on by one
 * stage. After that a click changes the choice and calls ShowHeroes or ShowLand, which draw their
 * whole part again. Fight hands the choice to MapLevelManager. Indices start at 0, the numbers
 * shown to the player at 1.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Menu;

/// <summary>Chooses who fights, where, and how hard it is.</summary>
public sealed class StageChoice : Component, ILocalized
{
    static readonly IReadOnlyList<TypeLevelMap> difficulties = UtilityGame.listTypeMap;

    StageChoiceView view = null!;
    int hero, map, stage;
    TypeLevelMap difficulty;

    public event Action? Left;

    static ObjectDataManager Data => ObjectDataManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    static string Text(string key, params object[] values) => UtilityGame.Format(Localize.GetLocalizedString(key), values);

    protected override void OnCreate()
    {
        view = Object.Add<StageChoiceView>();
        view.Heroes.Picked += index => { hero = index; ShowHeroes(); };
        view.Difficulties.Picked += index => { difficulty = difficulties[index]; ShowLand(); };
        view.Stages.Picked += index => { stage = index; ShowLand(); };
        view.LandBefore.Clicked += () => GoTo(map - 1);
        view.LandAfter.Clicked += () => GoTo(map + 1);
        view.Back.Clicked += () => Left?.Invoke();
        view.Fight.Clicked += Fight;

        var last = DataSceneManager.Instance;              // the way one left the last match is the way one comes back
        (hero, map, stage, difficulty) = (last.heroId, last.mapId, last.stageId, last.typeLevelMap);
        // A negative id means that no hero is chosen yet: the one with the highest level is taken,
        // or hero 0 if there are none.
        if (hero < 0) hero = GameManager.Instance.dataPlayerCreated.listPlayerCreated.MaxBy(slot => slot.LvPlayer)?.idPlayer ?? 0;
        if (!difficulties.Contains(difficulty) || !Maps.IsUnlocked(difficulty, map, stage))
        {
            Maps.SetMapProcess();
            (map, stage, difficulty) = (Maps.mapProcessing, Maps.stageProcessing, TypeLevelMap.Normal);
        }
        // Comes after the check above, so that it moves on from a valid stage, and before the
        // first drawing.
        if (SceneManager.Instance.eventChangeScene == TypeEventScene.OpenStage) GoOn();
        // Cleared in any case, so that a later visit doesn't move on again.
        SceneManager.Instance.eventChangeScene = TypeEventScene.None;
        var wallet = ResourcesUtil.Instance;
        view.ShowPurse(UtilityGame.ConvertKMT(wallet.GetResourceGold()), UtilityGame.ConvertKMT(wallet.GetResourceSoul()), $"{wallet.GetResourceStamina()}/{UtilityGame.MAX_STAMINA}");
        ShowHeroes();
        ShowLand();
    }

    protected override void OnStart()
    {
        // The listener may still be called after this component was destroyed, hence the check.
        this.RegisterListener(EventID.EscapeButton, (_, _) => { if (this) Left?.Invoke(); });
        Stage.Service<Hands>().Focus.Set(view.Fight);
    }

    /// <summary>After a win: to the next stage.</summary>
    void GoOn()
    {
        // MAX_STAGE_ID is the last index, not the count. If it were 6, stage 5 of map 2 would lead
        // to stage 6, and stage 6 to stage 0 of map 3.
        var (nextMap, next) = stage < UtilityGame.MAX_STAGE_ID ? (map, stage + 1) : (map + 1, 0);
        // After the last map, or if the next stage is locked, the choice stays at the stage just
        // played.
        if (nextMap >= Maps.NumberMap || !Maps.IsUnlocked(difficulty, nextMap, next)) return;
        (map, stage) = (nextMap, next);
        // The sound is for a stage without stars; repeating an old win doesn't play it.
        if (Maps.GetMapStar(map, stage, difficulty) == 0) SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
    }

    /// <summary>
    /// Changes the map and picks its highest unlocked stage. The range isn't checked here; ShowLand
    /// tells the view whether there is a map before and after this one.
    /// </summary>
    void GoTo(int other)
    {
        (map, stage) = (other, 0);
        // Goes down from the last stage and ends at the first unlocked one. If there is none,
        // stage 0 stays chosen, so a locked map can be looked at, and WhyClosed gives the reason.
        for (int i = UtilityGame.MAX_STAGE_ID; i > 0 && stage == 0; i--)
            if (Maps.IsUnlocked(difficulty, map, i)) stage = i;
        ShowLand();
    }

    /// <summary>
    /// The texts are translated while drawing, so a change of language needs both parts drawn
    /// again.
    /// </summary>
    void ILocalized.OnLocalize()
    {
        ShowHeroes();
        ShowLand();
    }

    void ShowHeroes()
    {
        var slots = GameManager.Instance.dataPlayerCreated.listPlayerCreated;
        for (int i = 0; i < UtilityGame.MAX_HERO; i++)
        {
            // A hero without a slot counts as level 0 and is shown with level 1.
            int level = slots.Find(slot => slot.idPlayer == i)?.LvPlayer ?? 0;
            // A hero without a template can be seen, but gets a text that says why he can't fight.
            bool canFight = Stage.Templates.Has(HeroTemplates.Path(i));
            view.ShowHero(i, Data.GetHero(i).Name, Text("level_number", level + 1), canFight ? null : Text("notification_sorry_boss_4"), i == hero);
        }
    }

    void ShowLand()
    {
        string Folder(int of) => Data.campaign.listAllMap[of].listMapState[0].bgAudio;
        view.ShowLand(Folder(map), Text("map_name_" + map), Text("stars_of", Maps.GetMapStar(map, difficulty), 3 * UtilityGame.MAX_STAGE_IN_MAP),
            map > 0, map < Maps.NumberMap - 1);
        for (int i = 0; i < UtilityGame.MAX_STAGE_IN_MAP; i++)
            view.ShowStage(i, $"{map + 1}-{i + 1}", Text($"stage_name_{map}_{i}"), Maps.GetMapStar(map, i, difficulty), WhyClosed(difficulty, i), i == stage);
        // Power and lock are worked out for the chosen stage, so they change with each stage
        // picked.
        for (int i = 0; i < difficulties.Count; i++)
            view.ShowDifficulty(i, NameOf(difficulties[i]), Text("power_number", UtilityGame.ConvertKMT((long)PowerOn(difficulties[i]))), WhyClosed(difficulties[i], stage), difficulties[i] == difficulty);
        view.ShowFinds(Finds());
        view.ShowFight(Maps.GetDataStageRaw(map, stage).stamina, WhyClosed(difficulty, stage));
    }

    static string NameOf(TypeLevelMap level) => Text("stage_level_" + level.ToString().ToLowerInvariant());

    /// <summary>What has to be done before a stage opens; null if it is open.</summary>
    string? WhyClosed(TypeLevelMap level, int of)
    {
        if (Maps.IsUnlocked(level, map, of)) return null;
        // Above normal, the reason names the difficulty one step below.
        if (level > TypeLevelMap.Normal) return Text("notification_must_complete", NameOf(level - 1));
        // The index of a stage equals the shown number of the stage before it. Stage index 3 on
        // map index 1 asks for stage 3 of map 2; stage index 0 on map index 2 asks for the last
        // stage of map 2.
        return of > 0 ? Text("pass_stage_unlock_feature", map + 1, of) : Text("pass_stage_unlock_feature", map, UtilityGame.MAX_STAGE_IN_MAP);
    }

    float PowerOn(TypeLevelMap level)
    {
        var place = Maps.GetDataStageRaw(map, stage);
        // Fills in the power for this difficulty, so it must run before power is read.
        place.LoadDataPower(level, Data);
        return place.power;
    }

    /// <summary>Things that may drop here, once each.</summary>
    List<(string, int, string)> Finds()
    {
        // A stage without drop data gives an empty list.
        var drops = Data.accessoriesData.allMapDropData.Find(d => d.mapId == map && d.stageId == stage)?.GetDataDropByTypeMap(difficulty) ?? [];
        // Duplicates go first, so that they take no places, and sorting comes before the cut, so
        // that the rarest things remain.
        return [.. drops.SelectMany(group => group.reward).Where(item => UtilityGame.IsItemInventory(item.type)).DistinctBy(item => (item.type, item.id))
            .OrderByDescending(RarityOf).Take(StageChoiceView.MostFinds)
            .Select(item => (AccessoriesHelper.GetItemData(item.type, item.id)!.spriteName, RarityOf(item), UtilityGame.GetLocalizeFromType(item.type, item.id)))];
    }

    /// <summary>
    /// Gives the rank for sorting and display. For a FragmentRarityAccessory the id itself is the
    /// rarity; types not named here count as 0.
    /// </summary>
    static int RarityOf(Item item) => item.type switch
    {
        TypeResources.Accessory or TypeResources.Recipes or TypeResources.FragmentAccessory => (int)AccessoriesHelper.GetAccessoryData(item.id).rarity,
        TypeResources.FragmentRarityAccessory => item.id,
        _ => 0,
    };

    void Fight() => Maps.Enter(hero, difficulty, map, stage);
}
