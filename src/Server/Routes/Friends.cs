namespace Krelo.Server;

/// <summary>Whom a player knows: everybody else who plays on this server, and the neighbours whom he has met in duels.</summary>
sealed class Friends(Store store, Players players, Neighbours neighbours, Fame fame)
{
    const int Shown = 60;

    public void AddRoutes(RouteTable routes) => routes.Post("/pvp/friends", Show);

    /// <summary>They have shaken hands before a duel. Two who are called the same are one friend: reports know only names.</summary>
    public void Meet(string id, int person, DateTime now)
    {
        var (me, name) = (Players.PersonOf(id), neighbours.Name(person));
        if (store.All($"select person from friend where account={me}",
            row => row.GetInt32(0)).FindIndex(known => known != person && neighbours.Name(known) == name) < 0)
            store.Do($"insert into friend (account, person, at) select id, {person}, {ServerClock.Write(now)} from account where id={me} on conflict do update set at=excluded.at");
    }

    /// <summary>A neighbour remembers this week's duels with him, as the player does.</summary>
    public void Remember(string id, int person, int week, bool hasWon) => store.Do($"""
        update friend set duels=iif(week={week}, duels, 0)+1, won=iif(week={week}, won, 0)+{(hasWon ? 1 : 0)}, week={week}
        where account={Players.PersonOf(id)} and person={person}
        """);

    /// <summary>How a neighbour stands after his duels with this player.</summary>
    public Standing After(string id, int week, Standing neighbour) => store.All($"""
        select duels, won from friend where account={Players.PersonOf(id)} and person={neighbour.Person} and week={week}
        """, row => neighbours.After(neighbour, row.GetInt32(0), row.GetInt32(1))) is [var after] ? after : neighbour;

    Answer Show(Question ask)
    {
        if (!players.IsOwner(ask, ask["id"])) return Code.WrongPassword;
        var me = Players.PersonOf(ask["id"]);
        var met = store.All($"select person from friend where account={me}", row => Neighbours.Id(row.GetInt32(0))).ToHashSet();
        var friends = fame.Seen(ask).Where(friend => friend.Who.Trust > Doorman.OfCrowd)
            .Where(friend => Neighbours.PersonOf(friend.Who.Id) != null ? met.Contains(friend.Who.Id) : Players.PersonOf(friend.Who.Id) != me)
            .DistinctBy(friend => Neighbours.PersonOf(friend.Who.Id) is { } person ? neighbours.Name(person) : Players.PersonOf(friend.Who.Id))
            .OrderBy(friend => Neighbours.PersonOf(friend.Who.Id) != null).ThenByDescending(friend => friend.Who.Trust).ToList();      // real people first
        return Answer.Of(new
        {
            er = Code.Good, al = friends.Count,
            dt = friends.Take(Shown).Select(friend =>
                new { pl = friend.Place, id = friend.Who.Id, na = fame.NameOf(friend.Who), hi = friend.Who.Hero, lv = friend.Who.Level,
                    po = friend.Who.Points }),
        });
    }
}
