using System.Security.Cryptography;
using System.Text;
using Krelo.Engine;

namespace Krelo.Online;

public static class SecurityHelper
{
    /// <summary>Locks the headers of signed requests. The phrase is the key and the first block at once, so equal texts look equal.</summary>
    public sealed class AesEncryption
    {
        const int Length = 16;

        readonly byte[] key;

        /// <param name="password">16 bytes in UTF-8.</param>
        public AesEncryption(string password)
        {
            key = Encoding.UTF8.GetBytes(password);
            if (key.Length != Length) throw new ArgumentException("The pass phrase of a server has 16 letters.");
        }

        /// <summary>Null, with a line in the journal, if the phrase is none: then only signed requests fail.</summary>
        internal static AesEncryption? Make(string password)
        {
            try { return new(password); }
            catch (ArgumentException error)
            {
                Journal.Error($"{error.Message} Copies and reports of the Ladder can't be signed.");
                return null;
            }
        }

        public string Encrypt(string iPlainStr)
        {
            using var aes = Aes.Create();
            aes.Key = key;
            return Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(iPlainStr), key));
        }
    }
}

/// <summary>What a signed request says about itself.</summary>
public sealed class HeaderRequest
{
    /// <summary>Version, package, time, password, and the digest of what is signed.</summary>
    public string gv = "", bid = "", tr = "", pa = "", hdt = "";
}
