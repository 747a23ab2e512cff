namespace Krelo.Server;

/// <summary>Random numbers that depend only on the seed and the arguments.</summary>
readonly struct SeededRandom(ulong seed)
{
    /// <summary>From 0 to below 1.</summary>
    public double Fraction(long a, long b = 0, long c = 0) => (Mix(a, b, c) >> 11) * (1.0 / (1UL << 53));

    /// <summary>From the lowest to below the highest value.</summary>
    public int Int(int lowest, int highest, long a, long b = 0, long c = 0) =>
        highest <= lowest ? lowest : lowest + (int)(Mix(a, b, c) % (ulong)(highest - lowest));

    ulong Mix(long a, long b, long c) => Hash(Hash(Hash(seed ^ (ulong)a) ^ (ulong)b) ^ (ulong)c);

    static ulong Hash(ulong x)
    {
        x += 0x9E3779B97F4A7C15;
        x = (x ^ (x >> 30)) * 0xBF58476D1CE4E5B9;
        x = (x ^ (x >> 27)) * 0x94D049BB133111EB;
        return x ^ (x >> 31);
    }
}
