/*
 * Folds each written block into a running CRC-32C, then passes it on unchanged; SumOf gives the
 * same checksum for bytes already in memory.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>Passes everything on and computes a checksum, with which damage is detected when the file is read.</summary>
sealed class ChecksumStream(Stream to) : Stream
{
    /// <summary>
    /// The state before the final inversion. Sum inverts only a copy, so writing can go on after it
    /// is read.
    /// </summary>
    uint sum = uint.MaxValue;

    /// <summary>The CRC-32C of everything written so far.</summary>
    public uint Sum => ~sum;

    public static uint SumOf(ReadOnlySpan<byte> bytes) => ~Add(uint.MaxValue, bytes);

    static uint Add(uint sum, ReadOnlySpan<byte> bytes)
    {
        // The cast leaves out an incomplete last word: 20 bytes give two words, and the second
        // loop adds the 4 bytes from index 16.
        var words = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (ulong word in words) sum = BitOperations.Crc32C(sum, word);
        foreach (byte rest in bytes[(words.Length * 8)..]) sum = BitOperations.Crc32C(sum, rest);
        return sum;
    }

    public override void Write(ReadOnlySpan<byte> buffer)
    {
        sum = Add(sum, buffer);
        to.Write(buffer);
    }

    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));
    /// <summary>
    /// Doesn't reach the target stream, which its owner must flush.
    /// </summary>
    public override void Flush() { }
    public override bool CanRead => false;
    public override bool CanSeek => false;
    public override bool CanWrite => true;
    public override long Length => throw new NotSupportedException();
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();
}
