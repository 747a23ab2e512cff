using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace Krelo.Server;

/// <summary>Long texts as they travel: Base64 of a length and a gzip member. What the length says is never trusted.</summary>
public static class Packed
{
    /// <summary>Unpacked. The game of somebody who has everything has 70 KB, and 15 KB packed.</summary>
    public const int MaxHero = 64 << 10, MaxGame = 1 << 20;
    /// <summary>A packed game.</summary>
    public const int MaxPackedGame = 256 << 10;

    public static string Pack(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        using var packed = new MemoryStream();
        Span<byte> length = stackalloc byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        packed.Write(length);
        using (var zip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true)) zip.Write(bytes);
        return Convert.ToBase64String(packed.GetBuffer(), 0, (int)packed.Length);
    }

    /// <summary>Null for everything that is no packed text, or too long a one.</summary>
    public static string? Unpack(string packed, int most)
    {
        try
        {
            var bytes = Convert.FromBase64String(packed);
            if (bytes.Length < 5) return null;
            using var zip = new GZipStream(new MemoryStream(bytes, 4, bytes.Length - 4), CompressionMode.Decompress);
            using var text = new MemoryStream();
            var piece = new byte[8192];
            for (int read; (read = zip.Read(piece)) > 0;)
            {
                if (text.Length + read > most) return null;
                text.Write(piece, 0, read);
            }
            return Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or IOException) { return null; }
    }
}
