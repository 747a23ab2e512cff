using Krelo.Engine;

namespace Krelo.Online;

/// <summary>Where the far end is, and what can be asked there.</summary>
public sealed class Config
{
    public static Config Instance => Stage.Current.Service<Config>();

    /// <summary>Like "http://there:8080". Empty while nobody is there: then nothing is asked.</summary>
    public string PvpHost = "", BackupHost = "", RankingHost = "", LogHost = "";

    // ---- duels and what all players share
    public readonly string
        RouterPvp = "/pvp/battle_end", RouterMatching = "/pvp/matching", RouterLastRank = "/pvp/last_rank", RouterGetNameRandom = "/pvp/get_name_random",
        RouterCheckName = "/pvp/check_name", RouterCheckRequireChangeName = "/pvp/check_require_change_name", RouterIsValidPVP = "/pvp/valid_join_pvp",
        RouterCheckGiftCode = "/pvp/check_giftcode", RouterGetRewarded = "/pvp/get_rewarded", RouterGetLockIos = "/pvp/get_lock_ios",
        RouterGetVersionAndroid = "/pvp/get_version", RouterLeaderboard = "/pvp/leaderboard", RouterTime = "/pvp/time",
        RouterGetTimeArena = "/pvp/get_time_arena", RouterGetSession = "/pvp/get_session", RouterFriends = "/pvp/friends";

    // ---- the console
    public readonly string
        RouterUpdateVersionAndroid = "/pvp/update_version", RouterUpdateVersionIos = "/pvp/update_version_ios", RouterUpdateSession = "/pvp/update_session",
        RouterUpdateRewarded = "/pvp/update_rewarded", RouterSetTimeArena = "/pvp/set_time_arena", RouterBanUser = "/pvp/set_ban",
        RouterUnbanUser = "/pvp/unban", RouterUnlockGiftCode = "/pvp/unlock_giftcode", RouterSetLockIos = "/pvp/set_lock_ios",
        RouterLockServer = "/pvp/lock_server", RouterUpdateConfigDB = "/pvp/update_config_fromdb", RouterResetDB = "/pvp/reset_db",
        RouterWriteLog = "/pvp/write_log_file", RouterForceUpdateRanking = "/ranking/forceUpdateRanking", RouterUpdateVersion = "/ranking/updateVersion";

    // ---- the Ladder
    public readonly string
        RouterUpdatePlayerData = "/ladder/update_player_data", RouterGetGroupLadder = "/ladder/get_group", RouterUpdateWinLose = "/ladder/update_win_lose",
        RouterGetLeaderBoardLadder = "/ladder/get_leaderboard", RouterGetTimeLadder = "/ladder/get_time_ladder",
        RouterGetRewardLadder = "/ladder/get_reward_ladder",
        RouterGetAllRewardLadder = "/ladder/get_all_reward", RouterCheckOnLadderBefore = "/ladder/check_on_last_ladder";

    // ---- copies, rankings, reports
    public readonly string
        RouterBackupData = "/backup/backup_data", RouterRestoreData = "/backup/restore_data",
        RouterUpdateRankingData = "/ranking/updateRanking", RouterGetRankingData = "/ranking/getRanking", RouterGetVersion = "/ranking/getVersion",
        RouterGetExchangeRate = "/ranking/get_exchange_rate", RouterPostScore = "/ranking/post_score", RouterGetScores = "/ranking/get_scores",
        RouterLogException = "/log/exception", RouterLogIAP = "/log/transaction";

    /// <summary>Whoever answers a family of routes: the first word of a route names it.</summary>
    public string HostOf(string route) => route.Split('/')[1] switch
    {
        "backup" => BackupHost,
        "ranking" => RankingHost,
        "log" => LogHost,
        _ => PvpHost,
    };

    /// <summary>One server that does everything.</summary>
    public void SetHosts(string address) => PvpHost = BackupHost = RankingHost = LogHost = address.TrimEnd('/');
}
