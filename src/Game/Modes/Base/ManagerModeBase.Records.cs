using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>What a match takes from the player's records, and gives to them.</summary>
public abstract partial class ManagerModeBase
{
    protected static GameManager Hub => GameManager.Instance;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Nothing of this match counts.</summary>
    public bool isTryingHero => Mode == TypeMode.TryingHero;
    public static bool IsTutorialPlaying => ProfileNeeds.Instance.IsTutorialPlaying;
    /// <summary>The strength of bosses in the first match of all.</summary>
    public virtual DataLevelConfig? TutorialBoss => null;

    // ---- the hero

    /// <summary>Hands the hero's level to the profile.</summary>
    protected void SaveDataPlayerInGamePlay()
    {
        if (!isTryingHero) Hub.UpdateLevelPlayer(mController.Level.Lv, (int)mController.Level.ExpCurrent);
    }

    Sprite? SkillIcon(int index) =>
        mController.skillController.GetSkill(index)?.SkillBase is { Icon.Length: > 0 } skill ? Atlas.Get(skill.Icon) : null;

    // ---- the purse

    /// <summary>There was room for things when he came: then he finds some to the end, however full the bag gets.</summary>
    protected bool IsDropInGame => isDropInGame ??= !isTryingHero && Hub.dataPlayerCreated.Inventory.IsDropInGame;
    bool? isDropInGame;

    static bool Owns(TypeResourcesValue currency, int amount) => Wallet.CheckResource(TypeResources.Resources, (int)currency, amount);
    protected static bool CanPay(TypeResourcesValue currency, int amount) => Owns(currency, amount);
    protected static void Pay(TypeResourcesValue currency, int amount) => Wallet.SubResource(TypeResources.Resources, (int)currency, amount, true);

    /// <summary>Members get more of each material that they have found.</summary>
    public static int MaterialsFactor =>
        Math.Max(1, Data.premiumUserDatas.ElementAtOrDefault((int)GameCounter.Instance.LastPremiumUser)?.multiplierLootMaterials ?? 1);

    /// <summary>The seconds of this match that were not taken from the bought time yet.</summary>
    protected int UnpaidTime => TotalTimePlay - timeCharged;

    /// <summary>Takes the time that somebody else was paid to play, each second once.</summary>
    protected virtual void SubAutoTime()
    {
        Wallet.TotalTimeAuto = Math.Max(0, Wallet.TotalTimeAuto - UnpaidTime);
        timeCharged = TotalTimePlay;
    }

    /// <summary>Nobody plays by himself unless it was paid for.</summary>
    protected static void SetAutoStateMode()
    {
        if (!Hub.IsActiveAutoMode || !Hub.IsEnableAutoButton) Hub.isActivedAutoAttack = Hub.isActivedAutoSkill = false;
    }

    // ---- films

    /// <summary>False for whoever has paid to see no films, and as long as nobody has switched them on.</summary>
    public static bool IsCanShowAds => !Hub.removeAds && RemoteConfigValue.Instance.EnableIntensityAds();

    /// <summary>A film that nobody asked for, and what it pays.</summary>
    protected virtual void ShowAdmod()
    {
        const int paid = 5;
        if (Stage.IsQuitting || !IsCanShowAds || !AdsManager.Instance.ShowAdmod()) return;
        GameManager.Instance.isNotiReceiveSoulAds = true;
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, paid, true);
    }

    [Offered] public void AddResourceNoAds() => Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, Data.goldNoAds, true);

    // ---- what is counted

    public void AddUsedSkillTime(string skillId, int amount)
    {
        if (!isTryingHero) GameCounter.Instance.AddUsedSkillTime(skillId, amount);
    }

    /// <summary>After the fourth and the last stage of a land the menu may ask how the player likes the game.</summary>
    protected void ShowRate(int stageId)
    {
        isShowedRate = !Stage.Service<Settings>().Has(UtilityGame.RatedGame) && stageId is 3 or UtilityGame.MAX_STAGE_ID;
        if (isShowedRate) Hub.isShowRate = true;
    }
}
