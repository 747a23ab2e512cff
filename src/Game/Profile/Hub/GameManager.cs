using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Keeps the player's state for as long as the game runs: the account, the profile, its heroes, and which of them plays.</summary>
/// <remarks>Everybody changes the records in place and asks for a save here. A save costs the game next to nothing, so ask whenever something counts.</remarks>
public sealed partial class GameManager : SingletonMonoDontDestroy<GameManager>
{
    public const string keyDayGriftVideo = "DayGriftVideo", keyCountGriftVideo = "CountGriftVideo", keyQuality = "QUALITY";
    const float RestBeforeNews = 0.5f;
    const string SoulForFilms = "receive_soul_for_the_ads";

    public bool isTest;
    /// <summary>Turns the test mode on and off. Only makers have it: whoever starts the game as a player has none.</summary>
    public Action? switchTest;
    /// <summary>A hero is only being tried, or that match is being prepared; so it is in the very first match.</summary>
    public bool isTryingHero;
    /// <summary>The edition that was paid for once.</summary>
    public bool isBuyVersion;
    /// <summary>The game runs for the very first time.</summary>
    public bool isFirstGame;
    public bool isNewPremiumUser = true;
    public Action? callRemoveAds;
    public Action<int>? purchaseHeroFinish;
    public bool removeAds;

    /// <summary>The selected hero: his id, which of the five he is, and his place in the list.</summary>
    public int selectedSlotId, selectedHeroId, selectedSlotIndex;

    /// <summary>What the windows offer when something is missing.</summary>
    [Offered] public int deltaSoul, deltaStamina, deltaSkip, deltaCoin;
    public bool cdStamina;
    public bool isNeedWatchAds, isShowRate, isCheckedRetention, isFirstNoti;
    /// <summary>A match showed a film of its own accord and paid for it: the next scene tells the player.</summary>
    public bool isNotiReceiveSoulAds;
    public bool isEndHaloweenEvent, isEndNoelEvent = true;
    /// <summary>The heroes who wait behind a stage that was not won yet, and whoever has come forward but was not met.</summary>
    public List<int> listLockHero = [];
    /// <summary>In a test build, 0 or more is the tier of membership.</summary>
    public int premiumUserTest = -1;
    public SceneObject? debug;

    bool hasAccount, hasProfile;
    /// <summary>What the next scene tells the player.</summary>
    string? news;

    /// <summary>The account. A fresh one stands here, and is never saved, until the stored one was loaded.</summary>
    public DataAccount dataAccount { get; set => (field, hasAccount) = (value, true); }
    public DataCreatePlayer dataPlayerCreated { get; set => (field, hasProfile) = (value, true); }

    Settings Settings => Stage.Service<Settings>();
    static ObjectDataManager Data => ObjectDataManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    public GameManager()
    {
        (dataAccount, dataPlayerCreated) = (new(), new());
        hasAccount = hasProfile = false;
    }

    protected override void OnCreate()
    {
        className = nameof(GameManager);
        Stage.Scenes.Opened += OnSceneLoaded;
        if (SceneManager.Instance is { } scenes)
        {
            scenes.Leaving += RemoveAllCoroutines;
            scenes.WhoGoes = () => (selectedHeroId, currentDataPlayer?.activeSkinId ?? -1);
            scenes.HisLevel = () => currentDataPlayer?.Level ?? 0;
            scenes.HisGear = () => currentDataPlayer is { } hero ? (LookOf(hero.itemWeapon), LookOf(hero.itemArmor)) : default;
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

    /// <summary>Each scene has a bus of its own.</summary>
    void OnSceneLoaded(string scene)
    {
        this.RegisterListener(EventID.SpendMoney, (_, _) => TrySetPremiumUser());
        this.RegisterListener(EventID.ChangeEXP, (_, _) => ExpChange());
        if (scene == nameof(NameScene.loadingScene)) return;
        if (isNotiReceiveSoulAds)
        {
            isNotiReceiveSoulAds = false;
            news ??= SoulForFilms;
        }
        if (news != null) this.StartDelayMethod(RestBeforeNews, TellNews);
    }

    void TellNews()
    {
        if (ProfileNeeds.Instance.IsTutorialPlaying)
        {
            if (news == SoulForFilms) news = null;         // other news waits for the next scene
            return;
        }
        if (news != null && ProfileNeeds.Instance.OpenNotification(Localize.GetLocalizedString(news))) news = null;
    }

    public void RemoveAllCoroutines() => StopSequences();

    public void TurnOnDebug(bool on)
    {
        if (on) debug?.Show();
        else debug?.Hide();
    }

    // ---- the start

    /// <summary>Loads everything, and brings what older versions stored into today's form.</summary>
    public void LoadPlayerCreated()
    {
        Wallet.IsInitedDataPlayer = Wallet.IsInitedDataCharacter = false;      // it still holds what was loaded before
        var shelf = RecordShelf.Instance;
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
        if (shelf.Health == RecordHealth.Lost || Settings.Health == SettingsHealth.Lost) news = "profile_lost";
        else if (shelf.Health == RecordHealth.Restored || Settings.Health == SettingsHealth.Restored) news = "profile_restored";
    }

    void RaiseFreeSlots(int slots) => dataPlayerCreated.slotInventoryUnlockFree = Math.Max(dataPlayerCreated.slotInventoryUnlockFree, slots);

    /// <summary>The bag grows with the level of the hero who plays.</summary>
    public void CaculatorSlotInventory() => RaiseFreeSlots(AccessoriesHelper.GetSlotInventoryUnlock(HeroLv.Lv + 1));

    public void InitUnlockHero() => listLockHero =
    [
        .. Data.inAppPurchaseHero.purchaseHeroDatas
            .Where(hero => !hero.isUnlocked && dataPlayerCreated.GetStarStage(hero.IdMapUnlock, hero.IdStageUnlock) < 1)
            .Select(hero => hero.HeroId),
    ];

    PurchaseHeroData? Newcomer => Data.inAppPurchaseHero.purchaseHeroDatas.Find(hero => !hero.isUnlock && hero.isUnlocked
        && listLockHero.Contains(hero.HeroId) && !dataPlayerCreated.CheckUnlockCharacter(hero.HeroId));

    /// <summary>A hero's stage was won, and nobody has met him yet.</summary>
    public bool HasNewcomer => Newcomer != null;

    /// <summary>He comes forward, once.</summary>
    public int? MeetNewcomer()
    {
        if (Newcomer is not { HeroId: var hero }) return null;
        listLockHero.Remove(hero);
        return hero;
    }
}
