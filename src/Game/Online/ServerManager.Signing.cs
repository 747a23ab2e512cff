using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Krelo.Engine;
using Krelo.Server;

namespace Krelo.Online;

// Signed requests: backups and results on the Ladder.
public sealed partial class ServerManager
{
    const string Package = "com.krelo.tovan.brushkin.sagas";

    /// <summary>Null if the server's key is invalid.</summary>
    public SecurityHelper.AesEncryption? aesEncryption;

    /// <summary>Header that authenticates the player. Servers of others get a key derived for their address, followed by encrypted keys for their former
    /// addresses.</summary>
    public (string, string) Owner
    {
        get
        {
            var mine = Account.Instance.key;
            var host = Config.Instance.PvpHost;
            var before = invitation?.before.Select(address => PlayerKey.For(mine, address)).Select(key => PlayerKey.EncryptOrDecrypt(key, PlayerKey.Digest(key), host));
            return ("ow", before == null ? mine : string.Join(' ', before.Prepend(PlayerKey.For(mine, host))));
        }
    }

    public string MD5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));

    /// <summary>Headers that sign a text.</summary>
    public Dictionary<string, string> GetDataHeader(string data)
    {
        if (aesEncryption == null) throw new InvalidOperationException("Without a pass phrase nothing can be signed.");
        var now = Time.LocalNow;
        var time = string.Create(CultureInfo.InvariantCulture, $"{now.Year}{now.Month}{now.Day}{now.Hour}{now.Minute}{now.Second}");
        var header = Record.Write(new HeaderRequest { gv = UtilityGame.GetVersion(), bid = Package, tr = time, pa = configSercurity.PasswordServer,
            hdt = MD5Hash(data) });
        return new() { ["tr"] = time, ["dt"] = aesEncryption.Encrypt(header), ["hs"] = MD5Hash(header) };
    }
}
