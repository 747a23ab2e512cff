using System.Security.Cryptography;
using System.Text;

namespace Krelo.Server;

/// <summary>What proves to a server who somebody is. A game has one key, and makes another from it for each server: so whoever runs one can't play in his name
/// elsewhere.</summary>
public static class PlayerKey
{
    /// <summary>The key for the server at an address.</summary>
    public static string For(string key, string address) => Mix(key, address);

    /// <summary>All that a server keeps of a key.</summary>
    public static string Digest(string key) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    /// <summary>By this a server shows that it knows the digest of a key. It is good for its own address alone: whoever passes questions on to another server
    /// shows nothing by the answers.</summary>
    public static string Proof(string digest, string address) => Mix(digest, address);

    static string Mix(string secret, string address) =>
        Convert.ToHexString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(Plain(address))));

    /// <summary>The same place is the same however it is written.</summary>
    static string Plain(string address) => Uri.TryCreate(address, UriKind.Absolute, out var place) ? place.AbsoluteUri.TrimEnd('/') : address;
}
