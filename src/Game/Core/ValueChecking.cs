/*
 * Raises a negative first operand to 0 before adding or multiplying; in the integer versions an
 * overflow throws inside a checked expression, is logged and becomes a limit of the type.
 */
namespace Krelo.Core;

/// <summary>Arithmetic for rewards that stops at the largest number instead of overflowing. A negative first operand counts as 0.</summary>
public static class ValueChecking
{
    public static int CheckedAdd(int origin, int add)
    {
        // Here the first operand is at least 0, so only an upward overflow is possible: -5 and 3
        // give 3.
        try { return checked(Math.Max(origin, 0) + add); }
        catch (OverflowException error) { Log.Error(error); return int.MaxValue; }
    }

    public static long CheckedAdd(long origin, int add) => CheckedAdd(origin, (long)add);

    public static long CheckedAdd(long origin, long add)
    {
        try { return checked(Math.Max(origin, 0) + add); }
        catch (OverflowException error) { Log.Error(error); return long.MaxValue; }
    }

    public static float CheckedAdd(float origin, float add) => Math.Max(origin, 0) + add;

    public static long CheckedMulti(long origin, int multi)
    {
        // A negative multi overflows downwards, hence two limits.
        try { return checked(Math.Max(origin, 0) * multi); }
        catch (OverflowException error) { Log.Error(error); return multi < 0 ? long.MinValue : long.MaxValue; }
    }

    public static float CheckedMulti(float origin, float multi) => Math.Max(origin, 0) * multi;
}
