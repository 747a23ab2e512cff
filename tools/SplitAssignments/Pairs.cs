/*
 * Decides by names whether an assignment of two values may stay as it is. BelongTogether reduces
 * both targets to their last names, splits these into words, and accepts a swap, equal names, or
 * names that differ in a single word under certain conditions. Nothing is stored between calls.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

/// <summary>Tells which pairs of targets belong together, and may stay in one assignment.</summary>
static partial class Pairs
{
    /// <summary>Words for the two sides of one thing.</summary>
    static readonly HashSet<(string, string)> counterparts = [.. """
        low high, first last, first second, first end, from to, from until, left right, x y, width height, wide high, start end, start count, before after, min max, one other, own other,
        mine theirs, near far, a b, above below, head tail, old now, was now, was is, there back, came went, won lost, less more, strong weak, slowest strongest, minutes seconds, u v, l r,
        position angle, velocity turn, age end, drawn painted, win next, light heavy, hero rival, hero enemy, one ten, once ten, key value, soul tea, gold soul, gold exp, gold cinnabar,
        gem stamina, kept twin, winter autumn, plain special, plain rare, confused all, sum count, offset size, reward price, longitude latitude, top bottom, current total
        """.Split(',').Select(pair => pair.Trim().Split(' ')).Select(pair => (pair[0], pair[1]))];

    /// <summary>
    /// Expects exactly two targets and two values; the caller asks only then.
    /// </summary>
    public static bool BelongTogether(SemanticModel model, AssignmentExpressionSyntax node, List<string> targets, SeparatedSyntaxList<ArgumentSyntax> values)
    {
        var (left, right) = (Plain(targets[0]), Plain(targets[1]));
        if (left == values[1].ToString() && right == values[0].ToString()) return true;              // a swap
        var (leftName, rightName) = (LastName(left), LastName(right));
        if (leftName == rightName) return true;                                                      // the same member of two objects, or two elements
        if (leftName is "IsDisabled" && rightName == "DisabledReason") return true;
        var (leftWords, rightWords) = (Words(leftName), Words(rightName));
        // Becomes the index of the only differing word, stays -1 if there is none or the lengths
        // differ, and is int.MaxValue for two or more. For lowPrice and highPrice it is 0, and the
        // pair low, high decides.
        int different = -1;
        if (leftWords.Length == rightWords.Length)
            for (int i = 0; i < leftWords.Length; i++)
                if (leftWords[i] != rightWords[i]) different = different < 0 ? i : int.MaxValue;
        if (different is < 0 or int.MaxValue) return false;
        // Pairs count in either order. Other words pass only in longer names of equal type, such
        // as redPaint and bluePaint.
        return counterparts.Contains((leftWords[different], rightWords[different])) || counterparts.Contains((rightWords[different], leftWords[different]))
            || leftWords.Length > 1 && TypeOf(0) is { } type && SymbolEqualityComparer.Default.Equals(type, TypeOf(1));

        // In "var (a, b)" the targets are no expressions, so the types come from the values.
        ITypeSymbol? TypeOf(int index) => model.GetTypeInfo(node.Left is TupleExpressionSyntax tuple ? tuple.Arguments[index].Expression : values[index].Expression).Type;
    }

    /// <summary>
    /// Drops a declared type: "var x" and "int x" both give "x".
    /// </summary>
    static string Plain(string target) => target.StartsWith("var ") ? target[4..] : target.Split(' ')[^1];
    /// <summary>
    /// Indexes and arguments go first, so that dots inside them don't split the name:
    /// "hero.items[a.b]._low" gives "low".
    /// </summary>
    static string LastName(string target) => Index().Replace(target, "").Split('.')[^1].TrimStart('_').TrimEnd('!');
    static string[] Words(string name) => [.. Word().Matches(name).Select(word => word.Value.ToLowerInvariant())];

    [GeneratedRegex(@"\[[^\]]*\]|\([^)]*\)")]
    private static partial Regex Index();
    /// <summary>
    /// Capitals before a capitalised word stay together: "HTTPCode2" gives "HTTP", "Code" and "2".
    /// </summary>
    [GeneratedRegex("[A-Z]?[a-z]+|[A-Z]+(?![a-z])|[0-9]+")]
    private static partial Regex Word();
}
