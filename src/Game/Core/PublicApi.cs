namespace Krelo.Core;

/// <summary>Marks API for tools and later versions that the game itself doesn't use.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class PublicApiAttribute : Attribute;
