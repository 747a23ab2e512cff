namespace Krelo.Bake;

/// <summary>A mistake in a table, told to whoever wrote it.</summary>
sealed record Problem(string File, int Line, string Message)
{
    public override string ToString() => Line > 0 ? $"{File}({Line}): error: {Message}" : $"{File}: error: {Message}";
}
