/*
 * Passes questions and orders from lower layers of the game on to the managers that can answer
 * them. GameParts provides GameProfileNeeds, SwitchedFacts and RoomLessonNeeds to the stage, while
 * ProfilePopupNeeds is the base of GamePopupNeeds. The classes keep no state: they look up the
 * managers at each call, so they can be created before the managers are initialized, but a member
 * may only be used once its manager exists.
 */
using Krelo.Charms;
using Krelo.Data;
using Krelo.Events;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.MatchUi;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Gives the Profile folder access to the folders above it.</summary>
sealed class GameProfileNeeds : ProfileNeeds
{
    public override TypeMode CurrentModePlay => ModeManager.Instance.CurrentModePlay;
    public override bool IsTutorialPlaying => TutorialUiManager.Instance.isPlaying;
    public override void NewQuest() => QuestManager.Instance.NewQuest();
    public override void InitQuest() => QuestManager.Instance.Init();
    /// <summary>
    /// Progress is counted twice, for the normal quests and for the winter quests; only the normal
    /// ones receive the target.
    /// </summary>
    public override void AddValueToQuest(QuestType type, int valueAdd, int target)
    {
        QuestManager.Instance.AddValueToQuest(type, valueAdd, target);
        WinterQuests.AddValueToQuest(type, valueAdd);
    }

    public override void CheckEventStage(TypeLevelMap typeMap, int mapId, int stageId)
    {
        if (ManagerFeatureMain.Instance is { } events) events.CheckEventStage(typeMap, mapId, stageId);        // null while the game is quitting
    }
    public override bool OpenNotification(string text) => PopupManager.Instance.OpenNotification(text);
    public override bool AnnounceTier(TypePremiumUser tier, string text) => NewTierPopup.TryShow(tier);
    /// <summary>Opening gifts, the window before a stage and windows over a match result count as popups, so that nothing interrupts them.</summary>
    public override bool IsAllPopupClose => PopupManager.Instance.IsAllPopupClose
        && PanelController.Instance is not ({ IsReceiving: true } or { currentWindow: TypeWindowInMainMenu.MapRequest })
        && ControlUIModeBase.controls is not { IsResultCovered: true };
    public override void OpenBonusLevelUp(int oldLevel, int newLevel, (int Stamina, int Soul) paid) =>
        PopupManager.Instance.OpenBonusLevelUp(oldLevel, newLevel, paid);
    public override bool IsBuyItemPopup => PopupManager.Instance.currentPopup == PopupType.BuyItem;
    public override bool isRestore => IAPManager.Instance.isRestore;
    public override void CallQueue() => IAPManager.Instance.CallQueue();
    public override IReadOnlyList<int> ListLimitedOfferPackAvailable => RemoteConfigValue.Instance.ListLimitedOfferPackAvailable;
}

/// <summary>Gives the tables access to the profile, and to values of the remote configuration.</summary>
sealed class SwitchedFacts : ProfileFacts
{
    public override int GetCurrentStepAchievement(AchievementCsv achievement) => AchievementManager.GetCurrentStepAchievement(achievement);
    public override bool EnableOldDropRateOld => RemoteConfigValue.Instance.EnableOldDropRateOld;
}

/// <summary>Gives the shared popups access to the wallet and to the player's hero.</summary>
class ProfilePopupNeeds : PopupNeeds
{
    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    public override long Owned(TypeResources kind, int id) => Wallet.GetCountItemByIdItem(kind, id);

    /// <summary>
    /// Takes the price only if the wallet can pay it; otherwise nothing is subtracted and the
    /// result is false. Item holds an int, so the amount is limited before the cast: 3,000,000,000
    /// becomes 2,147,483,647 instead of wrapping to a negative price.
    /// </summary>
    public override bool Spend(TypeResources kind, int id, long amount)
    {
        var price = new Item(kind, id, (int)Math.Min(amount, int.MaxValue));
        return Wallet.CheckResource(price) && Wallet.SubResource(price, save: true);
    }

    public override void Dress(Figure figure) => figure.DressAsCurrentHero();

    public override HeroStrength StrengthNow(float more = 0) => StrengthAt(Hub.HeroLv.Lv, more);

    public override HeroStrength StrengthAt(int level, float more = 0)
    {
        // GetHeroStat may return null; the strength then comes from the table row of the selected
        // hero below.
        if (Hub.GetHeroStat(level, more) is { } numbers)
            return new(numbers[StatType.PhysicalDamage], numbers[StatType.PhysicalDefense], numbers[StatType.Health]);
        // The row depends on hero and level alone, so "more" has no influence here. The casts drop
        // fractions: 12.9 counts as 12.
        var row = ObjectDataManager.Instance.GetHeroDataLevel(Hub.selectedHeroId, level);
        return new((int)row.Attack, (int)row.Def, (int)row.HpMax);
    }

    public override bool IsTutorialPlaying => TutorialUiManager.Instance.isPlaying;
    public override bool IsTutorialWanted => TutorialUiManager.Instance.IsRunningOrDue;
    public override bool HasNewFeature => TutorialUiManager.Instance.IsUpgradeTutorialDue;
    public override void GoBackInTutorial() => TutorialUiManager.Instance.GoBack();
}

/// <summary>Gives the tutorials access to equipment, skills and charms.</summary>
sealed class RoomLessonNeeds : LessonNeeds
{
    /// <summary>
    /// Only the first piece of equipment counts here, so the list must not be empty.
    /// </summary>
    public override bool CanUpdateEquipment => EquipmentStat.All[0].CanUpgradeWithGold;
    /// <summary>
    /// True if at least one unfinished piece is ready for the hero, but no piece can be upgraded
    /// with gold. With one finished piece and one ready piece that costs too much, the result is
    /// true; if all pieces are finished, it is false, because there is nothing to spend gold on.
    /// </summary>
    public override bool IsShortOfGold => EquipmentStat.All.Any(piece => piece is { IsFinished: false, IsHeroReady: true })
        && !EquipmentStat.All.Any(piece => piece.CanUpgradeWithGold);
    /// <summary>
    /// The pattern looks at the second entry and skips the first. With fewer than two entries it
    /// doesn't match, so the result is false without an index error.
    /// </summary>
    public override bool CanLearnFirstSkill => SkillTree.Instance.ListSkillPlayer is [_, { IsEquip: false, CanUpgradeWithGold: true }, ..];
    public override bool CanCombineCharms => CombineAccessoryController.HasPair();
    /// <summary>
    /// WhyNot returns null if nothing prevents wearing a charm. A single charm with an objection
    /// makes this false, and an empty list makes it true.
    /// </summary>
    public override bool CanWear =>
        ResourcesUtil.Instance.GetResourceAccessory().TrueForAll(charm => Wearing.WhyNot(AccessoriesHelper.GetAccessoryData(charm.idItem)) == null);
}
