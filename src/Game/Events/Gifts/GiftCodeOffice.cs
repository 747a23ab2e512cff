using System.Collections;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Events;

/// <summary>Asks the far end about secret words: first what one is good for, then to have it.</summary>
sealed class GiftCodeOffice
{
    const int IdGame = 2;
    const float Patience = 15;

    /// <summary>Somebody else may keep the words; else it is whoever answers everything else.</summary>
    static string Address => RemoteConfig.Instance.GetStringValue("gift_code_service") is { Length: > 0 } other ? other.TrimEnd('/') : Config.Instance.PvpHost;

    public int Status { get; private set; }
    public string Text { get; private set; } = "";

    public IEnumerator Check(string code) => Ask("/giftcode/check", code);
    public IEnumerator Claim(string code) => Ask("/giftcode/claim", code);

    IEnumerator Ask(string route, string code)
    {
        (Status, Text) = (0, "");
        if (Address == "") ServerManager.Instance?.Init();
        if (Address == "") yield break;
        var player = GameManager.Instance.dataPlayerCreated;
        bool isKnown = player.isLoggedGoogle && player.GetSocialId() != "";
        // the key proves who asks, and the password that he was invited; both are nobody else's business
        var server = Address == Config.Instance.PvpHost ? ServerManager.Instance : null;
        var call = Stage.Current.Service<Web>().PostForm(Address + route,
            [("game_id", $"{IdGame}"), ("login_provider", isKnown ? "1" : "0"), ("user_id", isKnown ? player.GetSocialId() : Account.Instance.id),
                ("code", code), .. server != null ? [server.Password] : Array.Empty<(string, string)>()],
            server != null ? [server.Owner] : [], Patience);
        yield return call;
        (Status, Text) = (call.Status, call.Text);
    }
}
