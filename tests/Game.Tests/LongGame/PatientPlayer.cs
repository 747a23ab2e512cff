/*
 * Lives through a game day by day, with the real menus, saves and matches, and compares the result
 * with the plan of the balance. LiveADay starts a new stage on the same folder, so each day loads
 * what the day before has saved, and then alternates Play and Spend in two sittings. Play picks a
 * stage by strength: attempts at the next one are real matches in Fight, while repeated old ones
 * are only calculated in Reckon. Both move his clock by way of Spent, which ends the sittings.
 */
using Krelo.Balance;
using Krelo.Boot;
using Krelo.Charms;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests;

/// <summary>Plays an hour and a half a day: takes his gifts, buys the cheapest upgrade, wears what he finds, and tries the next stage when he feels strong enough.</summary>
sealed class PatientPlayer(string folder)
{
    const int Gold = (int)TypeResourcesValue.Gold;

    /// <summary>
    /// Used only by Reckon; the fixed seed makes the calculated matches repeatable.
    /// </summary>
    readonly Random luck = new(5);
    Stage stage = null!;
    DateTime now = new(2026, 5, 1, 9, 0, 0);
    /// <summary>
    /// The first is his strength on the first day, the unit of all later strengths. The second is
    /// the strength he wants before he tries again after losing at the next stage, or 0.
    /// </summary>
    double newcomer, waitFor;
    /// <summary>
    /// The first counts real matches only. The second counts defeats in old stages since the last
    /// attempt at the next one.
    /// </summary>
    int fought, setbacks;
    string kept = "";

    public int Days { get; private set; }
    public int Defeats { get; private set; }
    /// <summary>What he has spent in matches and between them.</summary>
    public double Hours { get; private set; }
    /// <summary>The same of the player whom the balance was made for.</summary>
    public (double Hours, int Defeats) Plan { get; private set; }
    public bool IsAtTheEnd { get; private set; }
    public string Diary => $"day {Days}: {kept}, {Defeats} defeats, {fought} fought";

    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static ObjectDataManager Data => ObjectDataManager.Instance;
    static PanelController Menu => PanelController.Now!;

    /// <summary>What he would miss.</summary>
    static string Belongings
    {
        // Compared as text at the start of the next day, so something that is to survive a restart
        // is only checked if it appears here.
        get
        {
            var hero = Hub.currentDataPlayer!;
            return $"level {hero.Level + 1} and {hero.Exp}, gear {string.Join('/', EquipmentStat.All.Select(piece => piece.Level))}, skills {string.Join('/', hero.skillData.Select(skill => skill.level))}, "
                + $"gold {Has(TypeResourcesValue.Gold)}, soul {Has(TypeResourcesValue.Soul)}, {Maps.GetMapStar()} stars, charms {string.Join('/', Wallet.GetResourceAccessory().Select(charm => charm.idItem))}, "
                + $"wears {string.Join('/', Hub.GetCurrDataPlayerCreated().IdAccessory)}";
        }
    }

    static long Has(TypeResourcesValue coin) => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);

    public void LiveADay()
    {
        // The calendar reads the field each time, so the game's date follows when the code below
        // moves his clock.
        using (stage = new(new() { Seed = 1 + Days, Data = folder, Calendar = () => now }))
        {
            GameParts.Register(stage);
            stage.Service<Settings>().SetInt(UtilityGame.FirstBranchPoint, UtilityGame.TRUE);
            Hub.LoadPlayerCreated();
            if (Days == 0) Hub.CreateHero(0, "Madder");
            Hub.SelectPlayerStartGame(0);
            // The comparison must come before the gift, which would change his belongings.
            if (Days == 0) newcomer = Self().Now.Strength;
            else Assert.Equal(kept, Belongings);
            (UtilityGame.currentTimeServerTimeZoneZero, UtilityGame.haveTimeServer) = (now, true);
            stage.Scenes.Load(nameof(NameScene.mainMenu));
            Until(() => PanelController.Now != null, 20);
            Pass(1);
            TakeGift();
            var morning = now;
            // The first sitting starts at 9:00 and the second at 19:00, as the morning is the same
            // time each day.
            foreach (int hour in (int[])[0, 10])
            {
                now = morning.AddHours(hour);
                Hub.CheckStamina();
                // A sitting ends when its time is over, when the last stage is won, or when Play
                // finds too little tea. He spends only after a stage was played.
                for (var end = now.AddMinutes(Habits.Sitting); now < end && !IsAtTheEnd && Play();) Spend();
            }
            if (IsAtTheEnd)
            {
                // Calculated while the stage still exists, because it needs the data tables. Only
                // defeats at difficulty 0 count, the one he plays himself.
                var plan = new Player(Data, 1, Hand.Typical).Until(new(0, StagePlan.Places - 1));
                Plan = (plan.Minutes / 60, plan.Defeats.Count(defeat => defeat.Goal.Difficulty == 0));
            }
            kept = Belongings;
            Days++;
            now = morning.AddDays(1);
        }
    }

    // ---- between the stages

    static void TakeGift()
    {
        Assert.False(Hub.IsCollectedDailyReward());
        // Looked up before claiming, because the index is the count of collected days, which
        // claiming may move on.
        var gift = Data.listItemDaily[Hub.dataPlayerCreated.dayCollectR].reward;
        Hub.ClampDailyReward();
        Assert.True(Hub.IsCollectedDailyReward());
        Wallet.AddResource(gift, true);
    }

    /// <summary>
    /// Collects first, so that the rewards can already pay for patterns and upgrades, and looks for
    /// better charms after crafting.
    /// </summary>
    void Spend()
    {
        foreach (var quest in Data.questData.listQuest) QuestManager.Instance.ClaimQuest(quest.id);
        foreach (var deed in AchievementManager.Instance.GetListAchievementCurrent(true).Where(deed => deed.IsCanReward).ToList()) AchievementManager.Instance.ClaimAchievement(deed.id);
        foreach (var pattern in Wallet.GetResourceRecipes().ToList()) Crafting.Make(pattern, TypeResourcesValue.Gold);
        // All hooks are emptied first. Then the charms are hung from the best to the worst, so the
        // best ones get the free hooks.
        for (int hook = 0; hook < CharmHooks.Hooks; hook++) Wearing.TakeOff(hook);
        foreach (var charm in Wallet.GetResourceAccessory().OrderByDescending(charm => Worth.Liked(Worth.Of(Data, charm.idItem, charm.level))).ToList()) Wearing.Wear(charm, Wearing.FreeHook);

        Menu.OpenPopupOnly(TypeWindowInMainMenu.Skill);
        var skills = Menu.GetPanelControl<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill)!;
        Menu.OpenPopupOnly(TypeWindowInMainMenu.Update);
        var gear = Menu.GetPanelControl<ControlUIUpdateChar>(TypeWindowInMainMenu.Update)!;
        // Each round buys at most one piece of gear, the cheapest, and one level for each skill on
        // the path. A round that leaves the gold unchanged ends the loop; -1 makes sure that there
        // is a first one.
        for (long before = -1; before != Has(TypeResourcesValue.Gold);)
        {
            before = Has(TypeResourcesValue.Gold);
            var piece = EquipmentStat.All.Where(piece => !piece.IsFinished && piece.IsHeroReady && piece.CanPay(TypeResourcesValue.Gold)).MinBy(piece => piece.PriceIn(TypeResourcesValue.Gold));
            if (piece != null) gear.OnClickUpgrade(piece.Type, TypeResourcesValue.Gold);
            foreach (int node in Habits.Path)
            {
                skills.SetInfoSelectedSkill(node);
                if (Krelo.Skills.SkillTree.Now.ListSkillPlayer[node] is var skill && skill.Lv < UtilityGame.MAX_SKILL_LEVEL && skill.CheckResourceUpdate(TypeResources.Resources, Gold)) skills.CheckUpgradeSkill(Gold);
            }
        }
        Menu.CloseToNonePopup();
    }

    // ---- stages

    /// <summary>His hero, as the balance reckons him.</summary>
    static Warrior Self()
    {
        var record = Hub.currentDataPlayer!;
        var self = new Warrior(Data) { Level = record.Level, Gear = [.. EquipmentStat.All.Select(piece => piece.Level)] };
        // Only equipped skills count, each at its own index, and negative charm ids are skipped
        // below. Gains of several charms add up.
        foreach (var skill in record.skillData.Where(skill => skill.isEquip)) self.Skills[skill.indexSkill] = skill.level;
        foreach (int id in Hub.GetCurrDataPlayerCreated().IdAccessory)
            if (id >= 0 && Wallet.GetItemByIdOnInventory(TypeResources.Accessory, id) is { } charm)
                foreach (var (gain, value) in Worth.Of(Data, charm.idItem, charm.level).Index()) self.Worn[gain] += value;
        return self;
    }

    /// <summary>The next stage, or an old one that he can win while he is too weak for it. False: his tea is drunk.</summary>
    bool Play()
    {
        Maps.SetMapProcess();
        // Counts stages across maps. With 10 stages a map, stage 3 of map 2 would be 23, both
        // counted from 0.
        int next = Maps.mapProcessing * Curve.Stages + Maps.stageProcessing;
        double strength = Self().Now.Strength / newcomer;
        // The very first stage is tried at any strength, as there is no older one to practise in.
        // After his first defeat, he uses the other factor for the demand.
        bool isBold = next == 0 || strength >= Math.Max(waitFor, (Defeats > 0 ? Habits.Wary : Habits.Bold) * StagePlan.Demand(next, 0));
        // Each defeat in an old stage takes him one further back: if 12 is next and he lost twice,
        // he plays 9.
        int place = isBold ? next : Math.Max(0, next - 1 - setbacks);
        var level = Maps.GetDataStageRaw(place / Curve.Stages, place % Curve.Stages);
        // Checked before paying, so a stage he can't afford costs nothing and ends the sitting.
        if (Wallet.GetResourceStamina() < level.stamina) return false;
        Hub.SubStatmina(level.stamina);
        bool isWon = isBold ? Fight(place) : Reckon(place, level);
        if (!isWon) Defeats++;
        // After a lost attempt he waits until he is 8 % stronger: a defeat at 2.5 means 2.7. Any
        // attempt at the next stage, won or lost, clears the setbacks.
        if (isBold) (waitFor, setbacks) = (isWon ? 0 : strength * 1.08, 0);
        else if (!isWon) setbacks++;
        IsAtTheEnd = Maps.IsCompletedMap(TypeLevelMap.Normal, Maps.NumberMap - 1);
        return true;
    }

    bool Fight(int place)
    {
        fought++;
        Maps.StartMapLevel(TypeLevelMap.Normal, place / Curve.Stages, place % Curve.Stages, false);
        Until(() => ManagerModeBase.Instance != null && Battle.Now.GetPlayer() != null, 60);
        var match = (ManagerPVEMode)ManagerModeBase.Instance!;
        Battle.Now.GetPlayer()!.autoController.SetAutoPlayer(true);
        // Tutorials are skipped as they appear, since they could hold up a match that nobody
        // watches.
        Until(() =>
        {
            if (TutorialUiManager.Instance.playingTutorial != null) TutorialUiManager.Instance.OnClickSkipButton();
            return match.canBackToMenu;
        }, match.timeToFinish + 30);
        bool isWon = match.isWinGame;
        // He declines the revival, so that the defeat is final before he leaves.
        if (!isWon) match.NoRevive();
        Spent(match.TotalTimePlay / 60.0 + Habits.Menu);
        match.BackMenu();
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Now != null, 60);
        Pass(0.2f);
        return isWon;
    }

    /// <summary>What a match would have paid.</summary>
    bool Reckon(int place, MapLevel level)
    {
        var end = new Match(Data, Self().Now, level, TypeLevelMap.Normal, level.timeInMap, luck, Hand.Typical).Play();
        var (gold, exp) = (end.Gold, end.Exp);
        // Only a victory adds the bonus by stars and records the stage. Gold, experience and drops
        // of the match itself are also paid after a defeat.
        if (end.Won)
        {
            int stars = FightRules.Stars((float)end.Left, level.time3Star, level.time2Star);
            var pay = Data.listDataGameDifficult[0];
            gold += FightRules.StageBonus(level.rwGold, pay.gold, stars);
            exp += FightRules.StageBonus(level.rwExp, pay.exp, stars);
            // The time used, not the time left: of 180 seconds with 50 left, it is 130.
            int time = (int)(level.timeInMap - end.Left);
            Maps.DoneLevelStateGame(TypeLevelMap.Normal, place / Curve.Stages, place % Curve.Stages, stars, time, time, gold, (int)exp);
        }
        if (place > 0)
            foreach (var group in Data.accessoriesData.allMapDropData[place].GetDataDropByTypeMap(TypeLevelMap.Normal) ?? [])
                if (group.totalRate < 100 && group.GetItemRandom() is { } thing) Wallet.AddResource(thing, false);
        Hub.HeroLv.ModifyExp((long)exp);
        Hub.UpdateLevelPlayer(Hub.HeroLv.Lv, (int)Hub.HeroLv.ExpCurrent);
        Wallet.AddResource(TypeResources.Resources, Gold, gold, true);
        // Keeps the counters of battles going, which a calculated match wouldn't touch otherwise.
        GameCounter.Instance.AddPassBattle(1, TypeMode.PVEMode, 0, 0);
        if (end.Won) GameCounter.Instance.AddWinBattle(1, TypeMode.PVEMode, 0, 0);
        Spent(end.Minutes + Habits.Menu);
        return end.Won;
    }

    // ---- time

    void Spent(double minutes)
    {
        now = now.AddMinutes(minutes);
        Hours += minutes / 60;
    }

    /// <summary>
    /// Runs the game without moving his own clock; only Spent does that for playing time.
    /// </summary>
    void Pass(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) stage.Update();
    }

    void Until(Func<bool> done, float longest)
    {
        // Checks before each step, so a condition that already holds costs no time. The limit is
        // in seconds of the game, not of the test.
        for (float t = 0; t < longest; t += Clock.Tick)
        {
            if (done()) return;
            stage.Update();
        }
        Assert.Fail($"Not within {longest} s, on {Diary}, in {stage.Scenes.Current}.");
    }
}
