using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Krelo.Server;

namespace Krelo.Core;

/// <summary>Compresses texts for the server and the settings. The result is the Base64 of a 4-byte length, counted in UTF-8 bytes, and a gzip stream.</summary>
public static class StringCompressor
{
    /// <summary>Maximum length of a decompressed text, in bytes. The length field is untrusted and decides how much memory is allocated.</summary>
    public const int MaxBytes = 16 << 20;

    public static string CompressString(string text) => CompressedText.Pack(text);

    /// <summary>Throws if the text isn't a valid compressed text.</summary>
    public static string DecompressString(string compressedText)
    {
        var packed = Convert.FromBase64String(compressedText);
        if (packed.Length < 4) throw new InvalidDataException("A packed text has 4 bytes at least.");
        int length = BinaryPrimitives.ReadInt32LittleEndian(packed);
        if (length is < 0 or > MaxBytes) throw new InvalidDataException($"A packed text of {length} bytes is not taken.");

        using var zip = new GZipStream(new MemoryStream(packed, 4, packed.Length - 4), CompressionMode.Decompress);
        var bytes = new byte[length];
        zip.ReadAtLeast(bytes, length, throwOnEndOfStream: false);
        zip.ReadByte();                                    // reads past the end, so that the checksum is verified
        return Encoding.UTF8.GetString(bytes);
    }
}
