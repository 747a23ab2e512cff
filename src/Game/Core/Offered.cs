namespace Krelo.Core;

/// <summary>For tools and later versions: the game itself never asks for it.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class OfferedAttribute : Attribute;
