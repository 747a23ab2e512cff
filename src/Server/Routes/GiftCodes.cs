namespace Krelo.Server;

/// <summary>Words that bring gifts, each once for everybody. Here the status of the reply says how it went.</summary>
sealed class GiftCodes(Store store, Facts facts, Players players)
{
    const int TriesOfPlayer = 10, TriesOfAddress = 30;
    static readonly TimeSpan Again = TimeSpan.FromMinutes(1);

    /// <summary>Nobody finds a code by trying them all, not even under many names.</summary>
    readonly Tries tries = new();

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/giftcode/check", ask => Reply(ask, isClaim: false));
        routes.Post("/giftcode/claim", ask => Reply(ask, isClaim: true));
    }

    Answer Reply(Question ask, bool isClaim)
    {
        var (user, code) = (ask["user_id"], ask["code"].Trim().ToUpperInvariant());
        if (!tries.LetPass("at " + ask.From, TriesOfAddress, ask.Now)) return new("", 429);
        if (!players.IsOwnerOfAccount(ask, user) || isClaim && !players.IsKnown(user)) return new("", 401);
        if (!tries.LetPass(user, TriesOfPlayer, ask.Now)) return new("", 429);
        if (!facts.giftCodes.TryGetValue(code, out var gift)) return new("", 404);
        var used = store.One<string>($"select at from used where code={code} and user={user}");
        // the answer was lost on the way
        bool isRepeated = isClaim && used != null && ServerClock.Read(used) is { } at && (ask.Now - at).Duration() < Again;
        if (used != null && !isRepeated) return new("", 403);
        if (isClaim && used == null) store.Do($"insert into used values ({code}, {user}, {ServerClock.Write(ask.Now)})");
        return new(gift.GetRawText());
    }
}
