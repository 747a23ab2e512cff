namespace Krelo.Server;

/// <summary>Knows players by their keys, of which only digests are kept. Each hangs on the address where a game finds the server.</summary>
sealed class PlayerKeys(Store store)
{
    const string Addresses = "addresses";
    /// <summary>So many places are remembered where players found the server; and so many new keys of a player in a day, for each is written down.</summary>
    const int MaxAddresses = 20, ChangesPerDay = 10;

    readonly QuotaCounter changes = new(TimeSpan.FromDays(1));
    volatile string address = "";

    /// <param name="address">As the invitation has it. What a request says of it may come from somebody who only passes it on.</param>
    /// <returns>That one, and those before it.</returns>
    public string[] SetAddress(string address)
    {
        string[] known = store.Setting(Addresses)?.Split(' ') ?? [], all = [.. known.Prepend(address).Distinct().Take(MaxAddresses)];
        if (!all.SequenceEqual(known)) store.Set(Addresses, string.Join(' ', all));
        this.address = address;
        return all;
    }

    /// <summary>Whoever asks has the key with that digest. If the server has moved, he shows a new one, and the old one behind it: from then on the new one
    /// counts.</summary>
    public bool IsOwner(GameRequest request, string person, string known)
    {
        var shown = PlayerKey.Digest(request.Keys[0]);
        if (Signatures.AreSame(shown, known)) return true;
        if (!request.Keys.Skip(1).Take(MaxAddresses).Any(old => Signatures.AreSame(PlayerKey.Digest(PlayerKey.Cover(old, known, address)), known))
            || !changes.TryUse(person, ChangesPerDay, request.Now)) return false;
        store.Execute($"update account set key={shown} where id={person}");
        store.SaveOwner(person);
        return true;
    }
}
