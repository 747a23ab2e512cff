using Krelo.Engine;

namespace Krelo.Online;

// Rankings, and copies of the whole game.
public sealed partial class ServerManager
{
    /// <summary>Test builds may overwrite every copy.</summary>
    const int AnyVersion = -1000;
    /// <summary>Times as long as any other question.</summary>
    const float CopyTimeoutFactor = 6;
    internal const string KeyVersionData = "KeyVersionData", KeyEnableRestore = "KeyEnableRestore", KeySentCopies = "SentCopies";
    /// <summary>A lucky evening brings a dozen, and an operator may put back what he kept a week ago.</summary>
    const int MaxSentCopies = 100;

    /// <summary>Why the last copy was refused: the far end holds one of another game. Null after one that was taken.</summary>
    public BackupResult? NewerCopy { get; private set; }

    /// <summary>In a test build, whose copy to fetch instead of one's own.</summary>
    public string idTest = "";

    string Edition => Hub.isBuyVersion ? "1" : "0";

    // ---- rankings

    /// <summary>Sends a result and doesn't wait for thanks.</summary>
    public void UpdateRanking(string data, Action<bool>? callback) =>
        Send<Error>(Config.Instance.RouterUpdateRankingData, () => [("data", data)], reply => callback?.Invoke(reply is { IsSuccess: true }));

    public void GetRanking(int typeRanking, int sizeLeaderboard, int mapId, Action<ResultRequestRank> callback) =>
        Send<ResultRequestData>(Config.Instance.RouterGetRankingData,
            () => [("tr", Number(typeRanking)), ("sl", Number(sizeLeaderboard)), ("mp", Number(mapId))], reply =>
            callback(new(reply?.er ?? Disconnect, reply?.data is { Length: > 0 } text && Record.TryRead<RankResultData>(text, out var board) ? board : null)));

    // ---- copies

    /// <param name="isAuto">The daily copy says nothing when it fails.</param>
    public void BackupData(bool isAuto, string id, string data, Action<bool> callback)
    {
        var settings = Stage.Service<Settings>();
        var known = settings.GetText(KeySentCopies);
        RememberSent(data);                                    // now, for the answer may get lost
        Send<BackupResult>(Config.Instance.RouterBackupData, () =>
        [
            ("id", id), ("dt", data), ("bv", Edition), ("vd", Number(Hub.isTest ? AnyVersion : settings.GetInt(KeyVersionData))),
            ("dv", Environment.MachineName), ("lm", known),
        ], reply =>
        {
            if (reply is { IsSuccess: true }) settings.SetInt(KeyVersionData, reply.vd);
            if (reply != null) NewerCopy = reply is { IsSuccess: false, ti.Length: > 0 } ? reply : null;
            if (NewerCopy == null && !isAuto && reply != null) GetErrorCode(reply.er);         // without any reply, whoever asked offers to try again
            if (NewerCopy != null && !isAuto) settings.SetInt(KeyEnableRestore, 0);
            callback(reply is { IsSuccess: true });
        }, signed: data, timeout * CopyTimeoutFactor);
    }

    /// <summary>The next copy of this game takes the place of a certain one.</summary>
    public void ContinueFrom(BackupData copy)
    {
        Stage.Service<Settings>().SetInt(KeyVersionData, copy.vd);
        RememberSent(copy.dt ?? "");
        NewerCopy = null;
    }

    /// <summary>This game comes after that copy: it sent it, or was brought back from it.</summary>
    public bool IsOwnCopy(BackupData copy) => Stage.Service<Settings>().GetText(KeySentCopies).Contains(MD5Hash(copy.dt ?? ""));

    void RememberSent(string copy)
    {
        var settings = Stage.Service<Settings>();
        var known = settings.GetText(KeySentCopies).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        settings.SetText(KeySentCopies, string.Join(' ', known.TakeLast(MaxSentCopies - 1).Append(MD5Hash(copy))));
    }

    /// <param name="callback">Told whether there is a copy, the copy, and whether there was no reply at all.</param>
    public void RestoreData(string id, bool isNotice, Action<bool, BackupData?, bool> callback)
    {
        if (Hub.isTest && idTest != "") (id, idTest) = (idTest, "");       // the next one is one's own again
        Send<BackupData>(Config.Instance.RouterRestoreData, () => [("id", id), ("bv", Edition)], reply =>
        {
            if (isNotice && reply is { er: (int)ErrorCode.Server_User_Not_Exist }) Needs.CloseWaiting(Text("restore_none"));
            else if (isNotice && reply is { IsSuccess: false }) GetErrorCode(reply.er);
            callback(reply is { IsSuccess: true }, reply, reply == null);
        }, signed: id, timeout * CopyTimeoutFactor);
    }
}
