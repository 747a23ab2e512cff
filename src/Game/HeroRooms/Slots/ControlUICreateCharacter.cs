using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Creates a new hero: the player looks at the five heroes, tries or buys a locked one, enters a name and starts the game.</summary>
public sealed class ControlUICreateCharacter : Component, ILocalized
{
    /// <summary>Prefix of the settings keys that mark a hero as tried.</summary>
    public const string keyCheckTryHero = "TRYHERO";

    NewHeroView view = null!;
    PurchaseHeroData? dataIap;

    /// <summary>Index of the displayed hero in the row of portraits.</summary>
    public DataIndex playerDataIndex { get; } = new();
    /// <summary>Index of the skill whose description is shown.</summary>
    public DataIndex skillDataIndex { get; } = new();

    public int heroId => UtilityGame.GetHeroId(playerDataIndex.Index);
    string keySaveHero => keyCheckTryHero + heroId;
    /// <summary>The displayed hero hasn't been tried yet.</summary>
    [PublicApi] public bool isTryFree => !Stage.Service<Settings>().Has(keySaveHero);

    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static SelectCharacterManager Manager => SelectCharacterManager.Instance!;

    protected override void OnCreate()
    {
        view = Object.Add<NewHeroView>();
        view.Picked += hero => playerDataIndex.Index = UtilityGame.GetIndexHero(hero);
        for (int i = 0; i < view.Skills.Count; i++)
        {
            int index = i;
            view.Skills[i].Clicked += () => ChooseSkill(index);
        }
        view.Back.Clicked += Manager.BackButton;
        view.RandomName.Clicked += OnClickRandomButton;
        view.NameField.Submitted += _ => Next();
        view.Create.Clicked += Next;
        view.RandomName.AcceptsTyping = view.Create.AcceptsTyping = true;
        view.Try.Clicked += OnClickTry;
        view.BuyForMoney.Clicked += OnClickBuyIap;
        view.BuyForSoul.Clicked += OnClickBuySoul;
        view.Balances.MoreWanted += _ =>
        {
            PopupManager.Instance.UpdateBuyItems(0, "", TypeTabShop.Soul);         // opened from the wallet, so no amount is missing
            PopupManager.Instance.OpenBuyItems();
        };
        playerDataIndex.changeIndex += OnHeroChanged;
        this.RegisterListener(EventID.ChangeSoul, (_, _) =>
        {
            ShowBalance();
            if (Manager.createWindow.IsShown) CheckInappCharacter();           // the hero may have become affordable
        });
    }

    protected override void OnEnable()
    {
        Hub.purchaseHeroFinish = BuyCompleteHero;
        view.Back.Object.Show(Manager.HasSlots);
        OnHeroChanged();
    }

    protected override void OnDisable()
    {
        if (!Stage.IsQuitting && Hub.purchaseHeroFinish == BuyCompleteHero) Hub.purchaseHeroFinish = null;
    }

    void ILocalized.OnLocalize()
    {
        if (IsActive) UpdateInfoCharacter();
    }

    // ---- displayed hero

    void OnHeroChanged()
    {
        if (!IsActive) return;
        skillDataIndex.Index = 0;
        UpdateInfoCharacter();
        var statistics = AnalyticManager.Instance;
        statistics.LogEventUserBehaviour(FireBaseManager.Instance.EventCreateCharView, heroId);
        if (!Manager.HasSlots) statistics.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, "NEWUSER_ClickHero_" + heroId);
    }

    public void UpdateInfoCharacter()
    {
        var level = Tables.GetHeroDataLevel(heroId, level: 0);
        HeroOffers.MarkViewed(heroId);
        for (int hero = 0; hero < UtilityGame.MAX_HERO; hero++) view.ShowFace(hero, IsOpen(hero), HeroOffers.IsNew(hero));
        view.ShowHero(heroId, IsOpen(heroId), level.ToBars());
        view.ShowSkills(heroId, [.. HeroUi.OwnSkills.Select(node => Tables.GetSkillData(heroId, node).skillId)]);
        ShowSkill(performs: false);
        ShowBalance();
        CheckInappCharacter();
    }

    void ShowBalance() => view.Balances.Show(TypeResourcesValue.Soul, Wallet.GetResourceSoul());

    void ChooseSkill(int index)
    {
        skillDataIndex.Index = index;
        ShowSkill(performs: true);
    }

    void ShowSkill(bool performs)
    {
        var skill = Tables.GetSkill<Skill>(heroId, HeroUi.OwnSkills[skillDataIndex.Index])!;
        view.ShowSkill(skillDataIndex.Index, skill.Name, HeroUi.DescriptionOf(heroId, skill), performs ? skill.TypeName.ToString() : null);
    }

    // ---- price and availability

    static PurchaseHeroData? OfferOf(int hero) => Tables.inAppPurchaseHero.purchaseHeroDatas.Find(offer => offer.HeroId == hero);

    /// <summary>The player owns the hero, or the hero doesn't need to be unlocked by winning a stage.</summary>
    static bool IsOpen(int hero) => Hub.dataPlayerCreated.CheckUnlockCharacter(hero) || OfferOf(hero) is not { isUnlocked: false };

    /// <summary>Shows what the displayed hero requires: only a name, a purchase, or a stage that must be won first.</summary>
    public void CheckInappCharacter()
    {
        dataIap = OfferOf(heroId);
        if (dataIap is not { } offer || offer is { PriceDola: "", PriceGem: "", isUnlocked: true } || Hub.dataPlayerCreated.CheckUnlockCharacter(heroId))
        {
            view.OfferFree(Localize.GetLocalizedString("name_your_hero"));
            FocusNext(view.NameField.Text == "" ? view.RandomName : view.Create);
        }
        else if (!offer.isUnlocked) view.OfferClosed(offer.TextUnlock);
        else
        {
            view.OfferForSale(Shown(offer.PriceDola), Shown(offer.PriceBeforeSalePrice),
                offer.Gem > 0
                    ? Price.In(TypeResourcesValue.Soul, offer.Gem, Wallet.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, offer.Gem))
                    : null);
            FocusNext(view.Try);
        }

        static string? Shown(string price) => price == "" ? null : price;
    }

    /// <summary>Moves the keyboard focus to the next step, unless a window is open or the player is moving along the portraits with the keyboard.</summary>
    void FocusNext(Widget next)
    {
        var widgetInput = Stage.Service<WidgetInput>();
        if (widgetInput.FrontWindow == null && !(widgetInput.Focus.IsShown && view.IsFace(widgetInput.Focus.Widget)))
            widgetInput.Focus.Set(next);
    }

    public void OnClickBuyIap()
    {
        if (dataIap is { PriceCsv: > 0, keyIap: not "" } offer) PurchaseService.Instance.Buy(offer);
    }

    public void OnClickBuySoul()
    {
        if (dataIap is not { Gem: > 0 } offer) return;
        var price = new Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, offer.Gem);
        if (Wallet.CheckResource(price))
            PopupManager.Instance.OpenNotification($"{UtilityGame.Format(Localize.GetLocalizedString("hero_ask"), Tables.GetHero(offer.HeroId).Name, offer.Gem)} {UtilityGame.GetSymbolItem(TypeResourcesValue.Soul)}",
                () => { if (Wallet.CheckResource(price)) Wallet.BuyItembyIngameMoneySuccess(offer, price); }, isYesNo: true);
        else PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, offer.Gem);
    }

    /// <summary>Called after the purchase of a hero: shows the welcome popup and refreshes the page.</summary>
    public void BuyCompleteHero(int heroId)
    {
        PopupManager.Instance.Popup<HeroWelcomePopup>().Show(heroId, () => { if (heroId == this.heroId && IsActive) view.Preview.PlayAttack(); });
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.BuyPackage);
        UpdateInfoCharacter();
        if (heroId == this.heroId) view.Preview.Celebrate();
    }

    /// <summary>Starts the trial stage with the displayed hero.</summary>
    public void OnClickTry()
    {
        if (Manager.IsLeaving || !Stage.Scenes.Has(nameof(NameScene.gameplayHeroTryingMode)))
            return;
        Hub.isTryingHero = true;
        DataSceneManager.Instance.SaveDataHeroTrying(heroId);
        Manager.LoadScene(NameScene.gameplayHeroTryingMode);
        Stage.Service<Settings>().SetInt(keySaveHero, 1);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventTryHero, heroId);
    }

    // ---- name

    /// <summary>Typing while the focus is on the name generator or on the start button writes into the name field.</summary>
    protected override void OnUpdate()
    {
        var input = Stage.Service<Input>();
        var focus = Stage.Service<WidgetInput>().Focus;
        if (input.Typed == "" && input.Composition == "" || focus.Widget != view.RandomName && focus.Widget != view.Create)
            return;
        focus.Set(view.NameField);
        view.NameField.Insert(input.Typed);
    }

    public void OnClickRandomButton()
    {
        view.NameField.Text = UtilityGame.Format(Localize.GetLocalizedString("dice_name"), Draw("dice_first_names"), Draw("dice_last_names"));
        FocusNext(view.Create);

        static string Draw(string names)
        {
            var all = Localize.GetLocalizedString(names).Split(", ");
            return all[RandNumber.Random(0, all.Length)];
        }
    }

    /// <summary>Creates the hero and goes to the main menu. Without a name, asks for one.</summary>
    public void Next()
    {
        var name = view.NameField.Text;
        if (string.IsNullOrWhiteSpace(name))
        {
            FocusNext(view.RandomName);                            // focus after the notification is closed
            PopupManager.Instance.OpenNotification(UtilityGame.NotificationInputName);
            return;
        }
        if (Manager.IsLeaving || !Stage.Scenes.Has(nameof(NameScene.mainMenu))) return;
        CreatePlayer(heroId, name);
        GameCounter.Instance.allTimeCounterData.Begin();
        GameCounter.Instance.SaveAllTimeCounterData();
        Manager.PlayGamePlayer(Manager.dataCreatePlayerInfos.Count - 1);
    }

    void CreatePlayer(int characterId, string namePlayer)
    {
        if (!Hub.dataPlayerCreated.CheckUnlockCharacter(characterId)) Hub.dataPlayerCreated.UnLockCharacter(characterId);
        Hub.CreateHero(characterId, namePlayer);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventCreateCharCreate, Manager.dataCreatePlayerInfos.Count, characterId);
    }
}
