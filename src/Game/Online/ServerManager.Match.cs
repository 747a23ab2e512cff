using System.Collections;
using System.Globalization;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

// Duels, names and versions.
public sealed partial class ServerManager
{
    /// <summary>Platform number of desktops; 1 and 2 are phones.</summary>
    const string Platform = "0";
    /// <summary>Settings key, followed by the hero's id: end of the week of a duel whose report was not confirmed.</summary>
    internal const string KeyUnsentDuel = "UnheardDuel";

    // ---- duels

    /// <summary>Reports a duel, and stores that it must be repeated until the server confirms it. Does nothing in trial fights.</summary>
    /// <param name="callback">Gets the result code, and whether it means success.</param>
    /// <param name="isNoti">Shows a message for the result code.</param>
    public void SendEndBattle(EndBattleData data, Action<int, bool>? callback, bool isNoti)
    {
        if (Hub.isTryingHero) return;
        ExpectDuel(data.id);
        Send<Error>(Config.Instance.RouterPvp, () =>
        [
            ("id", data.id), ("na", data.na), ("lv", Number(data.lv)), ("lel", Number(data.lel)), ("wel", Number(data.wel)), ("bc", Number(data.bc)),
            ("bw", Number(data.bw)), ("bs", Number(data.bs)), ("wr", data.wr.ToString(CultureInfo.InvariantCulture)), ("dt", data.dt), ("rv", data.rv),
        ], reply =>
        {
            if (reply != null && reply.er != (int)ErrorCode.Maintain) Stage.Service<Settings>().Remove(KeyUnsentDuel + data.id);
            if (isNoti && reply != null) GetErrorCode(reply.er);
            callback?.Invoke(reply?.er ?? (int)ErrorCode.Time_Out, reply is { IsSuccess: true });
        });
    }

    /// <summary>Stores that a duel must be reported, so that <see cref="ResendDuel"/> does it even if the game is closed before its end.</summary>
    public void ExpectDuel(string id)
    {
        if (serverTime != null) Stage.Service<Settings>().SetText(KeyUnsentDuel + id, serverTime.timeEnd);
    }

    /// <summary>Repeats an unconfirmed report, unless its week is over. Waits while a duel is undecided.</summary>
    public void ResendDuel()
    {
        if (Hub.currentDataPlayer is { isPlayingBattlePVP: true }) return;
        var settings = Stage.Service<Settings>();
        var key = KeyUnsentDuel + Hub.currentDataPlayer?.GetPVPId();
        if (!settings.Has(key) || UtilityGame.serverNow is not { } now) return;
        if (now < UtilityGame.ConvertStringTime(settings.GetText(key))) SendEndBattle(DuelReport.Create(), callback: null, isNoti: false);
        else settings.Remove(key);
    }

    /// <summary>Searches for an opponent. None_Enemy (402) returns only a name. The caller must close the waiting indicator.</summary>
    /// <param name="excludedName">Name to exclude.</param>
    public void FindMatching(string id, Action<int, FindMatchingData?>? callback, string excludedName = "") => Send<FindMatchingData>(Config.Instance.RouterMatching,
        () => [("id", id), ("no", excludedName), ("dt", StringCompressor.CompressString(Record.Write(DuelReport.Hero())))], reply =>
    {
        HandleCode(reply?.er);
        callback?.Invoke(reply?.er ?? (int)ErrorCode.Normal_Error, reply);
    });

    /// <summary>Requests the rank in the last finished week, from 0, if its reward wasn't paid yet.</summary>
    public void GetLastRank(string id, Action<int, int>? callback) => Send<LastRankData>(Config.Instance.RouterLastRank,
        () => [("id", id), ("ss", Number(PaidRewards.PaidUntil(PaidRewards.Week, id, session)))],
        reply => callback?.Invoke(HandleCode(reply?.er), reply?.rk ?? 0));

    [PublicApi] public void GetNameRandom(Action<int, string>? callback) =>
        Send<NameData>(Config.Instance.RouterGetNameRandom, form: null, reply => callback?.Invoke(HandleCode(reply?.er), reply?.na ?? ""));

    // ---- names and joining; the callers handle the result codes

    [PublicApi] public void CheckName(string name, Action<int>? callback) =>
        Send<Error>(Config.Instance.RouterCheckName, () => [("na", name)], reply => ReportCode(reply, callback));

    public void CheckRequiredChangeName(string id, string nameUser, Action<int>? callback) =>
        Send<Error>(Config.Instance.RouterCheckRequireChangeName, () => [("id", id), ("na", nameUser)], reply => ReportCode(reply, callback));

    public void CheckValidJoinPVP(string id, string name, Action<int>? callback) => Send<Error>(Config.Instance.RouterIsValidPVP,
        () => [("id", id), ("na", name), ("vs", UtilityGame.GetVersion()), ("pf", Platform)], reply =>
    {
        if ((ErrorCode?)reply?.er is (ErrorCode.Success or ErrorCode.Cheated) and var code)
            Ban(code == ErrorCode.Cheated);
        callback?.Invoke(reply?.er ?? Disconnect);
    });

    void ReportCode(Error? reply, Action<int>? callback)
    {
        if (reply == null) GetErrorCode(Disconnect);
        callback?.Invoke(reply?.er ?? Disconnect);
    }

    public void CheckGiftCode(string id, Action<int>? callback) =>
        Send<Error>(Config.Instance.RouterCheckGiftCode, () => [("id", id)], reply => callback?.Invoke(HandleCode(reply?.er)));

    // ---- settings of the server

    [PublicApi] public void GetRewarded(Action<int, string>? callback) =>
        Send<RewardedData>(Config.Instance.RouterGetRewarded, form: null, reply => callback?.Invoke(HandleCode(reply?.er), reply?.rw ?? ""));

    /// <param name="callback">Gets 1 for on, 0 for off, -2 if there was no response.</param>
    public void GetLockIos(Action<int>? callback)
    {
        if (callback != null) Send<GetLockIosData>(Config.Instance.RouterGetLockIos, form: null, reply => callback(reply == null ? -2 : reply.lo ? 1 : 0));
    }

    public void GetVersion(Action<int, string>? callback) =>
        Send<VersionData>(Config.Instance.RouterGetVersionAndroid, form: null, reply => callback?.Invoke(HandleCode(reply?.er), reply?.ve ?? ""));

    /// <summary>Requests the supported versions. The callback gets null if there is no valid response.</summary>
    public void SendGetVersion(Action<VersionRequiredData?> callback) => Send(Config.Instance.RouterGetVersion, () => [("pf", Platform)], callback);

    /// <summary>Requests an exchange rate. The callback is called only if it is known.</summary>
    public void SendGetExchangeRate(string countryCode, Action<float>? callback) => Run(ISendGetExchangeRate(countryCode, callback));

    /// <summary>Requests an exchange rate, as a coroutine.</summary>
    public IEnumerator ISendGetExchangeRate(string countryCode, Action<float>? callback) =>
        SendAndWait<ExchangeRateResult>(Config.Instance.RouterGetExchangeRate, () => [("cd", countryCode)], reply =>
    {
        if (reply is { IsSuccess: true } && reply.cd == countryCode) callback?.Invoke(reply.ex);
    });
}
