namespace Krelo.Server;

/// <summary>Checks players' keys, of which only digests are stored. Each key is valid for one address of the server.</summary>
sealed class PlayerKeys(Store store)
{
    const string Addresses = "addresses";
    /// <summary>Limits for stored former addresses, and for key changes per player and day.</summary>
    const int MaxAddresses = 20, ChangesPerDay = 10;

    readonly QuotaCounter changes = new(TimeSpan.FromDays(1));
    volatile string address = "";

    /// <summary>Sets the current address and returns it, followed by former ones.</summary>
    /// <param name="address">As in the invitation. The Host header can't be used, since it may come from a relay.</param>
    public string[] SetAddress(string address)
    {
        string[] known = store.Setting(Addresses)?.Split(' ') ?? [], all = [.. known.Prepend(address).Distinct().Take(MaxAddresses)];
        if (!all.SequenceEqual(known)) store.Set(Addresses, string.Join(' ', all));
        this.address = address;
        return all;
    }

    /// <summary>Checks a player's key. If the server has moved, a key for a former address is accepted too, and replaced by the new one.</summary>
    public bool IsOwner(GameRequest request, string person, string known)
    {
        var shown = PlayerKey.Digest(request.Keys[0]);
        if (Signatures.AreSame(shown, known)) return true;
        if (!request.Keys.Skip(1).Take(MaxAddresses).Any(old => Signatures.AreSame(PlayerKey.Digest(PlayerKey.EncryptOrDecrypt(old, known, address)), known))
            || !changes.TryUse(person, ChangesPerDay, request.Now)) return false;
        store.Execute($"update account set key={shown} where id={person}");
        store.SaveAccountKey(person);
        return true;
    }
}
