namespace Krelo.Services;

/// <summary>A named value of an analytics event.</summary>
public sealed class FireBaseParameter
{
    public string parameterName = "";
    public string? parameterStringValue;
    public long parameterLongValue;
    public double parameterDoubleValue;

    readonly char kind;

    public FireBaseParameter(string name, string value) => (parameterName, parameterStringValue, kind) = (name, value, 's');
    public FireBaseParameter(string name, long value) => (parameterName, parameterLongValue, kind) = (name, value, 'i');
    public FireBaseParameter(string name, double value) => (parameterName, parameterDoubleValue, kind) = (name, value, 'd');

    /// <summary>The value, of whichever type it is.</summary>
    public object? Value => kind switch { 'i' => parameterLongValue, 'd' => parameterDoubleValue, _ => parameterStringValue };
}
