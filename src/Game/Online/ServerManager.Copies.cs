using System.Globalization;
using Krelo.Engine;

namespace Krelo.Online;

// Rankings, and copies of the whole game.
public sealed partial class ServerManager
{
    /// <summary>Test builds may overwrite every copy.</summary>
    const int AnyVersion = -1000;
    /// <summary>Times as long as any other question.</summary>
    const float CopiesTake = 6;
    internal const string KeyVersionData = "KeyVersionData", KeyEnableRestore = "KeyEnableRestore", KeySentCopies = "SentCopies";
    const int MostSent = 8;

    /// <summary>Why the last copy was refused: the far end holds one of another game. Null after one that was taken.</summary>
    public BackupResult? NewerCopy { get; private set; }

    /// <summary>In a test build, whose copy to fetch instead of one's own.</summary>
    public string idTest = "";

    string Edition => Hub.isBuyVersion ? "1" : "0";

    // ---- rankings

    /// <summary>Sends a result and doesn't wait for thanks.</summary>
    public void UpdateRanking(string data, Action<bool>? callback) =>
        Ask<Error>(Config.Instance.RouterUpdateRankingData, () => [("data", data), Password], reply => callback?.Invoke(reply is { IsSuccess: true }));

    public void GetRanking(int typeRanking, int sizeLeaderboard, int mapId, Action<ResultRequestRank> callback) =>
        Ask<ResultRequestData>(Config.Instance.RouterGetRankingData, () => [("tr", Number(typeRanking)), ("sl", Number(sizeLeaderboard)), ("mp", Number(mapId))], reply =>
            callback(new(reply?.er ?? Disconnect, reply?.data is { Length: > 0 } text && Record.TryRead<RankResultData>(text, out var board) ? board : null)));

    // ---- copies

    /// <param name="isAuto">The daily copy says nothing when it is refused.</param>
    public void BackupData(bool isAuto, string id, string data, Action<bool> callback)
    {
        var settings = Stage.Service<Settings>();
        // if the answer is lost, these tell the far end that the copy which it holds is one of ours
        var (sent, mark) = (settings.GetText(KeySentCopies), MD5Hash(data));
        settings.SetText(KeySentCopies, string.Join(' ', sent.Split(' ', StringSplitOptions.RemoveEmptyEntries).TakeLast(MostSent - 1).Append(mark)));
        Ask<BackupResult>(Config.Instance.RouterBackupData, () =>
        [
            ("id", id), ("dt", data), ("bv", Edition), ("vd", Number(Hub.isTest ? AnyVersion : settings.GetInt(KeyVersionData))), ("dv", Environment.MachineName), ("lm", sent),
        ], reply =>
        {
            if (reply is { IsSuccess: true }) Follow(reply.vd, after: mark);
            if (reply != null) NewerCopy = reply is { IsSuccess: false, ti.Length: > 0 } ? reply : null;
            if (reply is not { IsSuccess: false, ti.Length: > 0 })
            {
                if (!isAuto && reply != null) GetErrorCode(reply.er);              // without any reply, whoever asked offers to try again
            }
            else if (!isAuto)
            {
                var time = UtilityGame.ConvertStringTime(reply.ti).ToLocalTime().ToString("d MMM yyyy, HH:mm", CultureInfo.InvariantCulture);
                Needs.Notify(UtilityGame.Format(Text("save_data_at_on_device"), time, TypedText.Guard(reply.dv ?? "")));
                settings.SetInt(KeyEnableRestore, 0);
            }
            callback(reply is { IsSuccess: true });
        }, signed: data, patience * CopiesTake);
    }

    /// <summary>The next copy of this game comes after a certain one.</summary>
    /// <param name="after">Its mark, if this game sent it: another one may still be on its way.</param>
    public void Follow(int version, string after = "")
    {
        var settings = Stage.Service<Settings>();
        settings.SetInt(KeyVersionData, version);
        settings.SetText(KeySentCopies, string.Join(' ', settings.GetText(KeySentCopies).Split(' ').SkipWhile(mark => mark != after).Skip(1)));
        NewerCopy = null;
    }

    /// <param name="callback">Told whether there is a copy, the copy, and whether there was no reply at all.</param>
    public void RestoreData(string id, bool isNotice, Action<bool, BackupData?, bool> callback)
    {
        if (Hub.isTest && idTest != "") (id, idTest) = (idTest, "");       // the next one is one's own again
        Ask<BackupData>(Config.Instance.RouterRestoreData, () => [("id", id), ("bv", Edition)], reply =>
        {
            if (isNotice && reply is { IsSuccess: false }) GetErrorCode(reply.er);
            callback(reply is { IsSuccess: true }, reply, reply == null);
        }, signed: id, patience * CopiesTake);
    }
}
