using Krelo.Engine;

namespace Krelo.Online;

// Rankings and backups.
public sealed partial class ServerManager
{
    /// <summary>Sent by test builds: their backups always replace the existing one.</summary>
    const int AnyVersion = -1000;
    /// <summary>Timeout of backup requests, relative to others.</summary>
    const float BackupTimeoutFactor = 6;
    internal const string KeyVersionData = "KeyVersionData", KeyEnableRestore = "KeyEnableRestore", KeySentBackups = "SentCopies";
    /// <summary>Number of own backups that the game remembers. Enough for some weeks, in case the operator restores the server's data.</summary>
    const int MaxSentBackups = 100;

    /// <summary>Details of the backup that prevented the last one, since it belongs to another game. Null after a successful backup.</summary>
    public BackupResult? NewerBackup { get; private set; }

    /// <summary>Test builds: account whose backup is restored next.</summary>
    public string idTest = "";

    string Edition => Hub.isBuyVersion ? "1" : "0";

    // ---- rankings

    /// <summary>Sends a result to a leaderboard.</summary>
    public void UpdateRanking(string data, Action<bool>? callback) =>
        Send<Error>(Config.Instance.RouterUpdateRankingData, () => [("data", data)], reply => callback?.Invoke(reply is { IsSuccess: true }));

    public void GetRanking(int typeRanking, int sizeLeaderboard, int mapId, Action<ResultRequestRank> callback) =>
        Send<ResultRequestData>(Config.Instance.RouterGetRankingData,
            () => [("tr", Number(typeRanking)), ("sl", Number(sizeLeaderboard)), ("mp", Number(mapId))], reply =>
            callback(new(reply?.er ?? Disconnect, reply?.data is { Length: > 0 } text && Record.TryRead<RankResultData>(text, out var board) ? board : null)));

    // ---- backups

    /// <summary>Sends a backup.</summary>
    /// <param name="isAuto">No messages are shown.</param>
    public void BackupData(bool isAuto, string id, string data, Action<bool> callback)
    {
        var settings = Stage.Service<Settings>();
        var known = settings.GetText(KeySentBackups);
        StoreSentDigest(data);                                // before the request, since its response may be lost
        Send<BackupResult>(Config.Instance.RouterBackupData, () =>
        [
            ("id", id), ("dt", data), ("bv", Edition), ("vd", Number(Hub.isTest ? AnyVersion : settings.GetInt(KeyVersionData))),
            ("dv", Environment.MachineName), ("lm", known),
        ], reply =>
        {
            if (reply is { IsSuccess: true }) settings.SetInt(KeyVersionData, reply.vd);
            if (reply != null) NewerBackup = reply is { IsSuccess: false, ti.Length: > 0 } ? reply : null;
            if (NewerBackup == null && !isAuto && reply != null) GetErrorCode(reply.er);  // without a response, the caller offers a retry
            if (NewerBackup != null && !isAuto) settings.SetInt(KeyEnableRestore, 0);
            callback(reply is { IsSuccess: true });
        }, signed: data, timeout * BackupTimeoutFactor);
    }

    /// <summary>Marks a backup as the predecessor of the local game, so that the next one replaces it.</summary>
    public void ContinueFrom(BackupData copy)
    {
        Stage.Service<Settings>().SetInt(KeyVersionData, copy.vd);
        StoreSentDigest(copy.dt ?? "");
        NewerBackup = null;
    }

    /// <summary>True if the backup was sent by this game, or restored to it.</summary>
    public bool IsOwnBackup(BackupData copy) => Stage.Service<Settings>().GetText(KeySentBackups).Contains(MD5Hash(copy.dt ?? ""));

    void StoreSentDigest(string copy)
    {
        var settings = Stage.Service<Settings>();
        var known = settings.GetText(KeySentBackups).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        settings.SetText(KeySentBackups, string.Join(' ', known.TakeLast(MaxSentBackups - 1).Append(MD5Hash(copy))));
    }

    /// <summary>Downloads the backup of an account.</summary>
    /// <param name="callback">Gets whether a backup exists, the backup, and whether there was no response.</param>
    public void RestoreData(string id, bool isNotice, Action<bool, BackupData?, bool> callback)
    {
        if (Hub.isTest && idTest != "")
        {
            id = idTest;
            idTest = "";                                   // only once
        }
        Send<BackupData>(Config.Instance.RouterRestoreData, () => [("id", id), ("bv", Edition)], reply =>
        {
            if (isNotice && reply is { er: (int)ErrorCode.Server_User_Not_Exist }) Needs.CloseWaiting(Text("restore_none"));
            else if (isNotice && reply is { IsSuccess: false }) GetErrorCode(reply.er);
            callback(reply is { IsSuccess: true }, reply, reply == null);
        }, signed: id, timeout * BackupTimeoutFactor);
    }
}
