namespace Krelo.Server;

/// <summary>Friends of a player: all other real players, and the simulated ones whom he met in duels.</summary>
sealed class Friends(Store store, Players players, SimulatedPlayers simulatedPlayers, HighScores highScores)
{
    const int MaxShown = 60;

    public void AddRoutes(RouteTable routes) => routes.Post("/pvp/friends", Show);

    /// <summary>Adds a simulated player as a friend. One of each name is enough, since reports contain only names.</summary>
    public void Add(string id, int person, DateTime now)
    {
        var me = Players.AccountNumber(id);
        var name = simulatedPlayers.Name(person);
        if (store.Query($"select person from friend where account={me}",
            row => row.GetInt32(0)).FindIndex(known => known != person && simulatedPlayers.Name(known) == name) < 0)
            store.Execute($"insert into friend (account, person, at) select id, {person}, {ServerClock.Write(now)} from account where id={me} on conflict do update set at=excluded.at");
    }

    /// <summary>Counts a duel against a simulated player in his record of this week.</summary>
    public void CountDuel(string id, int person, int week, bool hasWon) => store.Execute($"""
        update friend set duels=iif(week={week}, duels, 0)+1, won=iif(week={week}, won, 0)+{(hasWon ? 1 : 0)}, week={week}
        where account={Players.AccountNumber(id)} and person={person}
        """);

    /// <summary>A simulated player's standing, including his duels against this player.</summary>
    public Standing StandingAfterDuels(string id, int week, Standing simulatedPlayer) => store.Query($"""
        select duels, won from friend where account={Players.AccountNumber(id)} and person={simulatedPlayer.Person} and week={week}
        """, row => simulatedPlayers.AfterDuels(simulatedPlayer, row.GetInt32(0), row.GetInt32(1))) is [var after] ? after : simulatedPlayer;

    GameResponse Show(GameRequest request)
    {
        if (!players.IsOwner(request, request["id"])) return ResultCode.WrongPassword;
        var me = Players.AccountNumber(request["id"]);
        var met = store.Query($"select person from friend where account={me}", row => SimulatedPlayers.Id(row.GetInt32(0))).ToHashSet();
        var friends = highScores.RankFor(request).Where(friend => friend.Who.Trust > TrustService.Hidden)
            .Where(friend => SimulatedPlayers.PersonOf(friend.Who.Id) != null ? met.Contains(friend.Who.Id) : Players.AccountNumber(friend.Who.Id) != me)
            .DistinctBy(friend => SimulatedPlayers.PersonOf(friend.Who.Id) is { } person ? simulatedPlayers.Name(person) : Players.AccountNumber(friend.Who.Id))
            .OrderBy(friend => SimulatedPlayers.PersonOf(friend.Who.Id) != null).ThenByDescending(friend => friend.Who.Trust).ToList();  // real players first
        return GameResponse.Of(new
        {
            er = ResultCode.Success, al = friends.Count,
            dt = friends.Take(MaxShown).Select(friend =>
                new { pl = friend.Place, id = friend.Who.Id, na = highScores.NameOf(friend.Who), hi = friend.Who.Hero, lv = friend.Who.Level,
                    po = friend.Who.Points }),
        });
    }
}
