/*
 * Looks up what a gift code gives and, on a claim, records it as used by that player. Both routes
 * go through the same checks in Reply, which answers 429, 401, 404 or 403, or else the gift's
 * stored JSON.
 */
namespace Krelo.Server;

/// <summary>Gift codes, each valid once per player. The result is the HTTP status.</summary>
sealed class GiftCodes(Store store, GameData gameData, Players players)
{
    const int AttemptsOfPlayer = 10, AttemptsOfAddress = 30;
    static readonly TimeSpan ClaimRepeats = TimeSpan.FromMinutes(1);

    /// <summary>Prevents guessing codes.</summary>
    readonly QuotaCounter attempts = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/giftcode/check", request => Reply(request, isClaim: false));
        routes.Post("/giftcode/claim", request => Reply(request, isClaim: true));
    }

    GameResponse Reply(GameRequest request, bool isClaim)
    {
        var user = request["user_id"];
        var code = request["code"].Trim().ToUpperInvariant();
        // Counted by address before the ownership check, so requests refused with 401 use up this
        // quota too; the player's own quota is touched after it.
        if (!attempts.TryUse("at " + request.Address, AttemptsOfAddress, request.Now)) return new("", 429);
        if (!players.IsOwnerOfAccount(request, user) || isClaim && !players.IsRegistered(user))
            return new("", 401);
        if (!attempts.TryUse(user, AttemptsOfPlayer, request.Now)) return new("", 429);
        if (!gameData.giftCodes.TryGetValue(code, out var gift)) return new("", 404);
        var used = store.Scalar<string>($"select at from used where code={code} and user={user}");
        // The response of a claim may have been lost, so it can be repeated.
        bool isRepeated = isClaim && used != null && ServerClock.Read(used) is { } at && (request.Now - at).Duration() < ClaimRepeats;
        // A claim repeated after 30 seconds gets the gift again without a second row, but a check
        // of a used code gets 403 even then.
        if (used != null && !isRepeated) return new("", 403);
        if (isClaim && used == null) store.Execute($"insert into used values ({code}, {user}, {ServerClock.Write(request.Now)})");
        return new(gift.GetRawText());
    }
}
