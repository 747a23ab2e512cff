namespace Krelo.Server;

/// <summary>Words that bring gifts, each once for everybody. Here the status of the reply says how it went.</summary>
sealed class GiftCodes(Store store, Facts facts, Players players)
{
    const int AttemptsOfPlayer = 10, AttemptsOfAddress = 30;
    static readonly TimeSpan ClaimRepeats = TimeSpan.FromMinutes(1);

    /// <summary>Nobody finds a code by trying them all, not even under many names.</summary>
    readonly QuotaCounter attempts = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/giftcode/check", request => Reply(request, isClaim: false));
        routes.Post("/giftcode/claim", request => Reply(request, isClaim: true));
    }

    GameResponse Reply(GameRequest request, bool isClaim)
    {
        var (user, code) = (request["user_id"], request["code"].Trim().ToUpperInvariant());
        if (!attempts.TryUse("at " + request.Address, AttemptsOfAddress, request.Now)) return new("", 429);
        if (!players.IsOwnerOfAccount(request, user) || isClaim && !players.IsRegistered(user)) return new("", 401);
        if (!attempts.TryUse(user, AttemptsOfPlayer, request.Now)) return new("", 429);
        if (!facts.giftCodes.TryGetValue(code, out var gift)) return new("", 404);
        var used = store.Scalar<string>($"select at from used where code={code} and user={user}");
        // the answer was lost on the way
        bool isRepeated = isClaim && used != null && ServerClock.Read(used) is { } at && (request.Now - at).Duration() < ClaimRepeats;
        if (used != null && !isRepeated) return new("", 403);
        if (isClaim && used == null) store.Execute($"insert into used values ({code}, {user}, {ServerClock.Write(request.Now)})");
        return new(gift.GetRawText());
    }
}
