namespace Krelo.Profile;

/// <summary>The player's statistics page. All values are calculated on access; nothing is stored.</summary>
public sealed class DataPersonalRecord
{
    static AllTimeCounterData All => GameCounter.Instance.allTimeCounterData;
    static List<MapDataLevel> Maps => GameManager.Instance.dataPlayerCreated.listDataMap ?? [];

    public TimeInGame CreateTime => All.CreateTime;
    public int TotalPlayedTimeMinutes => All.TotalPlayedTimeMinutes;
    public int TotalStagePassed => All.PassPVEBattleCount;
    public int MonsterKilled => GameCounter.Instance.GetAllTimeKilledMonstersCount();
    public int HighestCombo => All.HighestCombo;
    public int HighestElo => All.HighestElo;
    public int JoinedBattesArena => All.JoinedBattesArena;
    public int WinBattlesArena => All.WinPVPBattleCount;
    public int WinBetTimes => All.WinPVPBattleInBetCount;
    public int HighestWinStreak => All.HighestWinstreak;
    public int StarGot => Maps.Sum(map => map.Lists.Sum(list => GetStarMapPassed(list.Stages)));

    /// <summary>The last map with a win, and the hardest difficulty won there, such as "Hard 2-7".</summary>
    public string HighestMapPassed
    {
        get
        {
            for (int map = Maps.Count - 1; map >= 0; map--)
                foreach (var (difficulty, stages) in Maps[map].Lists)
                    if (GetStageMapPassed(stages) is >= 0 and var stage) return NameOfStage(difficulty, map, stage);
            return NameOfStage(TypeLevelMap.Normal, map: 0, stage: 0);
        }
    }

    static string NameOfStage(TypeLevelMap difficulty, int map, int stage) => $"{UtilityGame.GetLocalizeTypeLevelMap(difficulty)} {map + 1}-{stage + 1}";

    /// <summary>Index of the last stage won; -1 if there is none.</summary>
    public int GetStageMapPassed(List<MapDataState> stages) => stages.Where(stage => stage.complete).Max(stage => (int?)stage.mapLevel) ?? -1;

    public int GetStarMapPassed(List<MapDataState> stages) => stages.Sum(stage => stage.star);
}
