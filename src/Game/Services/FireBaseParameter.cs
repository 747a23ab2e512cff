/*
 * Carries one named value of an event as text, whole number or floating-point number; the
 * constructor chosen decides which, and Value returns it.
 */
namespace Krelo.Services;

/// <summary>A named value of an analytics event.</summary>
public sealed class FireBaseParameter
{
    public string parameterName = "";
    public string? parameterStringValue;
    public long parameterLongValue;
    public double parameterDoubleValue;

    /// <summary>
    /// Tells which of the three value fields was filled, since a 0 in a number field could also
    /// mean unset.
    /// </summary>
    readonly char kind;

    public FireBaseParameter(string name, string value)
    {
        parameterName = name;
        parameterStringValue = value;
        kind = 's';
    }


    /// <summary>
    /// An int argument ends up here too, because C# prefers long to double.
    /// </summary>
    public FireBaseParameter(string name, long value)
    {
        parameterName = name;
        parameterLongValue = value;
        kind = 'i';
    }


    public FireBaseParameter(string name, double value)
    {
        parameterName = name;
        parameterDoubleValue = value;
        kind = 'd';
    }

    /// <summary>The value, of whichever type it is.</summary>
    public object? Value => kind switch { 'i' => parameterLongValue, 'd' => parameterDoubleValue, _ => parameterStringValue };
}
