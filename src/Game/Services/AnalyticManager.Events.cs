/*
 * Turns happenings in the game into analytics events with fixed names and parameters. The public
 * methods hand their values to Send, which gives each one a parameter name, or to SendNumbered,
 * which goes through LogEventFirebase and numbers them as Param0, Param1 and so on. Both drop the
 * event in test mode, while SendAlways has no such check and also serves the backup results
 * directly. Exceptions thrown while an event is built or written end in Guard, which logs them.
 */
namespace Krelo.Services;

// The analytics events of the game.
public sealed partial class AnalyticManager
{
    /// <summary>Logs an event with named values, except in test mode.</summary>
    void Send(string name, params (string Name, object Value)[] values)
    {
        if (IsTest) return;
        SendAlways(name, values);
    }

    /// <summary>
    /// An int is sent as a number. Other values become text, so an enum arrives as its name and a
    /// boolean as "True" or "False". Zero stays 0 here, unlike in LogEventFirebase. The list is
    /// built inside Guard, so a null value costs only this event and is logged as an error.
    /// </summary>
    static void SendAlways(string name, params (string Name, object Value)[] values) => Guard(() =>
        Names.LogEvent(name, [.. values.Select(v => v.Value is int number ? new FireBaseParameter(v.Name, (long)number) : new(v.Name, v.Value.ToString()!))]));

    /// <summary>Logs an event with numbered values, except in test mode.</summary>
    void SendNumbered(string name, params object[] values)
    {
        // LogEventFirebase looks only at the flag of GameManager; asking IsTest first also
        // respects the flag of this class.
        if (!IsTest) LogEventFirebase(name, values);
    }

    public void LogScenceTitle(string name)
    {
        // The id becomes Param0. It is read before the test check, so the first call creates it in
        // the settings even in test mode.
        SendNumbered(Names.EventAppOpen, Identity);
        // The given name is itself the event name, sent without parameters.
        Send(name);
    }

    public void LogLevelUp(int level) => Send(Names.EventLevelUp, (Names.ParameterLevel, level));

    public void LogOpenGame(int level, TypeLevelMap levelMap, int MapId, int StageId) => Send(Names.EventOpenGame,
        (Names.ParameterLevel, level), (Names.ParameterLevelMapType, levelMap), (Names.ParameterMapId, MapId), (Names.ParameterStageId, StageId));

    // ---- backups

    public void LogBackUpdata(bool isSuccess) => SendAlways(Names.EventBackupData, (Names.ParameterCallbackResult, isSuccess));
    /// <summary>
    /// Sent in test mode too, like the result of a backup.
    /// </summary>
    public void LogRestoreData(bool isSuccess) => SendAlways(Names.EventRestoreData, (Names.ParameterCallbackResult, isSuccess));

    // ---- the shop

    public void LogBuyShopItem(TypeTabShop type, int itemId) =>
        Send(Names.EventBuyShop, (Names.ParameterContentType, type), (Names.ParameterShopItemId, itemId));

    /// <summary>
    /// Logs the same event as the overload without typeShop; only the extra parameter tells them
    /// apart.
    /// </summary>
    public void LogBuyShopItem(TypeTabShop type, int itemId, string typeShop) => Send(Names.EventBuyShop,
        (Names.ParameterContentType, type), (Names.ParameterShopItemId, itemId), (Names.ParameterShopType, typeShop));

    public void LogOpenShop(TypeTabShop type, string shopOpenType) =>
        Send(Names.EventOpenShop, (Names.ParameterContentType, type), (Names.ParameterShopType, shopOpenType));
    public void LogClaimAccumulateSpent(string id) => Send(Names.EventClaimAccumulateSpent, (Names.ParameterLevel, id));
    /// <summary>
    /// The cast makes the type arrive as its enum name, or as digits if the enum has no such value.
    /// An itemId of 0 is sent as -9999.
    /// </summary>
    public void LogEventClickItem(int type, int itemId) => SendNumbered(Names.EventViewIAPItem, (ItemTypeBuy)type, itemId);
    /// <summary>
    /// The shop comes first, so the type is Param1 and the id Param2, one place later than in
    /// LogEventClickItem.
    /// </summary>
    public void LogEventIAPItemSuccess(int type, int itemId, string typeShop) => SendNumbered(Names.EventBuyIAPItem, typeShop, (ItemTypeBuy)type, itemId);

    // ---- matches

    public void LogUnlockedBet() => Send(Names.EventUnlockedBet);

    public void LogLosePVE(TypeGameOver typeGameOver, TypeLevelMap levelMap, int mapId, int stageId) => SendGameOver(typeGameOver, levelMap, mapId, stageId);
    [PublicApi] public void LogLoseRaid(TypeLevelMap levelMap, int mapId, int stageId) => SendGameOver("Raid", levelMap, mapId, stageId);

    /// <summary>
    /// Takes an object because the cause is either a TypeGameOver or the plain text "Raid"; both
    /// are sent as text.
    /// </summary>
    void SendGameOver(object what, TypeLevelMap levelMap, int mapId, int stageId) => Send(Names.EventGameOver,
        (Names.ParameterContentType, what), (Names.ParameterMapId, mapId), (Names.ParameterStageId, stageId), (Names.ParameterLevelMapType, levelMap));

    public void LogRevivePVE(TypeGameOver typeGameOver, int mapId, int stageId) => Send(Names.EventRevicePVE,
        (Names.ParameterContentType, typeGameOver), (Names.ParameterMapId, mapId), (Names.ParameterStageId, stageId));

    public void LogEndSurvival(int minute) => Send(Names.EventEndSurvival, (Names.ParameterMinute, minute));

    public void LogUnLockPVEMap(TypeLevelMap type, int mapID, int StageID, int timePlay)
    {
        // Checked here once for both networks, since neither SendAlways nor LogEventFacebook looks
        // at test mode.
        if (IsTest) return;
        SendAlways(Names.EventUnlockPVEMap,
            (Names.ParameterLevelMapType, type), (Names.ParameterMapId, mapID), (Names.ParameterStageId, StageID), (Names.ParameterMinuesTime, timePlay));
        if (FacebookManager.Instance is { } network) LogEventFacebook(network.PVEUnlock, "Stage", UtilityGame.Format("{0}.{1}.{2}", type, mapID, StageID));
    }

    [PublicApi] public void LogWatchAdsInGameReward(TypeLevelMap typeMap, int mapId, int stageId) => SendVideoWatched("REWARD", typeMap, mapId, stageId);
    [PublicApi] public void LogWatchAdsInGameRevive(TypeLevelMap typeMap, int mapId, int stageId, TypeGameOver type) =>
        SendVideoWatched("REVIVE_" + type, typeMap, mapId, stageId);
    /// <summary>
    /// Packs everything into the text of Param0. Map 2 and stage 5 give the number 2005. Stage ids
    /// must stay below 1000, or map 1 with stage 1000 would give the same 2000 as map 2 with stage
    /// 0.
    /// </summary>
    void SendVideoWatched(string why, TypeLevelMap map, int mapId, int stageId) =>
        SendNumbered(Names.EventWatchAdsInGame, UtilityGame.Format("{0}_{1}_{2}", why, map, mapId * 1000 + stageId));

    // ---- the tutorial

    public void LogBeginTutorial(string nameTypeTutorial) => SendNumbered(Names.EventTutorialBegin, nameTypeTutorial);
    public void LogCompleteTutorial(string nameTypeTutorial, string step) => SendNumbered(Names.EventTutorialComplete, nameTypeTutorial, step);
    public void LogSkipTutorial(string nameTypeTutorial, string step) => SendNumbered(Names.EventTutorialSkip, nameTypeTutorial, step);

    // ---- reported by the game, but not logged

    public void LogBecomePremiumUser(int typePremiumUser) { }
    public void LogCompleteInvestment(string name, string packageDay) { }
    [PublicApi] public void LogWinPVE(int starCount, int mapId, int stageId) { }
    public void LogPVP(string info, int value) { }
}
