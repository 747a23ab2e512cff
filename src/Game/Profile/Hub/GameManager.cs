using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Holds the player's data while the game runs: the account, the profile, the heroes and the current selection.</summary>
/// <remarks>Other classes change the records in place and save them through this class. Saving is cheap, so save after every relevant change.</remarks>
public sealed partial class GameManager : SingletonMonoDontDestroy<GameManager>
{
    public const string keyDayGriftVideo = "DayGriftVideo", keyCountGriftVideo = "CountGriftVideo", keyQuality = "QUALITY";
    const float MessageDelay = 0.5f;
    const string VideoSoulMessage = "receive_soul_for_the_ads";
    /// <summary>Prefix of the settings of heroes who were unlocked but not announced yet. The hero's id follows.</summary>
    const string NotIntroduced = "notIntroduced";

    public bool isTest;
    /// <summary>Switches the test mode on and off. Null if the game wasn't started as a developer.</summary>
    public Action? switchTest;
    /// <summary>Whether a hero is being tried out, or such a match is being prepared. Also true in the very first match.</summary>
    public bool isTryingHero;
    /// <summary>Whether the player bought the paid edition.</summary>
    public bool isBuyVersion;
    /// <summary>Whether this is the first launch of the game.</summary>
    public bool isFirstGame;
    public bool isNewPremiumUser = true;
    public Action? callRemoveAds;
    public Action<int>? purchaseHeroFinish;
    public bool removeAds;

    /// <summary>The selected hero: slot id, hero id, and index in the list of heroes.</summary>
    public int selectedSlotId, selectedHeroId, selectedSlotIndex;

    /// <summary>Missing amounts, for the offers that windows suggest.</summary>
    [PublicApi] public int deltaSoul, deltaStamina, deltaSkip, deltaCoin;
    public bool cdStamina;
    /// <summary>Whether the tutorial about adverts is due.</summary>
    public bool isNeedWatchAds;
    public bool isShowRate, isCheckedRetention, isFirstNoti;
    /// <summary>Whether a match showed an ad without being asked and paid for it. The next scene informs the player.</summary>
    public bool isNotiReceiveSoulAds;
    public bool isEndHaloweenEvent, isEndNoelEvent = true;
    /// <summary>Heroes whose unlock stage wasn't won when the game started. Those unlocked since then stay in the list until they are announced.</summary>
    public List<int> listLockHero = [];
    /// <summary>Membership tier for testing; -1 for the real one.</summary>
    public int premiumUserTest = -1;
    public SceneObject? debug;

    bool hasAccount, hasProfile;
    /// <summary>Localization key of a message for the player, shown in the next scene.</summary>
    string? pendingMessage;

    /// <summary>The account. Until the stored one is loaded, it is an empty one that is never saved.</summary>
    public DataAccount dataAccount { get; set { field = value; hasAccount = true; } }
    public DataCreatePlayer dataPlayerCreated { get; set { field = value; hasProfile = true; } }

    Settings Settings => Stage.Service<Settings>();
    static ObjectDataManager Data => ObjectDataManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    public GameManager()
    {
        dataAccount = new();
        dataPlayerCreated = new();
        hasAccount = hasProfile = false;
    }

    protected override void OnCreate()
    {
        className = nameof(GameManager);
        Stage.Scenes.Opened += OnSceneLoaded;
        if (SceneManager.Instance is { } scenes)
        {
            scenes.Leaving += RemoveAllCoroutines;
            scenes.CurrentHero = () => (selectedHeroId, currentDataPlayer?.activeSkinId ?? -1);
            scenes.HeroLevel = () => currentDataPlayer?.Level ?? 0;
            scenes.HeroGear = () => currentDataPlayer is { } hero ? (LookOf(hero.itemWeapon), LookOf(hero.itemArmor)) : default;
        }
        if (isTest) TurnOnDebug(true);
    }

    static int LookOf(DataItemEUEquip piece) => ObjectDataManager.Instance.equipmentCollection.GetDataLevel(piece.level)?.IconId ?? 0;

    protected override void OnDestroy() => Stage.Scenes.Opened -= OnSceneLoaded;

    protected override void OnStart()
    {
        removeAds = Settings.Has(UtilityGame.RemoveAds);
        Statistics.Instance.SetSlotLevelUserProperty(HeroLv.Lv);
        BeginDayOfGifts();
    }

    /// <summary>Registers the listeners again, because each scene has its own event bus.</summary>
    void OnSceneLoaded(string scene)
    {
        this.RegisterListener(EventID.SpendMoney, (_, _) => TrySetPremiumUser());
        this.RegisterListener(EventID.ChangeEXP, (_, _) => ExpChange());
        if (scene == nameof(NameScene.loadingScene)) return;
        if (isNotiReceiveSoulAds)
        {
            isNotiReceiveSoulAds = false;
            pendingMessage ??= VideoSoulMessage;
        }
        if (pendingMessage != null) this.StartDelayMethod(MessageDelay, ShowPendingMessage);
    }

    void ShowPendingMessage()
    {
        if (ProfileNeeds.Instance.IsTutorialPlaying)
        {
            if (pendingMessage == VideoSoulMessage) pendingMessage = null;         // other messages wait for the next scene
            return;
        }
        if (pendingMessage != null && ProfileNeeds.Instance.OpenNotification(Localize.GetLocalizedString(pendingMessage)))
            pendingMessage = null;
    }

    public void RemoveAllCoroutines() => StopSequences();

    public void TurnOnDebug(bool on)
    {
        if (on) debug?.Show();
        else debug?.Hide();
    }

    // ---- startup

    /// <summary>Loads all records and migrates data from older versions.</summary>
    public void LoadPlayerCreated()
    {
        Wallet.IsInitedDataPlayer = Wallet.IsInitedDataCharacter = false;      // the wallet may still contain previous data
        var shelf = RecordStore.Instance;
        shelf.Health = RecordHealth.Good;
        dataAccount = UtilityGame.LoadDataAccount(out bool isNewAccount);
        dataPlayerCreated = UtilityGame.LoadDataCreatePlayer(out var old);
        if (old.isNew) dataAccount.betData.isEnable = dataAccount.rewardAdsMain.isEnableVipSkip = false;
        else if (dataPlayerCreated.countVideoMainInDay > 0)
            (dataAccount.rewardAdsMain.countVideoMainInDay, dataPlayerCreated.countVideoMainInDay) = (dataPlayerCreated.countVideoMainInDay, 0);
        if (isNewAccount && !old.isNew && !dataPlayerCreated.isHasDataAccount) CheckConvertDataFeature();
        dataPlayerCreated.isHasDataAccount = true;
        CheckConvertInventory();
        CheckExistenceInventory();
        CheckConvertGameCounter();
        if (dataAccount.questData.allQuestState.Count == 0) ProfileNeeds.Instance.NewQuest();
        ProfileNeeds.Instance.InitQuest();
        Wallet.InitPlayer(old);
        foreach (var slot in dataPlayerCreated.listPlayerCreated) slot.dataPlayer = UtilityGame.LoadDataPlayer(slot.indexCreate);
        CheckWearInventory();
        CheckMergerSkin();
        CheckMergerPVE();
        RaiseFreeSlots(AccessoriesHelper.GetSlotInventoryUnlock(1));
        foreach (var slot in dataPlayerCreated.listPlayerCreated) RaiseFreeSlots(AccessoriesHelper.GetSlotInventoryUnlock(slot.LvPlayer + 1));
        SaveDataPlayerCreated();
        InitUnlockHero();
        if (shelf.Health == RecordHealth.Lost || Settings.Health == SettingsHealth.Lost) pendingMessage = "profile_lost";
        else if (shelf.Health == RecordHealth.Restored || Settings.Health == SettingsHealth.Restored) pendingMessage = "profile_restored";
    }

    void RaiseFreeSlots(int slots) => dataPlayerCreated.slotInventoryUnlockFree = Math.Max(dataPlayerCreated.slotInventoryUnlockFree, slots);

    /// <summary>Adjusts the number of free inventory slots to the level of the selected hero.</summary>
    public void CaculatorSlotInventory() => RaiseFreeSlots(AccessoriesHelper.GetSlotInventoryUnlock(HeroLv.Lv + 1));

    public void InitUnlockHero() => listLockHero =
    [
        .. Data.inAppPurchaseHero.purchaseHeroDatas
            .Where(hero => !hero.isUnlocked && dataPlayerCreated.GetStarStage(hero.IdMapUnlock, hero.IdStageUnlock) < 1
                || Settings.Has(NotIntroduced + hero.HeroId))
            .Select(hero => hero.HeroId),
    ];

    PurchaseHeroData? UnlockedHeroToAnnounce => Data.inAppPurchaseHero.purchaseHeroDatas.Find(hero => !hero.isUnlock && hero.isUnlocked
        && listLockHero.Contains(hero.HeroId) && !dataPlayerCreated.CheckUnlockCharacter(hero.HeroId));

    /// <summary>Whether a hero was unlocked by a stage and not announced yet.</summary>
    public bool HasUnlockedHeroToAnnounce => UnlockedHeroToAnnounce != null;

    /// <summary>Called after a won stage: stores that its hero has yet to be announced, in case the game ends before.</summary>
    public void SaveUnlockedHeroToAnnounce()
    {
        if (UnlockedHeroToAnnounce is { HeroId: var hero }) Settings.SetInt(NotIntroduced + hero, UtilityGame.TRUE);
    }

    /// <summary>Returns the newly unlocked hero and marks him as announced; null if there is none.</summary>
    public int? TakeUnlockedHeroToAnnounce()
    {
        if (UnlockedHeroToAnnounce is not { HeroId: var hero }) return null;
        listLockHero.Remove(hero);
        Settings.Remove(NotIntroduced + hero);
        return hero;
    }
}
