using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Krelo.Server;

namespace Krelo.Core;

/// <summary>Packs long texts for the server and the settings: Base64 of the length in UTF-8 bytes and a gzip member.</summary>
public static class StringCompressor
{
    /// <summary>The longest text that is unpacked, in bytes. The length comes from others, who might ask for all our memory.</summary>
    public const int MostBytes = 16 << 20;

    public static string CompressString(string text) => Packed.Pack(text);

    /// <summary>Fails on everything that is no packed text.</summary>
    public static string DecompressString(string compressedText)
    {
        var packed = Convert.FromBase64String(compressedText);
        if (packed.Length < 4) throw new InvalidDataException("A packed text has 4 bytes at least.");
        int length = BinaryPrimitives.ReadInt32LittleEndian(packed);
        if (length is < 0 or > MostBytes) throw new InvalidDataException($"A packed text of {length} bytes is not taken.");

        using var zip = new GZipStream(new MemoryStream(packed, 4, packed.Length - 4), CompressionMode.Decompress);
        var bytes = new byte[length];
        zip.ReadAtLeast(bytes, length, throwOnEndOfStream: false);
        zip.ReadByte();                                    // the check sum comes after the last byte
        return Encoding.UTF8.GetString(bytes);
    }
}
