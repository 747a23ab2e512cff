/*
 * Turns each admin action into one POST through Send, with the console key as the "pa" field. Most
 * methods go through Command, which reduces the reply to a bool, or CommandForCode, which passes
 * on the result code; SendUpdateVersion calls Send itself because it needs the version in the
 * reply. Connect must have stored the console key first, which Send allows for by building the
 * form only once a host is known.
 */
namespace Krelo.Online;

// Commands of the admin console. They need the operator's password, and report success only if the server confirms them.
public sealed partial class ServerManager
{
    /// <summary>
    /// A null reply matches neither constant, so a missing or unreadable response counts as
    /// failure.
    /// </summary>
    static bool HasSucceeded(Error? reply) => reply?.er is (int)ErrorCode.Success or (int)ErrorCode.Server_Success;

    /// <summary>
    /// The lambda delays reading ConsoleKey until Send has a host, since Connect replaces
    /// configSercurity. As "pa" is already in the form, WithPassword doesn't add the player's
    /// password.
    /// </summary>
    void Command(string route, Action<bool>? callback, params (string, string)[] fields) =>
        Send<Error>(route, () => [("pa", configSercurity.ConsoleKey), .. fields], reply => callback?.Invoke(HasSucceeded(reply)));

    /// <summary>
    /// Without a reply the callback gets Server_Normal_Error, so callers can't tell a lost
    /// connection from a server that answers with that code.
    /// </summary>
    void CommandForCode(string route, Action<int>? callback, params (string, string)[] fields) =>
        Send<Error>(route, () => [("pa", configSercurity.ConsoleKey), .. fields], reply => callback?.Invoke(reply?.er ?? (int)ErrorCode.Server_Normal_Error));

    /// <summary>Sets the version for a platform.</summary>
    /// <param name="platform">"Android" or "iOS"; nothing is sent for others.</param>
    /// <param name="callback">Gets the new version; empty on failure.</param>
    public void SendUpdateVersion(string platform, string version, Action<string>? callback)
    {
        // "Android" must match exactly, while any text that ends in "iOS" is accepted; case
        // matters in both.
        var route = platform == "Android" ? Config.Instance.RouterUpdateVersionAndroid
            : platform.EndsWith("iOS") ? Config.Instance.RouterUpdateVersionIos
            : null;
        if (route == null)
        {
            Log.Error($"There are no versions for \"{platform}\".");
            // Runs before this method returns, unlike the answer to a request that waits for the
            // server.
            callback?.Invoke("");
            return;
        }
        // HasSucceeded is false for null, which is why reply! can't fail here. A confirmed reply
        // without a version also gives an empty text.
        Send<VersionData>(route, () => [("pa", configSercurity.ConsoleKey), ("ve", version)],
            reply => callback?.Invoke(HasSucceeded(reply) ? reply!.ve ?? "" : ""));
    }

    [PublicApi] public void SendUpdateSession(string timeStart, int numberSession, Action<bool>? callback) =>
        Command(Config.Instance.RouterUpdateSession, callback, ("ti", timeStart), ("ns", Number(numberSession)));

    [PublicApi] public void SendUpdateRewarded(string rewarded, Action<bool>? callback) =>
        Command(Config.Instance.RouterUpdateRewarded, callback, ("rw", rewarded));

    [PublicApi] public void SendSetTimeArena(string timeStart, string timeEnd, Action<bool>? callback) =>
        Command(Config.Instance.RouterSetTimeArena, callback, ("ts", timeStart), ("te", timeEnd));

    public void SendBanUser(string id, Action<bool>? callback) => Command(Config.Instance.RouterBanUser, callback, ("id", id), ("ch", "True"));
    public void SendUnbanUser(string id, Action<bool>? callback) => Command(Config.Instance.RouterUnbanUser, callback, ("id", id));
    [PublicApi] public void UnlockGiftCode(string id, Action<int>? callback) => CommandForCode(Config.Instance.RouterUnlockGiftCode, callback, ("id", id));
    /// <summary>
    /// Sends "True" or "False". The callback gets the result code of the command, not the state of
    /// the lock, which GetLockIos requests.
    /// </summary>
    public void SetLockIos(bool isLock, Action<int>? callback) => CommandForCode(Config.Instance.RouterSetLockIos, callback, ("lo", isLock.ToString()));
    [PublicApi] public void SendSetLock(bool isLock, Action<bool>? callback) =>
        Command(Config.Instance.RouterLockServer, callback, ("lock", isLock.ToString()));
    public void SendUpdateConfigFromDB(Action<bool>? callback) => Command(Config.Instance.RouterUpdateConfigDB, callback);
    public void SendResetDB(Action<bool>? callback) => Command(Config.Instance.RouterResetDB, callback);
    public void SendWriteLog(Action<bool>? callback) => Command(Config.Instance.RouterWriteLog, callback);
    public void ForceUpdateRanking(Action<bool>? callback) => Command(Config.Instance.RouterForceUpdateRanking, callback);

    /// <summary>Sets the versions that <see cref="SendGetVersion"/> returns. Version 1.2.3 is 10203.</summary>
    public void SendSetVersion(int platform, int currentVersion, int forceVersion, Action<bool>? callback) =>
        Command(Config.Instance.RouterUpdateVersion, callback, ("pf", Number(platform)), ("cv", Number(currentVersion)), ("fv", Number(forceVersion)));
}
