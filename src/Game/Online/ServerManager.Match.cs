using System.Collections;
using System.Globalization;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

// Duels, names, versions.
public sealed partial class ServerManager
{
    /// <summary>What a desktop calls itself there; 1 and 2 are phones.</summary>
    const string Platform = "0";
    /// <summary>With a hero's name at the far end: the end of the week of a duel that it may not have heard of.</summary>
    internal const string KeyUnsentDuel = "UnheardDuel";

    // ---- duels

    /// <summary>Reports a duel, and remembers it until somebody has heard of it. While a hero is only being tried, nothing is reported
    /// and nobody is answered.</summary>
    /// <param name="callback">Told the code, and whether it is one of success.</param>
    /// <param name="isNoti">The player is told what the code means; otherwise whoever asks decides.</param>
    public void SendEndBattle(EndBattleData data, Action<int, bool>? callback, bool isNoti)
    {
        if (Hub.isTryingHero) return;
        var (settings, key) = (Stage.Service<Settings>(), KeyUnsentDuel + data.id);
        if (serverTime != null) settings.SetText(key, serverTime.timeEnd);
        Send<Error>(Config.Instance.RouterPvp, () =>
        [
            ("id", data.id), ("na", data.na), ("lv", Number(data.lv)), ("lel", Number(data.lel)), ("wel", Number(data.wel)), ("bc", Number(data.bc)),
            ("bw", Number(data.bw)), ("bs", Number(data.bs)), ("wr", data.wr.ToString(CultureInfo.InvariantCulture)), ("dt", data.dt), ("rv", data.rv),
        ], reply =>
        {
            if (reply != null && reply.er != (int)ErrorCode.Maintain) settings.Remove(key);
            if (isNoti && reply != null) GetErrorCode(reply.er);
            callback?.Invoke(reply?.er ?? (int)ErrorCode.Time_Out, reply is { IsSuccess: true });
        });
    }

    /// <summary>Tells again how the hero stands, if nobody has heard of his last duel. When its week is over, it is worth nothing any more.</summary>
    public void ResendDuel()
    {
        var (settings, key) = (Stage.Service<Settings>(), KeyUnsentDuel + Hub.currentDataPlayer?.GetPVPId());
        if (!settings.Has(key) || UtilityGame.serverNow is not { } now) return;
        if (now < UtilityGame.ConvertStringTime(settings.GetText(key))) SendEndBattle(DuelReport.Create(), null, isNoti: false);
        else settings.Remove(key);
    }

    /// <summary>Looks for an opponent. None_Enemy (402) brings only a name; the sign of waiting stays until whoever asked closes it.</summary>
    /// <param name="but">The name of somebody who isn't wanted again right now.</param>
    public void FindMatching(string id, Action<int, FindMatchingData?>? callback, string but = "") => Send<FindMatchingData>(Config.Instance.RouterMatching,
        () => [("id", id), ("no", but), ("dt", StringCompressor.CompressString(Record.Write(DuelReport.Hero())))], reply =>
    {
        HandleCode(reply?.er);
        callback?.Invoke(reply?.er ?? (int)ErrorCode.Normal_Error, reply);
    });

    /// <summary>The place in the last finished week that wasn't paid yet, counted from 0.</summary>
    public void GetLastRank(string id, Action<int, int>? callback) => Send<LastRankData>(Config.Instance.RouterLastRank,
        () => [("id", id), ("ss", Number(PaidRewards.PaidUntil(PaidRewards.Week, id, session)))], reply => callback?.Invoke(HandleCode(reply?.er), reply?.rk ?? 0));

    [Offered] public void GetNameRandom(Action<int, string>? callback) =>
        Send<NameData>(Config.Instance.RouterGetNameRandom, null, reply => callback?.Invoke(HandleCode(reply?.er), reply?.na ?? ""));

    // ---- names and the way in; what their codes mean is up to whoever asks

    [Offered] public void CheckName(string name, Action<int>? callback) =>
        Send<Error>(Config.Instance.RouterCheckName, () => [("na", name)], reply => ReportCode(reply, callback));

    public void CheckRequiredChangeName(string id, string nameUser, Action<int>? callback) =>
        Send<Error>(Config.Instance.RouterCheckRequireChangeName, () => [("id", id), ("na", nameUser)], reply => ReportCode(reply, callback));

    public void CheckValidJoinPVP(string id, string name, Action<int>? callback) => Send<Error>(Config.Instance.RouterIsValidPVP,
        () => [("id", id), ("na", name), ("vs", UtilityGame.GetVersion()), ("pf", Platform)], reply =>
    {
        if ((ErrorCode?)reply?.er is (ErrorCode.Success or ErrorCode.Cheated) and var code) Ban(code == ErrorCode.Cheated);
        callback?.Invoke(reply?.er ?? Disconnect);
    });

    void ReportCode(Error? reply, Action<int>? callback)
    {
        if (reply == null) GetErrorCode(Disconnect);
        callback?.Invoke(reply?.er ?? Disconnect);
    }

    public void CheckGiftCode(string id, Action<int>? callback) =>
        Send<Error>(Config.Instance.RouterCheckGiftCode, () => [("id", id)], reply => callback?.Invoke(HandleCode(reply?.er)));

    // ---- what the far end sets for all

    [Offered] public void GetRewarded(Action<int, string>? callback) =>
        Send<RewardedData>(Config.Instance.RouterGetRewarded, null, reply => callback?.Invoke(HandleCode(reply?.er), reply?.rw ?? ""));

    /// <param name="callback">1 is on, 0 is off, -2 that nobody knows.</param>
    public void GetLockIos(Action<int>? callback)
    {
        if (callback != null) Send<GetLockIosData>(Config.Instance.RouterGetLockIos, null, reply => callback(reply == null ? -2 : reply.lo ? 1 : 0));
    }

    public void GetVersion(Action<int, string>? callback) =>
        Send<VersionData>(Config.Instance.RouterGetVersionAndroid, null, reply => callback?.Invoke(HandleCode(reply?.er), reply?.ve ?? ""));

    /// <summary>Asks which versions may still play. Null if there is no answer that can be read.</summary>
    public void SendGetVersion(Action<VersionRequiredData?> callback) => Send(Config.Instance.RouterGetVersion, () => [("pf", Platform)], callback);

    /// <summary>What a country's money is worth. Told only if that is known.</summary>
    public void SendGetExchangeRate(string countryCode, Action<float>? callback) => Run(ISendGetExchangeRate(countryCode, callback));

    /// <summary>The same, for those who want to wait for it.</summary>
    public IEnumerator ISendGetExchangeRate(string countryCode, Action<float>? callback) =>
        SendAndWait<ExchangeRateResult>(Config.Instance.RouterGetExchangeRate, () => [("cd", countryCode)], reply =>
    {
        if (reply is { IsSuccess: true } && reply.cd == countryCode) callback?.Invoke(reply.ex);
    });
}
