namespace Krelo.Bake;

/// <summary>A mistake in a table.</summary>
/// <param name="Line">Its line in the file; 0 if it concerns the whole table.</param>
sealed record Problem(string File, int Line, string Message)
{
    public override string ToString() => Line > 0 ? $"{File}({Line}): error: {Message}" : $"{File}: error: {Message}";
}
