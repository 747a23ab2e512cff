namespace Krelo.Server;

/// <summary>Whom a player knows: everybody else who plays on this server, and the neighbours whom he has met in duels.</summary>
sealed class Friends(Store store, Players players, Fame fame)
{
    const int Shown = 60;

    public void AddRoutes(RouteTable routes) => routes.Post("/pvp/friends", Show);

    /// <summary>They have shaken hands before a duel.</summary>
    public void Meet(string id, int person, DateTime now) =>
        store.Do($"insert into friend values ({Players.PersonOf(id)}, {person}, {ServerClock.Write(now)}) on conflict do update set at=excluded.at");

    Answer Show(Question ask)
    {
        if (!players.IsOwner(ask, ask["id"])) return Code.WrongPassword;
        var me = Players.PersonOf(ask["id"]);
        var met = store.All($"select person from friend where account={me}", row => Neighbours.Id(row.GetInt32(0))).ToHashSet();
        var friends = fame.ByScore(ask.Now).Select((who, place) => (who, place))
            .Where(friend => Neighbours.PersonOf(friend.who.Id) != null ? met.Contains(friend.who.Id) : Players.PersonOf(friend.who.Id) != me)
            .DistinctBy(friend => Neighbours.PersonOf(friend.who.Id) != null ? friend.who.Id : Players.PersonOf(friend.who.Id)).ToList();
        return Answer.Of(new
        {
            er = Code.Good, al = friends.Count,
            dt = friends.Take(Shown).Select(friend => new { pl = friend.place, id = friend.who.Id, na = fame.NameOf(friend.who), hi = friend.who.Hero, lv = friend.who.Level, po = friend.who.Points }),
        });
    }
}
