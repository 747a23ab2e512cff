/*
 * Sends exception texts and purchase receipts to the server as plain-text posts, with details such
 * as version and device in the headers. OnLogExeption filters and passes on to LogError, which
 * remembers the text and starts Post; LogIAP starts Post directly. Post is a coroutine that finds
 * the host, sends the body and waits for the reply, so callers return before the result is known.
 * The remembered errors are shared with isOldError, by which callers can recognise a repeat.
 */
using System.Collections;
using System.Text;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Sends errors and purchases to the server's log.</summary>
public sealed class ServerModuleLog : Component
{
    const int Desktop = 1;
    /// <summary>The server cuts longer reports.</summary>
    const int MaxLength = 4000;

    /// <summary>The last three errors, newest first.</summary>
    public string error1 = "", error2 = "", error3 = "";

    public enum LogType { Error, Assert, Warning, Log, Exception }

    /// <summary>Reports an exception if the caller forces it.</summary>
    [PublicApi] public void OnLogExeption(string condition, string stackTrace, LogType type, bool isValidForce = false)
    {
        // Both conditions must hold. As isValidForce defaults to false, a call that omits it sends
        // nothing.
        if (type != LogType.Exception || !isValidForce) return;
        LogError(UtilityGame.Format("{0} \n {1}", condition, stackTrace), Desktop, GameManager.Instance?.dataPlayerCreated.GetSocialId() ?? "", type);
    }

    public void LogError(string raw, int auth_provider, string auth_token, LogType type)
    {
        // The oldest entry moves first, or one text would fill all three. With b, a stored,
        // logging c leaves c, b, a.
        error3 = error2;
        error2 = error1;
        error1 = raw;
        Run(Post(Config.Instance.RouterLogException, raw,
        [
            ("game_version", UtilityGame.GetVersion()), ("device_model", Environment.MachineName), ("type", type.ToString()),
            ("auth_provider", $"{auth_provider}"), ("auth_token", auth_token),
        ]));
    }

    /// <summary>
    /// Compares the full text, before Post cuts it, so a differing stack trace makes it a new
    /// error.
    /// </summary>
    [PublicApi] public bool isOldError(string error) => error == error1 || error == error2 || error == error3;

    public void LogIAP(int auth_provider, string auth_token, string transaction_id, string receipt, string product_metadata, string product_definition) =>
        Run(Post(Config.Instance.RouterLogIAP, receipt,
        [
            ("transaction_id", transaction_id), ("product_metadata", product_metadata), ("product_definition", product_definition),
            ("game_version", UtilityGame.GetVersion()), ("device_model", Environment.MachineName), ("auth_token", auth_token),
            ("auth_provider", $"{auth_provider}"),
        ]));

    IEnumerator Post(string route, string body, (string, string)[] headers)
    {
        // Without a host for the route, the coroutine ends here and nothing is sent.
        if (Config.Instance.HostOf(route) is not { Length: > 0 } host) yield break;
        var call = Stage.Service<Web>().Post(host + route, Encoding.UTF8.GetBytes(body.Length <= MaxLength ? body : body[..MaxLength]),
            [("Content-Type", "text/plain; charset=utf-8"), .. headers.Select(header => (header.Item1, OneLine(header.Item2)))]);
        yield return call;
        if (call.Error != "") Log.Warning($"No reply from {route}: {call.Error}");
    }

    /// <summary>Escapes characters that are invalid in headers, as in JSON.</summary>
    static string OneLine(string text) => string.Concat(text.Select(letter => letter is >= ' ' and < '\x7f' ? letter.ToString() : $"\\u{(int)letter:x4}"));
}
