namespace Krelo.Core;

/// <summary>A text file of the content: a table, a stage plan or a language.</summary>
public sealed record TextAsset(string name, string text);
