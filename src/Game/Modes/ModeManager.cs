using Krelo.Data;

namespace Krelo.Modes;

/// <summary>Knows the mode of the current or next match, and the conditions that unlock each mode.</summary>
public sealed class ModeManager : SingletonMonoDontDestroy<ModeManager>
{
    /// <summary>Index of the stage of the first map whose win ends the introduction of new players.</summary>
    const int IntroductionStage = 4;

    public TypeMode CurrentModePlay { get; set; }

    /// <summary>True in duels and on the Ladder.</summary>
    public bool IsFightingMode => CurrentModePlay is TypeMode.PVPMode or TypeMode.Ladder;

    protected override void OnCreate() => className = nameof(ModeManager);

    public void Init() { }

    // ---- rows of the unlock table; an empty row if there is none

    public DataUnlock dataUnlockBlackMarket => Row(Feature.BlackMarket);
    public DataUnlock dataUnlockAccessory => Row(Feature.Accessory);
    public DataUnlock dataUnlockSurvival => Row(Feature.Survival);
    public DataUnlock dataUnlockTrickMode => Row(Feature.TrickMode);
    public DataUnlock dataUnlockPVP => Row(Feature.PVP);
    public DataUnlock dataUnlockLadder => Row(Feature.Ladder);
    public DataUnlock dataUnlockRaid => Row(Feature.Raid);

    static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;
    static DataUnlock Row(Feature feature) => Tables.FindUnlock(feature) ?? new();

    // ---- required level of the hero

    public int RequireLevelToUnlockAccessory => Tables.RequiredLevel(Feature.Accessory);
    public int RequireLevelToUnlockSurvival => Tables.RequiredLevel(Feature.Survival);
    public int RequireLevelToUnlockTrickMode => Tables.RequiredLevel(Feature.TrickMode);
    public int RequireLevelToUnlockPVP => Tables.RequiredLevel(Feature.PVP);
    public int RequireLevelToUnlockLadder => Tables.RequiredLevel(Feature.Ladder);
    public int RequireLevelToUnlockRaid => Tables.RequiredLevel(Feature.Raid);

    // ---- required stage

    public bool CanUnlockBlackMarket => IsStageWon(Feature.BlackMarket);
    public bool CanUnlockAccessory => IsStageWon(Feature.Accessory);
    public bool CanUnlockSurvivalMode => IsStageWon(Feature.Survival);
    public bool CanUnlockTrickMode => IsStageWon(Feature.TrickMode);
    public bool CanUnlockPVPMode => IsStageWon(Feature.PVP);
    public bool CanUnlockLadder => IsStageWon(Feature.Ladder);
    public bool CanUnlockRaidMode => IsStageWon(Feature.Raid);

    /// <summary>True when the introduction of a new player is over. Shops and events appear from then on.</summary>
    public static bool IsIntroductionOver => PlayerFacts.Instance.GetStarStage(TypeLevelMap.Normal, 0, IntroductionStage) > 0;

    static bool IsStageWon(Feature feature)
    {
        var row = Row(feature);
        return PlayerFacts.Instance.GetStarStage(TypeLevelMap.Normal, row.mapId, row.stageRequired) > 0;
    }

    // ---- level and stage

    static int ShownLevel => PlayerFacts.Instance.currentLevel + 1;

    public bool CanPlaySurvivalMode => ShownLevel >= RequireLevelToUnlockSurvival;
    public bool CanPlayTrickMode => ShownLevel >= RequireLevelToUnlockTrickMode;
    public bool CanPlayPVPMode => CanUnlockPVPMode && ShownLevel >= RequireLevelToUnlockPVP;
    public bool CanPlayLadder => CanUnlockLadder && ShownLevel >= RequireLevelToUnlockLadder;
    [PublicApi] public bool CanPlayRaidMode => ShownLevel > 0;
}
