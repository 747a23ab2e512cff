namespace Krelo.Core;

/// <summary>A text that somebody wrote by hand: a table, a stage plan, a language.</summary>
public sealed record TextAsset(string name, string text);
