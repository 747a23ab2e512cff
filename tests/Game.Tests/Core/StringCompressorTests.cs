/*
 * Tests StringCompressor and the layout of its output: Base64 text around a length field of four
 * bytes, lowest byte first, followed by the compressed data. Change decodes such a text, lets a
 * test alter single bytes and encodes it again, which is how the damaged inputs are made.
 */
using System.Buffers.Binary;
using Krelo.Core;

namespace Krelo.Tests.Core;

public class StringCompressorTests
{
    static string Change(string packed, Action<byte[]> change)
    {
        var bytes = Convert.FromBase64String(packed);
        change(bytes);
        return Convert.ToBase64String(bytes);
    }

    [Theory]
    [InlineData("", 0), InlineData("café", 5), InlineData("{\"a\":[1,2,3]}", 13)]
    public void Compression_round_trips(string text, int length)
    {
        var packed = StringCompressor.CompressString(text);
        // The field counts bytes in UTF-8 and not characters: "café" has 4 characters but 5 bytes.
        Assert.Equal(length, BinaryPrimitives.ReadInt32LittleEndian(Convert.FromBase64String(packed)));
        Assert.Equal(text, StringCompressor.DecompressString(packed));
    }

    [Fact]
    public void Length_field_determines_the_length_of_the_text()
    {
        var packed = StringCompressor.CompressString("abc");
        // With 5 the three bytes of "abc" are followed by two zero bytes; with 2 the "c" is cut
        // off. Neither counts as an error.
        Assert.Equal("abc\0\0", StringCompressor.DecompressString(Change(packed, b => b[0] = 5)));
        Assert.Equal("ab", StringCompressor.DecompressString(Change(packed, b => b[0] = 2)));
    }

    [Fact]
    public void Invalid_compressed_texts_throw()
    {
        var packed = StringCompressor.CompressString("a text that is long enough");
        // "AAA=" is valid Base64 but holds only two bytes, too few for the length field. Byte 4 is
        // the first one after that field, where the compressed data begins.
        string[] broken =
        [
            "no base64!", "AAA=",
            Change(packed, b => b[3] = 0x7f),                                   // length of 2 GB
            Change(packed, b => b[3] = 0xff),                                   // negative length
            Change(packed, b => b[4] = 0),
            Change(packed, b => b[^6] ^= 1),                                    // checksum
        ];
        // The steps of unpacking fail with different exceptions, so any type is accepted.
        Assert.All(broken, text => Assert.ThrowsAny<Exception>(() => StringCompressor.DecompressString(text)));
    }
}
