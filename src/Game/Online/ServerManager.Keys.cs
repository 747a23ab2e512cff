using System.Collections;
using Krelo.Engine;
using Krelo.Server;

namespace Krelo.Online;

// How somebody else's server comes to know this player.
public sealed partial class ServerManager
{
    const int NotFound = 404;

    /// <summary>The server that needs to be told nothing more.</summary>
    string introducedTo = "";

    sealed class KeyData : Error
    {
        /// <summary>Shows that the server knows the key of this account; empty if it has none.</summary>
        public string kn = "";
        /// <summary>The addresses that the server has, and had.</summary>
        public string[] at = [];
    }

    /// <summary>A server may know this player by another key than that for its address: an older game told it one, or it has moved. If it shows that it does, it
    /// hears that one once more, and only the new one from then on. Whoever passes the question on to it can't show that, for it names its own address.</summary>
    /// <param name="answer">Told whether anybody is there.</param>
    IEnumerator Introduce(float patience, Action<bool> answer)
    {
        var (host, player) = (Config.Instance.PvpHost, Account.Instance);
        var key = PlayerKey.For(player.key, host);
        for (string? old = ""; old != null;)
        {
            var call = Stage.Service<Web>().PostForm(host + Config.Instance.RouterCheckKey, [("id", player.id), ("old", old), Password], [("ow", key)], patience);
            yield return call;
            answer(call.Status != 0);
            if (call.Status == NotFound) break;            // an older one
            if (call.Text == "" || !Record.TryRead<KeyData>(call.Text, out var reply) || !reply.IsSuccess) yield break;
            bool IsKnown(string one) => reply.kn == PlayerKey.Proof(PlayerKey.Digest(one), host);
            bool isDone = reply.kn == "" || IsKnown(key);
            if (isDone) player.Forget(host);
            old = isDone || old != "" ? null : reply.at.Select(address => PlayerKey.For(player.key, address)).Append(player.key).FirstOrDefault(IsKnown);
        }
        introducedTo = host;
    }
}
