using Krelo.Tests;
using Xunit.Abstractions;

[assembly: TestCollectionOrderer("Krelo.Tests." + nameof(LongestFirst), "Game.Tests")]

namespace Krelo.Tests;

/// <summary>Classes with long tests begin. Otherwise all others would wait for the last of them, and most cores would have nothing to do.</summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> collections)
    {
        var marked = typeof(LongestFirst).Assembly.GetTypes().Where(IsLong).Select(type => type.FullName!).ToHashSet();
        return collections.OrderByDescending(collection => collection.DisplayName.Split(' ').Any(marked.Contains));
    }

    static bool IsLong(Type type) => type.GetMethods().SelectMany(method => method.GetCustomAttributesData()).Concat(type.GetCustomAttributesData())
        .Any(mark => mark.AttributeType == typeof(TraitAttribute) && mark.ConstructorArguments is [{ Value: "Takes" }, { Value: "long" }]);
}
