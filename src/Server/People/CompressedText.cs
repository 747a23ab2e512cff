using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace Krelo.Server;

/// <summary>Compressed text format: Base64 of the length and a gzip stream. The length is ignored when reading, since clients may send anything.</summary>
public static class CompressedText
{
    /// <summary>Most bytes of unpacked text. A complete game has 70 KB, and 15 KB packed.</summary>
    public const int MaxHero = 64 << 10, MaxGame = 1 << 20;
    /// <summary>Most characters of a packed game.</summary>
    public const int MaxPackedGame = 256 << 10;

    public static string Pack(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        using var packed = new MemoryStream();
        Span<byte> length = stackalloc byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(length, bytes.Length);
        packed.Write(length);
        using (var zip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            zip.Write(bytes);
        return Convert.ToBase64String(packed.GetBuffer(), 0, (int)packed.Length);
    }

    /// <summary>Returns null if the text can't be unpacked or is longer than allowed.</summary>
    public static string? Unpack(string packed, int maxLength)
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
                if (text.Length + read > maxLength) return null;
                text.Write(piece, 0, read);
            }
            return Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or IOException) { return null; }
    }
}
