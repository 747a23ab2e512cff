/*
 * Lets the player start a level challenge with a hero and claim rewards for the levels reached
 * while it runs. LevelChallenges supplies the rules, and Account.dataEventLevelChallenges keeps
 * the records, also those of ended challenges. SelectHero fills the whole page for one hero and
 * sets `shown` and `currentHeroIndex`, on which the later clicks rely. A click on the start button
 * goes through ChallengesOnClick, which asks first, to StartChallenge or to the character
 * selection.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Event with rewards for the levels that a hero reaches.</summary>
sealed class ControlTabLimitedEventLevel : EventTab<LevelChallengePage>, ILimitedEvent
{
    const string KeyRule = "Rule_Event_Level_Challenges";

    /// <summary>
    /// Negative until a hero has been shown. InitData then takes the hero of the running challenge,
    /// or else the selected hero; afterwards it keeps the last choice.
    /// </summary>
    int currentHeroIndex = -1;
    EventLevelChallengesRewardData[] shown = [];

    static Settings Settings => Stage.Current.Service<Settings>();

    public (string Icon, string Name) TabLabel => ("growth", "event_level_up_challenge_title");
    public LimitedEventRecord Record => Account.dataEventLevelChallenges;
    public ref bool SeenFlag(DataDailyLocal day) => ref day.wasNotiLimitedEventLevelChallenges;
    public int Waiting => LevelChallenges.Waiting;
    public bool CanStartChallenge => LevelChallenges.CanStartAny;
    public bool IsWorthACard => false;                     // it doesn't need attention from the main menu

    /// <summary>
    /// Both a replacement and a new start end the challenges, so that none carries over into the
    /// next run.
    /// </summary>
    public void OnReplaced() => OnEnded();
    public void OnStarted(bool isFirst) => OnEnded();
    public void OnVisit() => Account.dataEventLevelChallenges.Resume();

    /// <summary>Ends the running challenge with the event, after storing the level reached so far.</summary>
    public void OnEnded()
    {
        LevelChallenges.StoreReachedLevel();
        Account.dataEventLevelChallenges.EndAllChallenges();
    }

    protected override void Init(LevelChallengePage page)
    {
        page.Picked += hero => SelectHero(page, hero);
        page.StartChallenge.Clicked += ChallengesOnClick;
        page.Goals.Claimed += row => Claim(shown[row]);
        page.ConfirmRules.Clicked += () =>
        {
            Settings.SetInt(KeyRule, 1);
            page.ShowRules(false);
        };
        // The rules appear only while they are unconfirmed and the history is empty, so someone
        // who has already had a challenge isn't shown them again.
        page.ShowRules(Settings.GetInt(KeyRule) == 0 && Account.dataEventLevelChallenges.historyChallenges.Count == 0);
    }

    protected override void InitData(LevelChallengePage page) =>
        SelectHero(page, currentHeroIndex >= 0 ? currentHeroIndex : LevelChallenges.Running?.heroId ?? Hub.selectedHeroId);

    void SelectHero(LevelChallengePage page, int hero)
    {
        currentHeroIndex = hero;
        // Must come before the records are read, since the level shown below depends on the stored
        // one.
        LevelChallenges.StoreReachedLevel();
        for (int i = 0; i < UtilityGame.MAX_HERO; i++) page.ShowFace(i, StateOf(LevelChallenges.ChallengeOf(i)), i == hero);
        var record = LevelChallenges.ChallengeOf(hero);
        // Without a record this is the best level among the player's heroes of this kind. With
        // one, it is the larger of the current and the stored level, so a stored 40 is still shown
        // when the current level is 35.
        int level = record == null ? HighestLevel(hero) : Math.Max(LevelChallenges.LevelOf(record), record.levelMaxReach);
        page.ShowHero(hero, level > 0 ? Text("level_number", level) : "", WhyNot(hero, record));
        // With no record the comparison with true gives false for every mark, so the order is by
        // id alone.
        shown = [.. LevelChallenges.RewardLevels(hero).OrderBy(mark => record?.rewarded.Contains(mark.id) == true).ThenBy(mark => mark.id)];
        var rows = page.Goals.Rows(shown.Length);
        // The text contains the number 10, which is replaced by the required level. Without a
        // record both progress numbers are 0, because no challenge is under way.
        for (int i = 0; i < shown.Length; i++)
            rows[i].Show(Text("achievement_knight_i").Replace("10", $"{shown[i].levelRequired}"), record == null ? 0 : level,
                record == null ? 0 : shown[i].levelRequired,
                EventRewards.RewardsOf(LevelChallenges.GiftOf(shown[i], record)),
                StateOf(shown[i], record), Text(record is { isEnd: true } ? "missed_it" : "not_yet"));
    }

    /// <summary>Highest level among the player's heroes of this kind; 0 if there is none.</summary>
    static int HighestLevel(int hero) => hero == Hub.selectedHeroId ? Hub.HeroLv.UILevel
        : Hub.dataPlayerCreated.listPlayerCreated.Where(slot => slot.idPlayer == hero).Select(slot => 1
            + (slot.dataPlayer?.Level ?? slot.LvPlayer)).DefaultIfEmpty(0).Max();

    /// <summary>
    /// The order of the cases matters: a running challenge is reported as running whatever its
    /// level. An ended one is finished only above MAX_HERO_LEVEL; a level equal to it still gives
    /// LevelTooLow.
    /// </summary>
    static ChallengeState StateOf(ChallengesEventSelected? record) => record switch
    {
        null => ChallengeState.Open,
        { isEnd: false } => ChallengeState.Running,
        { levelMaxReach: > UtilityGame.MAX_HERO_LEVEL } => ChallengeState.Finished,
        _ => ChallengeState.LevelTooLow,
    };

    /// <summary>
    /// Claimed is tested before the end of the challenge, so claimed rewards stay marked as claimed
    /// afterwards. Unclaimed ones become missed once it has ended, even if their level was reached.
    /// </summary>
    static GoalState StateOf(EventLevelChallengesRewardData mark, ChallengesEventSelected? record)
    {
        if (record == null) return GoalState.NotReached;
        if (record.rewarded.Contains(mark.id)) return GoalState.Claimed;
        return record.isEnd ? GoalState.Missed : LevelChallenges.IsReached(mark, record) ? GoalState.Ready : GoalState.NotReached;
    }

    /// <summary>
    /// Null if the hero can start. Otherwise the record selects the reason: none, an ended
    /// challenge or a running one.
    /// </summary>
    static string? WhyNot(int hero, ChallengesEventSelected? record) => LevelChallenges.CanChallenge(hero) ? null
        : Text(record == null ? "growth_other" : record.isEnd ? "growth_once" : "growth_now");

    // ---- starting a challenge

    void ChallengesOnClick()
    {
        int hero = currentHeroIndex;
        // The list pattern also fails on an empty list, so `first` exists below.
        if (!LevelChallenges.CanChallenge(hero) || LevelChallenges.RewardLevels(hero) is not [var first, ..])
            return;
        // A direct start is offered only if the selected hero is the displayed one and still below
        // the first required level. If that level is 20, a hero at 12 may start, while at 20 the
        // player is sent to choose another character.
        if (hero == Hub.selectedHeroId && Hub.HeroLv.UILevel < first.levelRequired)
            PopupManager.Instance.OpenNotification(Text("event_level_up_challenge_asking"), StartChallenge, isYesNo: true);
        else
        {
            string name = ObjectDataManager.Instance.heroCollection.ListHero[hero].Name;
            PopupManager.Instance.OpenNotification(Text("challenge_need_character", name, first.levelRequired),
                () => SceneManager.Instance.LoadScence(NameScene.SelectCharacter, SysnScene: true), isYesNo: true);
        }
    }

    void StartChallenge()
    {
        // The answer comes later than the click, so the selected hero is read and checked again.
        if (!LevelChallenges.CanChallenge(Hub.selectedHeroId)) return;
        // Several slots can hold the same kind of hero, so the slot's index is passed along with
        // the hero's id.
        Account.dataEventLevelChallenges.ChallengesLevel(Hub.selectedHeroId, Hub.GetCurrDataPlayerCreated().indexCreate);
        Hub.SaveDataAccount();
        currentHeroIndex = Hub.selectedHeroId;
        Refresh();
    }

    void Claim(EventLevelChallengesRewardData mark)
    {
        // Claims need the running challenge, and it must be that of the displayed hero, because
        // the mark comes from the rows of that hero.
        if (LevelChallenges.Running is not { } now || now.heroId != currentHeroIndex || !LevelChallenges.IsReached(mark, now))
            return;
        // The gift is determined from the record before the two lists in it change, as InitData's
        // rows also showed it.
        var gift = LevelChallenges.GiftOf(mark, now);
        now.rewarded.Add(mark.id);
        if (gift.allItem.Exists(item => item.type == TypeResources.Skin)) now.rewardedSkinIds.Add(mark.id);
        Refresh();
        EventRewards.GrantAndShow(gift, TabLabel.Name, FireBaseManager.Instance.ParamClaimEventLevelChallenges + mark.id);
    }
}
