using System.Collections;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Client of the gift code service: checks a code and claims it.</summary>
sealed class GiftCodeClient
{
    const int IdGame = 2;
    const float Timeout = 15;

    /// <summary>URL of the service: configured separately, or else the game server.</summary>
    static string Address => RemoteConfig.Instance.GetStringValue("gift_code_service") is { Length: > 0 } other ? other.TrimEnd('/') : Config.Instance.PvpHost;

    public int Status { get; private set; }
    public string Text { get; private set; } = "";

    public IEnumerator Check(string code) => Send("/giftcode/check", code);
    public IEnumerator Claim(string code) => Send("/giftcode/claim", code);

    IEnumerator Send(string route, string code)
    {
        Status = 0;
        Text = "";
        if (Address == "") ServerManager.Instance?.Init();
        if (Address == "") yield break;
        var player = GameManager.Instance.dataPlayerCreated;
        bool isKnown = player.isLoggedGoogle && player.GetSocialId() != "";
        // the player's key and the server's password are sent only to the game server, not to a separate service
        var server = Address == Config.Instance.PvpHost ? ServerManager.Instance : null;
        var call = Stage.Current.Service<Web>().PostForm(Address + route,
            [("game_id", $"{IdGame}"), ("login_provider", isKnown ? "1" : "0"), ("user_id", isKnown ? player.GetSocialId() : Account.Instance.id),
                ("code", code), .. server != null ? [server.Password] : Array.Empty<(string, string)>()],
            server != null ? [server.Owner] : [], Timeout);
        yield return call;
        Status = call.Status;
        Text = call.Text;
    }
}
