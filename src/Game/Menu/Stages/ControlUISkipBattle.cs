/*
 * Lets the player skip a stage and collect its rewards without a match. SetInfoBasePVE stores the
 * chosen stage and has to run before OpenPanelOnly, which reads it to draw the window.
 * SetValueDialogPVE then works out what one run costs and brings, and leaves it in fields. A click
 * goes through OnClickSkip, which checks the prices and the inventory, to SkipExecute, which
 * multiplies those fields by the number of runs, books the result and refreshes the window.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Skips a stage that was won with all stars, once or ten times. The rewards are credited at once.</summary>
public sealed class ControlUISkipBattle : AnimatorPanel, ILocalized
{
    const int MultiRunCount = 10, SceneryPixelsPerStage = 230;

    SweepView view = null!;
    /// <summary>
    /// These are amounts for a single run. SetValueDialogPVE fills them, and they are multiplied by
    /// the number of runs only when a skip is checked or executed.
    /// </summary>
    int gold, goldBonus, exp, expBonus, stamina;

    public TypeLevelMap typeMap { get; private set; } = TypeLevelMap.Normal;
    public int mapId { get; private set; }
    public int stageId { get; private set; }

    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<SweepView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Once.Clicked += ClickSkipBattle;
        view.TenTimes.Clicked += ClickSkipBattleMore;
        // The listener also hears purchases made while the window is closed. Those need no redraw,
        // because opening it refreshes the prices anyway.
        this.RegisterListener(EventID.BuyMoneySuccess, (_, _) => { if (IsOpened) ShowHeroAndPrices(); });       // there may be enough now
    }

    public void SetInfoBasePVE(TypeLevelMap typeLevelMap, int mapId, int stageId)
    {
        typeMap = typeLevelMap;
        this.mapId = mapId;
        this.stageId = stageId;
    }

    public override void OpenPanelOnly()
    {
        view.ShowStage(mapId, stageId, Maps.listAllMap[mapId].land, MapBuilder.HourOf(Stage, mapId, stageId), SceneryPixelsPerStage * stageId,
            Hub.selectedHeroId);
        view.ShowDrops(null);
        SetValueDialogPVE();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) SetValueDialogPVE();
    }

    // ---- rewards of one run

    void SetValueDialogPVE()
    {
        var stage = Maps.GetDataStageRaw(mapId, stageId);
        // The state may be null. Then both gains become 0 and the times read 00:00. Negative saved
        // gains are raised to 0.
        var state = Maps.GetmapDataState(typeMap, mapId, stageId);
        var row = ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(typeMap)];
        // The casts drop the fraction: 150 gold at a factor of 1.25 is 187.5 and gives 187.
        goldBonus = (int)(stage.rwGold * row.gold);
        expBonus = (int)(stage.rwExp * row.exp);
        stamina = stage.stamina;
        (gold, exp) = (Math.Max(0, state?.gold ?? 0), Math.Max(0, state?.exp ?? 0));
        view.ShowRun(FormatTime(state?.clearTime ?? default), $"{Text("best_word")} {FormatTime(state?.bestTime ?? default)}", FormatGain(gold), FormatGain(goldBonus), FormatGain(exp),
            FormatGain(expBonus), stamina);
        ShowHeroAndPrices();
    }

    /// <summary>
    /// Kept apart from the amounts of a run, because a skip or a purchase changes only the level
    /// and what can be paid.
    /// </summary>
    void ShowHeroAndPrices()
    {
        view.ShowLevel(Text("level_number", Hub.HeroLv.UILevel), Hub.HeroLv.GetPercentExp());
        view.ShowPrices(Shortage.CanPay(TypeResourcesValue.Skip, 1), Shortage.CanPay(TypeResourcesValue.Skip, MultiRunCount));
    }

    /// <summary>
    /// X stands before the colon and Y after it, both cut to whole numbers, so (3.9, 7) reads
    /// 03:07.
    /// </summary>
    static string FormatTime(System.Numerics.Vector2 time) => $"{(int)time.X:00}:{(int)time.Y:00}";
    static string FormatGain(long amount) => "+" + UtilityGame.ConvertKMT(amount);

    // ---- skipping

    public void ClickSkipBattle() => OnClickSkip(1);
    public void ClickSkipBattleMore() => OnClickSkip(MultiRunCount);

    public void OnClickSkip(int value)
    {
        // The second check runs only if the first finds no shortage, so one click makes at most
        // one offer. Ten runs at 6 stamina need all 60 at the start.
        if (Shortage.OfferIfMissing(TypeResourcesValue.Skip, value) || Shortage.OfferIfMissing(TypeResourcesValue.Stamina, value * stamina))
            return;
        if (Hub.dataPlayerCreated.Inventory.IsFullSlot(TypeResources.Materials))
            this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(() => SkipExecute(value), TypeResources.Materials));
        else SkipExecute(value);
    }

    /// <summary>Everything happens in one frame, so that it is saved together or not at all.</summary>
    public void SkipExecute(int value)
    {
        // The wallet calls from here on pass save: false. SaveDataToLocal follows once items,
        // tickets, gold, experience and stamina have all changed, so keep new bookings above it.
        var found = UpdateAccessory(value);
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Skip, value, save: false);
        // The sum is widened to long before it is multiplied: (100 + 50) * 10 gives 1500. Gold is
        // capped because the wallet takes an int, while experience stays a long.
        long allGold = Math.Min(int.MaxValue, ValueChecking.CheckedMulti((long)ValueChecking.CheckedAdd(gold, goldBonus), value)),
            allExp = ValueChecking.CheckedMulti((long)ValueChecking.CheckedAdd(exp, expBonus), value);
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)allGold, save: false);
        Hub.HeroLv.SetCurrentExp(Hub.HeroLv.ExpCurrent + allExp);
        // Reads the experience back from HeroLv, so this must come after SetCurrentExp and before
        // the save.
        if (Hub.currentDataPlayer is { } record) record.Exp = (long)Hub.HeroLv.ExpCurrent;
        Hub.SubStatmina(value * stamina);
        Hub.SaveDataToLocal();
        ShowHeroAndPrices();
        view.ShowDrops([.. found.Select(Reward.Of)]);
        view.Float("gold", FormatGain(allGold));
        view.Float("exp", FormatGain(allExp));
        view.Float("tea", "-" + UtilityGame.ConvertKMT((long)value * stamina));
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.SkipBattle);
        // Map and stage are joined into one number: map 2, stage 7 becomes 2007.
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventPlayPVESkip, $"{typeMap}_{mapId * 1000 + stageId}_{value}");
        ProfileNeeds.Instance.CheckEventStage(typeMap, mapId, stageId);
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UseSkip, value, 0);
        // A single run shows its drops only in this window. Several runs also get a list that
        // starts with gold and experience, the latter capped to fit an int.
        if (value > 1)
            ShowAll([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)allGold),
                new(TypeResources.Resources, (int)TypeResourcesValue.EXP, (int)Math.Min(int.MaxValue, allExp)), .. found]);
        Hub.CheckLevelUp();
    }

    /// <summary>Shows the rewards of several runs in one list.</summary>
    void ShowAll(List<Item> brought) =>
        this.PostEvent(EventID.ReceiveItemData,
            new ItemDataPost(new() { allItem = brought }, title: Text("run_ten_times"), descriptions: Text("shortcut_brought"), isKeepParent: true));

    // ---- item drops

    List<Item> UpdateAccessory(int value)
    {
        // Adds up equal items over all runs, so that each kind and id is booked with one wallet
        // call.
        var tally = new Dictionary<(TypeResources Kind, int Id), int>();
        for (int i = 0; i < value; i++) RandomAccessory(tally);
        var found = new List<Item>();
        foreach (var ((kind, id), count) in tally)
        {
            int all = kind == TypeResources.Materials ? count * ManagerModeBase.MaterialsFactor : count;
            Wallet.AddResource(kind, id, all, save: false);
            // Each recipe gets a cell of its own, while other items share one: 3 equal recipes
            // fill 3 cells of 1.
            int cells = kind == TypeResources.Recipes ? count : 1;
            for (int i = 0; i < cells; i++) found.Add(new(kind, id, all / cells));
        }
        return found;
    }

    void RandomAccessory(Dictionary<(TypeResources, int), int> tally)
    {
        int stage = mapId * UtilityGame.MAX_STAGE_IN_MAP + stageId;
        // Grows the list until the index exists, since given[stage] would throw otherwise. With 4
        // entries and stage 6, three are added.
        var given = GameCounter.Instance.allTimeCounterData.AllGroupDropped;
        while (given.Count <= stage) given.Add([]);
        var tables = ObjectDataManager.Instance.accessoriesData.allMapDropData;
        // Index 0, the first stage of the first map, has no drops, nor has a stage beyond the
        // table.
        if (stage < 1 || stage >= tables.Count) return;
        const float guaranteed = 100;
        foreach (var group in tables[stage].GetDataDropByTypeMap(typeMap) ?? [])
        {
            // A group with a total rate of 100 or more is handed out once per stage and then noted
            // in the counter, so ten runs bring it at most once. Other groups are rolled in every
            // run.
            bool once = group.totalRate >= guaranteed;
            if (once && given[stage].Contains(group.group)) continue;
            if (group.GetItemRandom() is { } item) tally[(item.type, item.id)] = tally.GetValueOrDefault((item.type, item.id)) + item.value;
            if (once) given[stage].Add(group.group);
        }
    }
}
