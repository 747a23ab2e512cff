/*
 * Adds up what the player does in fights and menus and passes it on to quests and achievements. A
 * kill event reaches CountEnemyDie, which goes through AddKilledMonster or AddKilledBoss to
 * AddScores. Results go to session dictionaries that aren't stored, to daily records kept in the
 * settings, and to lifetime statistics saved with the account. While a hero is being tried out,
 * allTimeCounterData returns a new object at each access, so lifetime changes vanish. Some methods
 * save at once, while others leave that to a later call.
 */
using Krelo.Data;

namespace Krelo.Profile;

// Counters for fights, rewarded videos, upgrades and spent resources.
public sealed partial class GameCounter
{
    /// <summary>
    /// A key that isn't there yet counts as 0: adding 3 to an unknown key passes 0 and 3 to
    /// CheckedAdd. The new total is both stored and returned.
    /// </summary>
    static int Add<TKey>(Dictionary<TKey, int> counts, TKey key, int amount) where TKey : notnull =>
        counts[key] = ValueChecking.CheckedAdd(counts.GetValueOrDefault(key), amount);

    // ---- enemies

    public void CountEnemyDie(ICountedEnemy? enemy)
    {
        // The check for a tried-out hero is needed here although lifetime changes are discarded
        // anyway, because the session dictionary and the quests would still be advanced.
        if (Hub.isTryingHero || enemy == null || enemy.IsUncounted) return;
        // Bosses skip the KillMonster quest, which only AddKilledMonster advances.
        if (enemy.IsBoss) AddKilledBoss($"{enemy.Kind}", 1, enemy.GetScore());
        else AddKilledMonster(enemy.Kind, 1, enemy.GetScore());
    }

    /// <summary>Counts the pumpkins collected in the Halloween event for its leaderboard. Spending them doesn't lower the count.</summary>
    public void AddPumpkins(int picked)
    {
        // Raises the score in memory only; SaveAllTimeAllSlotData has to be called to store it.
        if (!Hub.isEndHaloweenEvent && picked > 0) allTimeAllSlotCounterData.PumkinScore += picked;
    }

    public void AddKilledBoss(string bossId, int amount, int score)
    {
        Add(dailyKilledEnemies, bossId, amount);
        allTimeCounterData.AddKilledEnemy(bossId, amount);
        // The score is added once for the whole call, whatever the amount: amount 3 with score 50
        // adds 50.
        AddScores(score, 1);
        SaveAllTimeCounterData();
    }

    public void AddKilledMonster(int idMonster, int amount, int score)
    {
        // Uses the boss method for the shared counting and saving. The number becomes a text key,
        // so a boss and a monster with the same number share one entry.
        AddKilledBoss($"{idMonster}", amount, score);
        ProfileNeeds.Instance.AddValueToQuest(QuestType.KillMonster, amount, idMonster);
    }

    public void AddScores(int score, int enemyCount)
    {
        // Keeps one object for both reading and writing, since the property may return a different
        // one at each access.
        var all = allTimeCounterData;
        // The cast comes before the multiplication, so the product is computed as long: 50,000
        // times 50,000 is 2,500,000,000, which doesn't fit in an int.
        all.Score = ValueChecking.CheckedAdd(all.Score, (long)score * enemyCount);
    }

    public void AddSawEnemy(ICountedEnemy? enemy)
    {
        // Keeps each kind in the list once, and saves only at the first sighting.
        if (enemy == null || allTimeCounterData.sawEnemies.Contains(enemy.Kind)) return;
        allTimeCounterData.sawEnemies.Add(enemy.Kind);
        SaveAllTimeCounterData();
    }

    public int GetAllTimeKilledMonstersCount() => allTimeCounterData.GetAllKilledEnemies();
    public int GetAllTimeTypeKilledMonsterCount() => allTimeCounterData.GetTotalKilledEnemyType();

    // ---- battles

    static bool IsDuel(TypeMode mode) => mode is TypeMode.Ladder or TypeMode.PVPMode;

    /// <summary>
    /// Duels count as joined and as passed, and also as bet battles if either stake is above zero:
    /// value 1 with stakes 0 and 500 raises all three counters. Modes other than duels and PVEMode
    /// change no counter, but still save and post the event.
    /// </summary>
    public void AddPassBattle(int value, TypeMode mode, int betSoulValue, int betGoldValue)
    {
        var all = allTimeCounterData;
        if (IsDuel(mode))
        {
            all.JoinedBattesArena = ValueChecking.CheckedAdd(all.JoinedBattesArena, value);
            all.PassPVPBattleCount = ValueChecking.CheckedAdd(all.PassPVPBattleCount, value);
            if (betSoulValue > 0 || betGoldValue > 0) all.PassPVPBattleInBetCount = ValueChecking.CheckedAdd(all.PassPVPBattleInBetCount, value);
        }
        else if (mode == TypeMode.PVEMode) all.PassPVEBattleCount = ValueChecking.CheckedAdd(all.PassPVEBattleCount, value);
        SaveAllTimeCounterData();
        this.PostEvent(EventID.UpdateAchievementProcess);
    }

    public void AddWinBattle(int value, TypeMode mode, int betSoulValue, int betGoldValue)
    {
        var all = allTimeCounterData;
        if (IsDuel(mode))
        {
            all.WinPVPBattleCount = ValueChecking.CheckedAdd(all.WinPVPBattleCount, value);
            if (betSoulValue > 0 || betGoldValue > 0) all.WinPVPBattleInBetCount = ValueChecking.CheckedAdd(all.WinPVPBattleInBetCount, value);
            // The quest advances by one per call, independent of value.
            ProfileNeeds.Instance.AddValueToQuest(QuestType.WinPVP, 1, 0);
        }
        else if (mode == TypeMode.PVEMode) all.WinPVEBattleCount = ValueChecking.CheckedAdd(all.WinPVEBattleCount, value);
        this.PostEvent(EventID.UpdateAchievementProcess);
        // No daily counter changes in this method, but this stores wins that
        // AddDailyWinPVPBattleCounter added before without saving.
        SaveDailyCounterData();
        SaveAllTimeCounterData();
    }

    /// <summary>Updates the longest winning streak against other players, in duels and on the Ladder.</summary>
    public void UpdateWinStreak(TypeMode mode, bool isWin)
    {
        if (!IsDuel(mode)) return;
        var all = allTimeCounterData;
        // With a streak and a record of 4, a win makes both 5, and a following loss sets the
        // streak to 0 and leaves the record at 5. Nothing is saved here.
        all.winsInRow = isWin ? all.winsInRow + 1 : 0;
        all.HighestWinstreak = Math.Max(all.HighestWinstreak, all.winsInRow);
    }

    public void TrySaveBestPVPRank(int value)
    {
        // A smaller rank is better: with a record of 120, rank 80 replaces it, while 120 or 150 is
        // ignored without an event or a save.
        if (value >= allTimeCounterData.BestPVPRank) return;
        allTimeCounterData.BestPVPRank = value;
        this.PostEvent(EventID.UpdateAchievementProcess);
        SaveAllTimeCounterData();
    }

    public void TrySaveDailyBestSurvivalTime(int value)
    {
        if (dailyCounterData.BestSurvivalTime < value)
        {
            dailyCounterData.BestSurvivalTime = value;
            SaveDailyCounterData();
        }
        // Runs even if the daily record stands, because the event has its own. ResetGameCounter
        // clears only the daily one, so a time of 120 can beat a fresh daily record but not an
        // event record of 300.
        TrySaveDailyBestSurvivalTimeEvent(value);
    }

    public void TrySaveDailyBestSurvivalTimeEvent(int value)
    {
        if (dailyCounterDataEvent.BestSurvivalTime >= value) return;
        dailyCounterDataEvent.BestSurvivalTime = value;
        SaveDailyCounterDataEventQuest();
    }

    [PublicApi] public void AddDailyWinPVPBattleCounter(int value)
    {
        dailyCounterData.WinPVPBattleCount = ValueChecking.CheckedAdd(dailyCounterData.WinPVPBattleCount, value);
        AddDailyWinPVPBattleCounterQuestEvent(value);
    }

    public void AddDailyWinPVPBattleCounterQuestEvent(int value) =>
        dailyCounterDataEvent.WinPVPBattleCount = ValueChecking.CheckedAdd(dailyCounterDataEvent.WinPVPBattleCount, value);

    // ---- spent resources and used skills

    public void AddUsedSkillTime(string skillId, int amount) => Add(dailyUsedSkillsTime, skillId, amount);

    public void AddUsedResourceAmount(TypeResourcesValue resourceType, int amount)
    {
        Add(dailyUsedResourceAmounts, resourceType, amount);
        // Only souls also enter the lifetime statistics; other resources stay in the session
        // dictionary. This comes before the event, so listeners see the new totals.
        if (resourceType == TypeResourcesValue.Soul) AddSpendSoul(amount);
        this.PostEvent(EventID.UpdateAchievementProcess);
    }

    /// <summary>
    /// Called directly, it changes only the lifetime total, without the session dictionary or the
    /// achievement event.
    /// </summary>
    public void AddSpendSoul(long value)
    {
        allTimeCounterData.SpenedSoul = ValueChecking.CheckedAdd(allTimeCounterData.SpenedSoul, value);
        SaveAllTimeCounterData();
    }

    public void AddUpgradeItemTime(EquipmentType type, int time)
    {
        Add(dailyUpgradedItemTime, type, time);
        this.PostEvent(EventID.UpdateAchievementProcess);
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UpgardeItem, time, 0);
    }

    [PublicApi] public int GetNumberKilledEnemy(string enemyId, Dictionary<string, int> map) => CountOf(map, enemyId, "Enemy id not found, enemy id");
    [PublicApi] public int GetNumberUsedSkill(string skillId, Dictionary<string, int> map) => CountOf(map, skillId, "Skill id not found, skill id");
    [PublicApi] public int GetAmountResoureUsed(TypeResourcesValue resourceType, Dictionary<TypeResourcesValue, int> map) =>
        CountOf(map, resourceType, "Resource id not found, resource id");
    [PublicApi] public int GetNumberUpgradedCharacterItem(EquipmentType typeCharacterItem, Dictionary<EquipmentType, int> map) =>
        CountOf(map, typeCharacterItem, "Character type not found, Character type");

    /// <summary>
    /// A missing key gives 0 and an error in the log, so the log is what tells it from a stored 0.
    /// </summary>
    static int CountOf<TKey>(Dictionary<TKey, int> map, TKey key, string otherwise) where TKey : notnull
    {
        if (map.TryGetValue(key, out int count)) return count;
        Log.Error($"{otherwise} = {key}");
        return 0;
    }

    // ---- rewarded videos and social networks

    public void AddWatchAdsCount(int amount)
    {
        dailyCounterData.WatchAdsCount = ValueChecking.CheckedAdd(dailyCounterData.WatchAdsCount, amount);
        SaveDailyCounterData();
        ProfileNeeds.Instance.AddValueToQuest(QuestType.WatchAds, amount, 0);
    }

    public void AddShareNumber(int amount)
    {
        // Kept in the daily record that all slots share, and cleared through ResetGameCounter.
        allSlotDailyCounterData.ShareNumber += amount;
        SaveAllSlotDailyCounterData();
    }

    public void AddInviteNumber(int amount)
    {
        allSlotDailyCounterData.InviteNumber += amount;
        SaveAllSlotDailyCounterData();
    }
}
