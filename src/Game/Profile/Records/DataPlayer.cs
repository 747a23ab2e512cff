using System.Numerics;

namespace Krelo.Profile;

/// <summary>Play record of one hero: everything that changes during play.</summary>
public sealed partial class DataPlayer
{
    const int MostTurns = 9999;

    public string? namePlayer;
    /// <summary>Name displayed to others in duels and on the Ladder.</summary>
    public string namePVP = "";
    public int eloWeek = 1000, eloLifeTime = 1000;
    public int battleWin, battleLose, battleQuit, battleStreak;
    public int turnSurvivalWasPlay, turnSurvivalBuy;
    public bool isPlayingBattlePVP;
    /// <summary>Whether the server requested another name, and how often.</summary>
    public bool isRequireChangeName;
    public int numberRequireChangeName;
    public int goldBet, soulBet;
    public string? timeLastFindNext;
    public int numFindNextToday;
    public int numTurnBattleLadder = 50;
    public int numTurnBattleLadderBuyOnSeason;
    public int numTurnBattleLadderBuyLiveTime;
    public int lastSeasonLadder;
    /// <summary>The campaign stage that was lost last; -1 for none.</summary>
    public int stageIdLose = -1;
    public DataPersonalRecord dataPersonalRecord = new();
    public int _lvPlayer;
    public long _expPlayer;
    /// <summary>From older versions; moved to the wallet.</summary>
    public long _stamina;
    public int _soulStreak;
    public int maxSlotItem;
    public TimeInGame timePlayServival = TimeInGame.Never;
    /// <summary>Minutes (X) and seconds (Y).</summary>
    public Vector2 timeBestSurvival;
    public int roundBestTrickMode;
    public int skipTime, skipGold, skipSoul, skipExp;
    public int skipRoundTrickMode, skipTimeTrickMode, skipGoldTrickMode, skipSoulTrickMode, skipExpTrickMode;
    public int countPlayTrickMode;
    public TimeInGame? timePlayTrickMode;
    public DataItemEUEquip itemWeapon = new(), itemArmor = new(), itemRing = new(), itemVong = new();
    public bool isPlayedServival, isPlayedTrickMode, isPlayedPVP, isPlayedLadder;
    public List<SkillDataPlayer> skillData = [];
    public List<DataPowerUp> listDataPowerUpMap = [], listDataPowerUpServival = [], listDataPowerUpTrickMode = [], listDataPowerUpPVPMode = [];
    /// <summary>From older versions; moved to the profile.</summary>
    public List<MapDataLevel> listDataMap = [];
    public List<int> countDataBuyShopLadder = [];
    /// <summary>From older versions; moved to the profile.</summary>
    public List<int> ownedSkinsId = [];
    public int activeSkinId = -1;
    public List<int> claimedGrowUpPackageId = [], claimedGrowUpPackageSkipId = [];
    public bool isBoughtGrowUpPackage, isBoughtGrowUpPackageSkip;
    [PublicApi] public bool isClickedGrowUpTab;
    public int _bonusLevelUp;
    [NonSerialized] public Action<string> onNameChange = _ => { };

    public string? Name
    {
        get => namePlayer;
        set
        {
            if (value == namePlayer) return;
            namePlayer = value;
            onNameChange(value ?? "");
        }
    }

    public int Level { get => _lvPlayer; set => _lvPlayer = value; }
    public long Exp { get => _expPlayer; set => _expPlayer = value; }
    public long Stamina { get => _stamina; set => _stamina = value; }
    public int SoulStreak { get => _soulStreak; set => _soulStreak = value; }
    public int bonusLevelUp { get => _bonusLevelUp; set => _bonusLevelUp = value; }
    public int EloWeek { get => eloWeek; set => eloWeek = Math.Max(value, 0); }
    public int EloLifeTime { get => eloLifeTime; set => eloLifeTime = Math.Max(value, 0); }

    public int BattleCount => battleWin + battleLose + battleQuit;
    public float WinRating => BattleCount < 1 ? 0.5f : (float)battleWin / BattleCount;

    public int NumberTurnLadderAvailable => numTurnBattleLadder + numTurnBattleLadderBuyOnSeason;

    /// <summary>Uses a free turn, or else a bought one.</summary>
    public void SubTurnLadder()
    {
        if (numTurnBattleLadder >= 1) numTurnBattleLadder = Math.Clamp(numTurnBattleLadder - 1, 0, MostTurns);
        else numTurnBattleLadderBuyOnSeason = Math.Clamp(numTurnBattleLadderBuyOnSeason - 1, 0, MostTurns);
    }

    public List<MapDataLevel> ListDataMap => listDataMap;

    /// <summary>The power-ups for the current match mode.</summary>
    public List<DataPowerUp> ListDataPowerUp
    {
        get => ProfileNeeds.Instance.CurrentModePlay switch
        {
            TypeMode.PVEMode => listDataPowerUpMap,
            TypeMode.SurvivalMode => listDataPowerUpServival,
            TypeMode.TrickMode => listDataPowerUpTrickMode,
            TypeMode.PVPMode => listDataPowerUpPVPMode,
            _ => [],
        };
        set
        {
            switch (ProfileNeeds.Instance.CurrentModePlay)
            {
                case TypeMode.PVEMode: listDataPowerUpMap = value; break;
                case TypeMode.SurvivalMode: listDataPowerUpServival = value; break;
                case TypeMode.TrickMode: listDataPowerUpTrickMode = value; break;
                case TypeMode.PVPMode: listDataPowerUpPVPMode = value; break;
                case TypeMode.Ladder: break;
                case var mode: Log.Info($"There are no dumplings in {mode}"); break;
            }
        }
    }

    /// <summary>Owned costumes. Costume 10 of older versions is replaced by costume 7.</summary>
    public List<int> OwnedSkinsId
    {
        get
        {
            if (ownedSkinsId.Contains(10) && !ownedSkinsId.Contains(7))
            {
                ownedSkinsId.Add(7);
                ownedSkinsId.Remove(10);
            }
            return ownedSkinsId;
        }
        set => ownedSkinsId = value;
    }

    public void SortSkillData()
    {
        if (skillData == null) Log.Info("There are no skills to sort");
        else skillData.Sort((a, b) => a.indexSkill.CompareTo(b.indexSkill));
    }

    /// <summary>Id on the server for duels; empty if the player isn't signed in.</summary>
    public string GetPVPId()
    {
        var hub = GameManager.Instance;
        return hub.dataPlayerCreated.isLoggedGoogle ? hub.dataPlayerCreated.GetSocialId() + hub.selectedSlotId : "";
    }

    /// <summary>Name displayed to others: the one chosen for duels, or else the hero's name.</summary>
    public string ShownName => namePVP != "" ? namePVP : Name ?? "";
    public bool IsNamePVPEqualNamePlayer => namePVP == namePlayer;
}

/// <summary>Remaining uses of a power-up.</summary>
public sealed class DataPowerUp
{
    public int total;

    public DataPowerUp() { }
    public DataPowerUp(int value) => total = value;

    /// <summary>The displayed effect: "Health Points" and 20 become "+20% health".</summary>
    [PublicApi] public static string GetNamePower(string name, int value) =>
        UtilityGame.Format("+" + Localize.GetLocalizedString("bonus_" + name.ToLowerInvariant().Trim().Replace(' ', '_')), value);
}

/// <summary>A skill that a hero has learned, and the chosen branch of the skill tree.</summary>
public sealed class SkillDataPlayer
{
    public int indexSkill;
    public int level;
    /// <summary>Index of the skill to which the chosen branch leads; 0 for none.</summary>
    public int indexSelectLineSkill;
    public bool isEquip;
    public bool isSelectIndex;

    public SkillDataPlayer() { }

    public SkillDataPlayer(int indexSkill, int level, int indexSelect, bool isEquip, bool isSelect)
    {
        this.indexSkill = indexSkill;
        this.level = level;
        indexSelectLineSkill = indexSelect;
        this.isEquip = isEquip;
        isSelectIndex = isSelect;
    }

    public bool IsSelectIndex { get => isSelectIndex && indexSelectLineSkill != 0; set => isSelectIndex = value; }
}
