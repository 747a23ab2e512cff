using System.Security.Cryptography;
using System.Text;

namespace Krelo.Server;

/// <summary>Derives a player's credentials for each server from the secret key of his game, so that the operator of one server can't use them on
/// another.</summary>
public static class PlayerKey
{
    /// <summary>Key for the server at this address.</summary>
    public static string For(string key, string address) => Convert.ToHexString(Hmac(key, Normalize(address)));

    /// <summary>Public account number on the server with this phrase. Other servers have other numbers, so nobody can claim them there.</summary>
    public static string AccountNumberFor(string key, string phrase) => $"{BitConverter.ToUInt64(Hmac(key, "number " + phrase)) % 1_000_000_000_000:D12}";

    /// <summary>The digest that a server stores in place of the key.</summary>
    public static string Digest(string key) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    /// <summary>Encrypts or decrypts a key for a former address. This needs the digest stored on that server, and works only for the given address.</summary>
    public static string EncryptOrDecrypt(string key, string digest, string address)
    {
        var letters = new byte[SHA256.HashSizeInBytes];
        Convert.FromHexString(key, letters, out _, out _);
        return Convert.ToHexString([.. letters.Zip(Hmac(digest, Normalize(address)), (letter, cover) => (byte)(letter ^ cover))]);
    }

    static byte[] Hmac(string secret, string text) => HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(text));

    /// <summary>Normalizes equivalent spellings of an address.</summary>
    static string Normalize(string address) => Uri.TryCreate(address, UriKind.Absolute, out var place) ? place.AbsoluteUri.TrimEnd('/') : address;
}
