using System.Security.Cryptography;
using System.Text;
using Krelo.Engine;

namespace Krelo.Online;

public static class SecurityHelper
{
    /// <summary>Encrypts the headers of signed requests with AES-CBC. The key is also the initialization vector, so equal texts have equal results.</summary>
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

        /// <summary>Returns null and logs an error if the key is invalid. Only signed requests fail then.</summary>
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

/// <summary>Encrypted header of a signed request.</summary>
public sealed class HeaderRequest
{
    /// <summary>Game version, package name, time, password, and digest of the signed text.</summary>
    public string gv = "", bid = "", tr = "", pa = "", hdt = "";
}
