/*
 * Keeps the routes of requests apart from the base addresses, so that servers can change at run
 * time while the paths stay fixed. SetHosts fills the four addresses, and HostOf then picks one of
 * them for a route. Splitting "/ranking/getVersion" at the slashes gives an empty text, "ranking"
 * and "getVersion", so index 1 selects RankingHost. "/ladder/get_group" has no case of its own and
 * falls to PvpHost, as "/pvp" routes do. Each route must therefore begin with a slash, and
 * SetHosts trims the slashes at the end of an address so that joining both gives no double one.
 */
using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Server addresses and routes.</summary>
public sealed class Config
{
    /// <summary>
    /// Looked up on the current stage at each access instead of being kept in a static field. The
    /// addresses belong to the object, not to the class, so SetHosts must be called on the instance
    /// returned here; a Config created elsewhere has its own addresses, which start empty and don't
    /// affect callers that come through this property.
    /// </summary>
    public static Config Instance => Stage.Current.Service<Config>();

    /// <summary>Base addresses like "http://there:8080". Empty until a server is known; then no request is sent.</summary>
    public string PvpHost = "", BackupHost = "", RankingHost = "", LogHost = "";

    // ---- duels and general routes
    public readonly string
        RouterPvp = "/pvp/battle_end", RouterMatching = "/pvp/matching", RouterLastRank = "/pvp/last_rank", RouterGetNameRandom = "/pvp/get_name_random",
        RouterCheckName = "/pvp/check_name", RouterCheckRequireChangeName = "/pvp/check_require_change_name", RouterIsValidPVP = "/pvp/valid_join_pvp",
        RouterCheckGiftCode = "/pvp/check_giftcode", RouterGetRewarded = "/pvp/get_rewarded", RouterGetLockIos = "/pvp/get_lock_ios",
        RouterGetVersionAndroid = "/pvp/get_version", RouterLeaderboard = "/pvp/leaderboard", RouterTime = "/pvp/time",
        RouterGetTimeArena = "/pvp/get_time_arena", RouterGetSession = "/pvp/get_session", RouterFriends = "/pvp/friends";

    // ---- admin console
    public readonly string
        RouterUpdateVersionAndroid = "/pvp/update_version", RouterUpdateVersionIos = "/pvp/update_version_ios", RouterUpdateSession = "/pvp/update_session",
        RouterUpdateRewarded = "/pvp/update_rewarded", RouterSetTimeArena = "/pvp/set_time_arena", RouterBanUser = "/pvp/set_ban",
        RouterUnbanUser = "/pvp/unban", RouterUnlockGiftCode = "/pvp/unlock_giftcode", RouterSetLockIos = "/pvp/set_lock_ios",
        RouterLockServer = "/pvp/lock_server", RouterUpdateConfigDB = "/pvp/update_config_fromdb", RouterResetDB = "/pvp/reset_db",
        RouterWriteLog = "/pvp/write_log_file", RouterForceUpdateRanking = "/ranking/forceUpdateRanking", RouterUpdateVersion = "/ranking/updateVersion";

    // ---- Ladder
    public readonly string
        RouterUpdatePlayerData = "/ladder/update_player_data", RouterGetGroupLadder = "/ladder/get_group", RouterUpdateWinLose = "/ladder/update_win_lose",
        RouterGetLeaderBoardLadder = "/ladder/get_leaderboard", RouterGetTimeLadder = "/ladder/get_time_ladder",
        RouterGetRewardLadder = "/ladder/get_reward_ladder",
        RouterGetAllRewardLadder = "/ladder/get_all_reward", RouterCheckOnLadderBefore = "/ladder/check_on_last_ladder";

    // ---- backups, rankings, logs
    public readonly string
        RouterBackupData = "/backup/backup_data", RouterRestoreData = "/backup/restore_data",
        RouterUpdateRankingData = "/ranking/updateRanking", RouterGetRankingData = "/ranking/getRanking", RouterGetVersion = "/ranking/getVersion",
        RouterGetExchangeRate = "/ranking/get_exchange_rate", RouterPostScore = "/ranking/post_score", RouterGetScores = "/ranking/get_scores",
        RouterLogException = "/log/exception", RouterLogIAP = "/log/transaction";

    /// <summary>Base address for a route, chosen by its first segment.</summary>
    public string HostOf(string route) => route.Split('/')[1] switch
    {
        "backup" => BackupHost,
        "ranking" => RankingHost,
        "log" => LogHost,
        _ => PvpHost,
    };

    /// <summary>Uses one server for all routes.</summary>
    public void SetHosts(string address) => PvpHost = BackupHost = RankingHost = LogHost = address.TrimEnd('/');
}
