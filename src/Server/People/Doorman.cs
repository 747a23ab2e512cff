namespace Krelo.Server;

/// <summary>Knows who comes, and how far each is trusted. Nobody takes a place from those who are trusted more; among equals the better one is first. So
/// nothing changes on a new server, where all are new, and whoever comes to an old one with a thousand accounts takes nothing from those who play
/// there.</summary>
/// <param name="isForOne">Nobody but one player comes here.</param>
sealed class Doorman(Store store, bool isForOne)
{
    /// <summary>Of a crowd are those for whom their household had no room yet: nobody else sees them. Strange is a newcomer who brings a high level along, for
    /// nobody can tell how he got it.</summary>
    public const int OfCrowd = 0, Strange = 1, New = 2, Known = 3;

    /// <summary>On so many days somebody comes before he is known.</summary>
    const int DaysToKnow = 5;
    /// <summary>A household has a size: others see so many more of its people each day, which is a class of a school; and so many more become known. Which they are is
    /// remembered until the server ends, and never written down.</summary>
    const int SeenOfHousehold = 30, KnownOfHousehold = 1;

    readonly Tries newcomers = new(TimeSpan.FromDays(1)), introductions = new(TimeSpan.FromDays(1));

    /// <summary>Somebody comes for the first time today.</summary>
    public void Greet(string person, string from, DateTime now)
    {
        store.Do($"update account set seen={ServerClock.Write(now)} where id={person}");
        long days = store.One<long>($"select days from account where id={person}") + 1;
        if (from != "" && (days == 1 && !newcomers.LetPass(from, SeenOfHousehold, now) || days == DaysToKnow && !introductions.LetPass(from, KnownOfHousehold, now))) return;
        store.Do($"update account set days={days} where id={person}");
        Judge(person);
    }

    void Judge(string person) =>
        store.Do($"update account set trust=iif(banned or days=0, {OfCrowd}, iif(days<{DaysToKnow}, {New}, {Known})) where id={person}");

    /// <summary>Throws somebody out: nobody sees anything of him any more, and whoever wants his names may have them. Or lets him in again with all that he
    /// still has.</summary>
    public void Ban(string person, bool isBanned)
    {
        store.Do($"update account set banned={(isBanned ? 1 : 0)} where id={person}");
        Judge(person);
    }

    /// <summary>How far a hero of somebody is trusted.</summary>
    public int TrustIn(string id, int level = 0)
    {
        int trust = isForOne ? Known : (int)store.One<long>($"select trust from account where id={Players.PersonOf(id)}");
        return trust == New && level >= Hero.HighLevel ? Strange : trust;
    }

    /// <summary>All who are trusted so far, or more.</summary>
    public static IEnumerable<int> From(int trust) => Enumerable.Range(trust, Known + 1 - trust);

    /// <summary>Who asks, and how far those are trusted whom he sees in their places. Others come behind them, or not at all.</summary>
    public (string Person, int Peers) Guest(Question ask)
    {
        var person = store.One<string>($"select id from account where key={PlayerKey.Digest(ask.Keys[0])}") ?? "";
        int trust = (int)store.One<long>($"select max(trust) from player where account in ({person}, {"b" + person})");
        return (person, isForOne ? Strange : trust == OfCrowd ? New : trust);
    }
}
