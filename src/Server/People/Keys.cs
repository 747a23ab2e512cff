using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>Knows players by their keys, of which only digests are kept. Those of today's games hang on the address where they found the server.</summary>
sealed class Keys(Store store)
{
    const string Addresses = "addresses";
    /// <summary>A game tells a new key when the server has moved. Each takes room that is never given back.</summary>
    const int NewOnesOfDay = 10;

    readonly Tries newOnes = new(TimeSpan.FromDays(1));
    /// <summary>Where players find this server, and before that all places where they found it once. None until it is open, nor where one player is alone.</summary>
    volatile string[] addresses = [];

    /// <param name="address">As the invitation has it. What a request says of it may come from somebody who only passes it on.</param>
    public void Open(string address)
    {
        var known = store.Setting(Addresses)?.Split(' ') ?? [];
        addresses = [address, .. known.Where(other => other != address)];
        if (known.FirstOrDefault() != address) store.Set(Addresses, string.Join(' ', addresses));
    }

    /// <summary>The digests under which whoever asks may be known. An older game shows the key from which a newer one has made that of this server.</summary>
    public IEnumerable<string> DigestsOf(Question ask)
    {
        var key = ask.Headers["ow"].ToString();
        return addresses.Select(address => PlayerKey.For(key, address)).Prepend(key).Select(PlayerKey.Digest);
    }

    public void AddRoutes(RouteTable routes) => routes.Post("/pvp/check_key", Check, Demand.Password);

    /// <summary>A game asks whether it is known here by another key, for the server has moved, or an older game came before it. It shows that one only to whoever
    /// proves that he knows it, and from then on the new one counts.</summary>
    Answer Check(Question ask)
    {
        if (addresses is not [var address, ..]) return Code.Closed;
        var person = Players.PersonOf(ask["id"]);
        var (known, shown) = (store.One<string>($"select key from account where id={person}"), DigestsOf(ask).First());
        if (known != null && known != shown && Signatures.AreSame(PlayerKey.Digest(ask["old"]), known))
        {
            if (!newOnes.LetPass(person, NewOnesOfDay, ask.Now)) throw new BadHttpRequestException("too many keys of one player", 429);
            known = shown;
            store.Do($"update account set key={known} where id={person}");
            store.NoteOwner(person);
        }
        return Answer.Of(new { er = Code.Good, kn = known == null ? "" : PlayerKey.Proof(known, address), at = addresses });
    }
}
