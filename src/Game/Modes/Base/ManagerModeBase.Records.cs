using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Access of the match to the player's stored data.</summary>
public abstract partial class ManagerModeBase
{
    protected static GameManager Hub => GameManager.Instance;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>True in a trial of a hero: nothing of the match is saved.</summary>
    public bool isTryingHero => Mode == TypeMode.TryingHero;
    public static bool IsTutorialPlaying => ProfileNeeds.Instance.IsTutorialPlaying;
    /// <summary>Stats of the bosses in the tutorial match; null in other matches.</summary>
    public virtual DataLevelConfig? TutorialBoss => null;

    // ---- the hero

    /// <summary>Stores the hero's level and experience in the profile.</summary>
    protected void SaveDataPlayerInGamePlay()
    {
        if (!isTryingHero) Hub.UpdateLevelPlayer(mController.Level.Lv, (int)mController.Level.ExpCurrent);
    }

    Sprite? SkillIcon(int index) =>
        mController.skillController.GetSkill(index)?.SkillBase is { Icon.Length: > 0 } skill ? Atlas.Get(skill.Icon) : null;

    // ---- the purse

    /// <summary>Whether enemies drop items. It is decided once per match, so that a bag that fills up later doesn't end the drops.</summary>
    protected bool IsDropInGame => isDropInGame ??= !isTryingHero && Hub.dataPlayerCreated.Inventory.IsDropInGame;
    bool? isDropInGame;

    static bool Owns(TypeResourcesValue currency, int amount) => Wallet.CheckResource(TypeResources.Resources, (int)currency, amount);
    protected static bool CanPay(TypeResourcesValue currency, int amount) => Owns(currency, amount);
    protected static void Pay(TypeResourcesValue currency, int amount) => Wallet.SubResource(TypeResources.Resources, (int)currency, amount, save: true);

    /// <summary>Factor for all materials that are found; above 1 for members.</summary>
    public static int MaterialsFactor =>
        Math.Max(1, Data.premiumUserDatas.ElementAtOrDefault((int)GameCounter.Instance.LastPremiumUser)?.multiplierLootMaterials ?? 1);

    /// <summary>Seconds of this match that weren't subtracted from the bought auto-play time yet.</summary>
    protected int UnchargedAutoTime => TotalTimePlay - autoTimeCharged;

    /// <summary>Subtracts the played time from the bought auto-play time, each second once.</summary>
    protected virtual void SubAutoTime()
    {
        Wallet.TotalTimeAuto = Math.Max(0, Wallet.TotalTimeAuto - UnchargedAutoTime);
        autoTimeCharged = TotalTimePlay;
    }

    /// <summary>Switches auto-play off if it isn't available to the player.</summary>
    protected static void SetAutoStateMode()
    {
        if (!Hub.IsActiveAutoMode || !Hub.IsEnableAutoButton) Hub.isActivedAutoAttack = Hub.isActivedAutoSkill = false;
    }

    // ---- ads

    /// <summary>False if the player has paid for the removal of ads, or if the remote configuration disables them.</summary>
    public static bool IsCanShowAds => !Hub.removeAds && RemoteConfigValue.Instance.EnableIntensityAds();

    /// <summary>Shows an interstitial ad and pays the player souls for it.</summary>
    protected virtual void ShowAdmod()
    {
        const int paid = 5;
        if (Stage.IsQuitting || !IsCanShowAds || !AdsManager.Instance.ShowAdmod()) return;
        GameManager.Instance.isNotiReceiveSoulAds = true;
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, paid, save: true);
    }

    [PublicApi] public void AddResourceNoAds() => Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, Data.goldNoAds, save: true);

    // ---- statistics

    public void AddUsedSkillTime(string skillId, int amount)
    {
        if (!isTryingHero) GameCounter.Instance.AddUsedSkillTime(skillId, amount);
    }

    /// <summary>Lets the menu ask for a rating of the game after the fourth and the last stage of a map.</summary>
    protected void ShowRate(int stageId)
    {
        isShowedRate = !Stage.Service<Settings>().Has(UtilityGame.RatedGame) && stageId is 3 or UtilityGame.MAX_STAGE_ID;
        if (isShowedRate) Hub.isShowRate = true;
    }
}
