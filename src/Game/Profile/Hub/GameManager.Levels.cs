using System.Collections;
using Krelo.Engine;

namespace Krelo.Profile;

// Level and experience of the selected hero.
public sealed partial class GameManager
{
    HeroLevel? _heroLevel;

    /// <summary>Level and experience of the selected hero. Another hero gets a new instance.</summary>
    public HeroLevel HeroLv
    {
        get
        {
            if (_heroLevel != null) return _heroLevel;
            _heroLevel = new([.. Data.GetHero(selectedHeroId).ListDataLevel]);
            if (currentDataPlayer is { } record) { _heroLevel.Lv = record.Level; _heroLevel.ExpCurrent = record.Exp; }
            _heroLevel.ExpRequired = _heroLevel.GetExpRequiredForLevel(_heroLevel.Lv);
            _heroLevel.OnLevelChange += LevelChange;
            return _heroLevel;
        }
    }

    /// <summary>Called by matches every few seconds and at their end.</summary>
    public void UpdateLevelPlayer(int level, float exp)
    {
        if (level != HeroLv.Lv) Statistics.Instance.LogLevelUp(level);
        if (currentDataPlayer is { } record) InitBonusLevel(record);           // before the change, so that the first level-up also brings a bonus
        HeroLv.SetLevel(level);
        HeroLv.SetCurrentExp(exp);
    }

    void LevelChange(object? sender, LevelChangeEventArgs change)
    {
        int level = HeroLv.Lv;
        if (currentDataPlayer is { } record)
        {
            GetCurrDataPlayerCreated().LvPlayer = record.Level = level;
            InitBonusLevel(record);
            CaculatorSlotInventory();
            SaveDataToLocal();
        }
        this.PostEvent(EventID.LevelUp, change);
        Statistics.Instance.SetSlotLevelUserProperty(level);
        if (UtilityGame.levelUserTracking.Contains(level)) Statistics.Instance.LogEventUserBehaviour(UtilityGame.Format("LevelReach_{0}", level));
    }

    /// <summary>Initializes the levels from which bonuses are paid. Existing levels bring none.</summary>
    void InitBonusLevel(DataPlayer record)
    {
        if (record.bonusLevelUp < 1) record.bonusLevelUp = record.Level + 1;
        if (dataPlayerCreated.bonusLevelUp < 1)
            dataPlayerCreated.bonusLevelUp = dataPlayerCreated.listPlayerCreated.Max(slot => (slot.dataPlayer?.Level ?? 0) + 1);
    }

    void ExpChange()
    {
        if (currentDataPlayer is not { } record) return;
        GetCurrDataPlayerCreated().ExpPlayer = HeroLv.ExpCurrent;
        record.Exp = (long)HeroLv.ExpCurrent;
        SaveDataToLocal();
    }

    /// <summary>Whether the hero has new levels that weren't announced yet.</summary>
    public bool HasLevelBonus => currentDataPlayer is { bonusLevelUp: > 0 } record && record.bonusLevelUp <= record.Level;

    /// <summary>Pays and shows the bonus for new levels as soon as no window is open, then calls back.</summary>
    public void CheckLevelUp(Action? finish = null) => Run(BonusOfNewLevels(finish));

    IEnumerator BonusOfNewLevels(Action? finish)
    {
        yield return Wait.RealSeconds(1);
        do yield return Wait.FrameEnd;
        while (!ProfileNeeds.Instance.IsAllPopupClose
            || ProfileNeeds.Instance.IsTutorialPlaying
            || SceneManager.Instance.CurrentScene == NameScene.loadingScene);
        if (HasLevelBonus && currentDataPlayer is { } record)
        {
            int known = record.bonusLevelUp, next = record.Level + 1;
            var paid = PayForLevels(next);
            dataPlayerCreated.bonusLevelUp = Math.Max(dataPlayerCreated.bonusLevelUp, next);
            record.bonusLevelUp = Math.Max(record.bonusLevelUp, next);
            SaveDataToLocal();
            ProfileNeeds.Instance.OpenBonusLevelUp(known, next, paid);
        }
        finish?.Invoke();
    }

    /// <summary>Pays stamina and souls for each level that none of the player's heroes had reached before.</summary>
    (int Stamina, int Soul) PayForLevels(int level)
    {
        int fresh = level - dataPlayerCreated.bonusLevelUp;
        if (fresh <= 0) return default;
        var stamina = fresh * Data.bonusLevelUp.stamina;
        var soul = fresh * Data.bonusLevelUp.gem;
        Wallet.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Stamina, stamina),
            new(TypeResources.Resources, (int)TypeResourcesValue.Soul, soul)], save: true);
        return (stamina, soul);
    }
}
