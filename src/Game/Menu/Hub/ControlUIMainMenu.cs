using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Controls the main menu: connects its entries with the windows, shows the hero, and lets the <see cref="MenuModules"/> add their cards.</summary>
public sealed class ControlUIMainMenu : Component, ILocalized
{
    /// <summary>Each hero's pet, and the skill that summons it.</summary>
    static readonly (string Name, SkillTypeName Skill)[] companions =
    [
        ("old-hinge", SkillTypeName.GodOfDestruction), ("uncle-rumble", SkillTypeName.GodOfLightning), ("big-kettle", SkillTypeName.MachineWar),
        ("runaway-kite", SkillTypeName.GodOfWind), ("the-blank", SkillTypeName.VoidCreature),
    ];
    const float AnnouncementDelay = 0.5f;

    MainMenuView view = null!;
    ControlUILoading controlUILoading = null!;
    UIResourceControl windows = null!;
    UnlockButtonControl unlocks = null!;
    bool isBehindWindow, isHeroHidden;
    NextFight next;

    public PanelController controllerPanel { get; private set; } = null!;
    public MenuEntries Entries { get; private set; } = null!;
    /// <summary>Raised when the player wants to return to the hero selection.</summary>
    public event Action? HeroSelectionRequested;

    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    MenuModules Modules => Stage.Service<MenuModules>();

    /// <summary>Whether there is something new that the player should see before his next fight.</summary>
    public bool HasNews => unlocks.HasNews || PopupNeeds.Instance.HasNewFeature || HasUnshownProgress;
    /// <summary>Whether a level-up or a new hero still has to be shown, because the last match was left too early.</summary>
    public static bool HasUnshownProgress => Hub.HasLevelBonus || Hub.HasUnlockedHeroToAnnounce;

    /// <summary>Whether no window of the menu is open. Popups that all scenes share don't count.</summary>
    public bool IsAllPopupClose => controllerPanel.currentWindow == TypeWindowInMainMenu.None;

    protected override void OnCreate()
    {
        view = Get<MainMenuView>()!;
        controllerPanel = Get<PanelController>()!;
        controlUILoading = new SceneObject("overlay", Object).Add<ControlUILoading>();
        Entries = new(view, controllerPanel);
        AddEntries();
        view.Ranks.Clicked += () => LeaderboardManager.Instance.TryShowLeaderboardUI();
        view.Plate.HeroSelection.Clicked += () => HeroSelectionRequested?.Invoke();
        windows = Object.Add<UIResourceControl>();
        unlocks = Object.Add<UnlockButtonControl>();
        unlocks.Add(view.BlackMarket, Feature.BlackMarket);
        unlocks.Add(view.Charms, Feature.Accessory);
        unlocks.Add(view.SideModes, Feature.Survival, Feature.TrickMode, Feature.Raid);
        unlocks.Add(view.Competitions, Feature.Ladder, Feature.PVP);
        Object.Add<MenuMessages>();
        Object.Add<BalanceUpdater>(keeper => keeper.MainMenuBar = view.Balances);
        this.RegisterListener(EventID.LevelUp, (_, _) =>
        {
            ShowHero();
            UpdateModesDot();
            Hub.CheckLevelUp();                            // rewards in the menu can raise the level, too
        });
        this.RegisterListener(EventID.ChangeEXP, (_, _) => ShowHero());
        this.RegisterListener(EventID.ChangeSoul, (_, _) => UpdateHeroesDot());
        this.RegisterListener(EventID.SpendMoney, (_, _) => ShowHero());           // the membership tier may have changed
        Entries.HasUnlocked = unlocks.HasNews;
        Modules.Each(guest => guest.Menu = Entries);
        Modules.Each(guest => guest.OnMenuOpened());
    }

    void AddEntries()
    {
        Entries.AddEntry(view.Plate, TypeWindowInMainMenu.PersonalRecord);
        Entries.AddExit(view.Plate.HeroSelection);
        Entries.AddEntry(view.Plate.Patron, TypeWindowInMainMenu.PremiumUser);
        Entries.AddEntry(view.List, TypeWindowInMainMenu.DailyQuestAchievement, dot: count => view.List.Waiting = count);
        Entries.AddEntry(view.DailyGifts, TypeWindowInMainMenu.Event, dot: count => view.DailyGifts.Waiting = count);
        Entries.AddEntry(view.Events, TypeWindowInMainMenu.LimitedEvent, inPlace: true, count => view.Events.Waiting = count);
        Entries.AddEntry(view.News, TypeWindowInMainMenu.NewFeed, dot: count => view.News.Waiting = count);
        Entries.AddEntry(view.Shop, TypeWindowInMainMenu.Shop, dot: count => view.Shop.Waiting = count);
        Entries.AddEntry(view.BlackMarket, TypeWindowInMainMenu.BlackMarket, dot: count => view.BlackMarket.Waiting = count);
        Entries.AddEntry(view.SideModes, TypeWindowInMainMenu.Mode, dot: count => view.SideModes.Waiting = count);
        Entries.AddEntry(view.Competitions, TypeWindowInMainMenu.ArenaMode, dot: count => view.Competitions.Waiting = count);
        Entries.AddEntry(view.Gear, TypeWindowInMainMenu.Update);
        Entries.AddEntry(view.Skills, TypeWindowInMainMenu.Skill);
        Entries.AddEntry(view.Charms, TypeWindowInMainMenu.Accessories, inPlace: true);
        Entries.AddEntry(view.Wardrobe, TypeWindowInMainMenu.Costume);
        Entries.AddEntry(view.Album, TypeWindowInMainMenu.Collection, inPlace: true);
        Entries.AddEntry(view.Friends, TypeWindowInMainMenu.FriendsLeaderboard);
        Entries.AddEntry(view.Community, TypeWindowInMainMenu.Facebook);
        Entries.AddEntry(view.Account, TypeWindowInMainMenu.Login, inPlace: true);
        Entries.AddEntry(view.NextStage, TypeWindowInMainMenu.MapSelect);
        view.SideModes.Clicked += SelectModeByDoor;
        view.NextStage.Clicked += ShowNextStage;
    }

    protected override void OnStart()
    {
        view.ShowLand(Land);
        ShowHero();
        ShowNext();
        UpdateModesDot();
        UpdateHeroesDot();
        if (Hub.HasLevelBonus) Hub.CheckLevelUp();              // the last match may have paid experience after its result
        if (Hub.HasUnlockedHeroToAnnounce) After(AnnouncementDelay, AnnounceUnlockedHero, AnnouncementDelay);
        view.Line.Arrange();
        view.PlayEntrance();
        Modules.Each(guest => guest.UpdateDots());
    }

    protected override void OnUpdate()
    {
        Entries.UpdateDots();
        var focus = Stage.Service<WidgetInput>().Focus;
        if (focus.Widget == null && Entries.IsSeen) focus.Set(view.NextStage);             // Enter leads to the next fight
        if (isHeroHidden != windows.IsHeroReplaced) view.HideHero(isHeroHidden = !isHeroHidden);
        if (isBehindWindow == windows.IsFullWindowOpen) return;
        isBehindWindow = !isBehindWindow;
        view.HideContent(isBehindWindow);
        if (isBehindWindow) return;
        ShowHero();                                        // his costume may have changed
        ShowNext();
        Modules.Each(guest => guest.UpdateDots());                // visited windows lose their red dots
    }

    // ---- content

    /// <summary>Returns the map that the background shows: on the highest difficulty with a won first stage, the last such map.</summary>
    public static int GetLayerBg()
    {
        for (int i = UtilityGame.listTypeMap.Count - 1; i >= 0; i--)
            for (int map = Maps.NumberMap - 1; map >= 0; map--)
                if (Maps.IsCompletedStage(UtilityGame.listTypeMap[i], map, 0)) return map;
        return 0;
    }

    /// <summary>Name of the scenery of that map.</summary>
    public static string Land => Maps.listAllMap[GetLayerBg()].land;

    void ShowHero()
    {
        if (Hub.currentDataPlayer is not { } record) return;
        var numbers = Hub.GetHeroStat()!;
        view.Plate.Show(Hub.selectedHeroId, record.Name ?? "", Hub.HeroLv.UILevel, Hub.HeroLv.GetPercentExp(),
            numbers[StatType.PhysicalDamage], numbers[StatType.PhysicalDefense], numbers[StatType.Health]);
        var tier = Hub.GetMaxPremiumUser();
        view.Plate.ShowPatron(tier != TypePremiumUser.None ? UtilityGame.GetLocalizeMember(tier)
            : Entries.IsIntroduced(TypeWindowInMainMenu.PremiumUser) ? Localize.GetLocalizedString("premium_user") : null);
        view.Hero.ShowOwn();
        var (companion, call) = companions[Hub.selectedHeroId];
        bool comes = record.skillData.Exists(skill =>
            skill.isEquip && ObjectDataManager.Instance.GetSkillData(Hub.selectedHeroId, skill.indexSkill).typeName == call);
        view.ShowPet(comes ? companion : null, ObjectDataManager.Instance.skillCollection.GetSkill(call).Name);
    }

    /// <summary>Shows a red dot if there is an unlocked mode that this hero has never played, or if no raid was ever won.</summary>
    void UpdateModesDot()
    {
        bool isNew = ControlUIMode.IsNew(ModeChooserView.Survival) || ControlUIMode.IsNew(ModeChooserView.Theatre) || ControlUIMode.IsNew(ModeChooserView.Raids);
        Entries.SetDot(TypeWindowInMainMenu.Mode, isNew ? -1 : 0);
    }

    /// <summary>Introduces a new hero who wasn't shown after the last match. Called repeatedly until the menu is free.</summary>
    void AnnounceUnlockedHero()
    {
        if (!Entries.IsSeen || controllerPanel.OpensSoon || controllerPanel.IsRevealingBuilding || Hub.HasLevelBonus)
            return;
        CancelTimer(nameof(AnnounceUnlockedHero));
        if (Hub.TakeUnlockedHeroToAnnounce() is { } hero) PopupManager.Instance.Popup<ControlUIUnlockHero>().Init(hero);
    }

    /// <summary>Shows a red dot on the way to the hero selection if a new hero can join.</summary>
    void UpdateHeroesDot() => Entries.SetDot(TypeWindowInMainMenu.None, HeroOffers.HasNew ? -1 : 0);

    void ShowNext()
    {
        Maps.SetMapProcess();
        next = NextFight.For(Hub.GetBattlePoint());
        var name = next.Level == TypeLevelMap.Normal
            ? Localize.GetLocalizedString($"stage_name_{next.Map}_{next.StageId}")
            : UtilityGame.GetLocalizeTypeLevelMap(next.Level);
        view.ShowNext($"{next.Map + 1}-{next.StageId + 1}", name, next.Stars, next.Level);
    }

    /// <summary>The building has three painted doors: a click on one of them selects its mode.</summary>
    void SelectModeByDoor()
    {
        const float theatre = 0.32f, raids = 0.67f;
        var input = Stage.Service<Input>();
        var house = view.SideModes;
        if (!input.PointerReleased || controllerPanel.GetPanelControl<ControlUIMode>(TypeWindowInMainMenu.Mode) is not { } doors)
            return;
        float share = (house.Object.ToLocal(input.Pointer).X - house.Area.X) / house.Width;
        doors.SelectUnlocked(share < theatre ? ModeChooserView.Survival : share < raids ? ModeChooserView.Theatre : ModeChooserView.Raids);
    }

    /// <summary>Opens the stage that the button names, over the map. In the tutorial the player finds the first stage himself.</summary>
    void ShowNextStage()
    {
        if (!PopupNeeds.Instance.IsTutorialPlaying || Maps.IsCompletedStage(TypeLevelMap.Normal, 0, 0))
            Open(next);
    }

    public void Open(NextFight fight)
    {
        if (controllerPanel.currentWindow == TypeWindowInMainMenu.None) controllerPanel.OpenPopupAndKeepParent(TypeWindowInMainMenu.MapSelect);
        controllerPanel.GetPanelControl<IStageMapWindow>(TypeWindowInMainMenu.MapSelect)?.ShowStage(fight.Level, fight.Map, fight.StageId);
    }

    void ILocalized.OnLocalize()
    {
        if (!IsActive) return;
        ShowHero();
        ShowNext();
    }

    // ---- leaving the menu

    /// <summary>Covers the screen until the next scene is loaded.</summary>
    public void TurnOnLoading() => controlUILoading.TurnOnLoading();
    public void TurnOffLoading() => controlUILoading.TurnOffLoading();
}
