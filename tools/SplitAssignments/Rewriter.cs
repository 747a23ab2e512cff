/*
 * Splits tuple assignments into single statements by editing the source text. Rewrite picks the
 * innermost candidates, FindOrder asks Effects for an order of statements that keeps the meaning,
 * and one of the Replace methods fits the statements to the place where the assignment stands.
 * They only add to a list of changes, whose positions refer to the unchanged source, and Rewrite
 * applies them all at the end. What can't be split is reported and left alone.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;
using Microsoft.CodeAnalysis.Text;

/// <summary>Replaces assignments of several values to several targets by one statement for each value. Innermost ones come first; those around them need another run.</summary>
sealed partial class Rewriter(SemanticModel model, SyntaxTree tree, Effects effects, Action<string, AssignmentExpressionSyntax> report)
{
    /// <summary>Longest line; longest line with several statements.</summary>
    const int MaxLength = 160, MaxShared = 140;

    /// <summary>
    /// Stays unchanged; all lines, columns and positions are taken from it.
    /// </summary>
    readonly SourceText source = tree.GetText();
    readonly List<TextChange> changes = [];

    public SourceText Rewrite()
    {
        // An assignment around another candidate waits for a later run, since the changes of both
        // would overlap.
        foreach (var node in tree.GetRoot().DescendantNodes().OfType<AssignmentExpressionSyntax>())
            if (IsCandidate(node, out _) && !node.DescendantNodes().OfType<AssignmentExpressionSyntax>().Any(inner => IsCandidate(inner, out _))) Rewrite(node);
        // The changes must be in order and not overlap. The sort is stable, so changes at one
        // position stay in the order in which they were added.
        return source.WithChanges(changes.OrderBy(change => change.Span.Start));
    }

    /// <summary>An assignment with a value for each target, unless its two values belong together.</summary>
    bool IsCandidate(AssignmentExpressionSyntax node, out List<string> targets)
    {
        // Each text can stand before " = value" as it is: "var (a, _)" gives "var a" and "_".
        targets = node.Left switch
        {
            TupleExpressionSyntax tuple => [.. tuple.Arguments.Select(target => target.ToString())],
            DeclarationExpressionSyntax { Designation: ParenthesizedVariableDesignationSyntax names } => [.. names.Variables.Select(name => name is DiscardDesignationSyntax ? "_" : $"var {name}")],
            _ => [],
        };
        // Without a tuple on the right there is a single value, as from a method call, which can't
        // be divided. Inside another assignment the result is still needed.
        if (targets.Count < 2 || node.Right is not TupleExpressionSyntax { Arguments: var values } || node.Parent is AssignmentExpressionSyntax) return false;
        return targets.Count > 2 || !Pairs.BelongTogether(model, node, targets, values);
    }

    void Rewrite(AssignmentExpressionSyntax node)
    {
        // Only the targets are wanted; Rewrite has tested the node already.
        IsCandidate(node, out var targets);
        var order = FindOrder(node);
        if (order == null) return;
        var values = ((TupleExpressionSyntax)node.Right).Arguments;
        // A comment within a value moves along with the text of that value. Elsewhere it would be
        // lost, so the assignment stays.
        if (node.DescendantTrivia().Any(trivia => trivia.IsKind(SyntaxKind.SingleLineCommentTrivia) && !values.Any(value => value.Span.Contains(trivia.Span))))
        {
            report("comment inside", node);
            return;
        }
        // The texts are made late because the indentation, known only to the Replace methods,
        // decides how values of several lines are laid out.
        List<string> Statements(int indent) => [.. order.Select(i => Statement(targets[i], values[i].Expression, indent))];
        switch (node.Parent)
        {
            // Here one statement may simply become several. As the body of an if or a loop, the
            // next case, they need braces.
            case ExpressionStatementSyntax { Parent: BlockSyntax or SwitchSectionSyntax or GlobalStatementSyntax } statement: ReplaceStatement(statement, Statements); break;
            case ExpressionStatementSyntax statement: ReplaceEmbedded(statement, Statements); break;
            case LambdaExpressionSyntax lambda: ReplaceLambda(lambda, node, Statements); break;
            case ArrowExpressionClauseSyntax { Parent: AccessorDeclarationSyntax accessor } arrow: ReplaceAccessor(accessor, arrow, node, Statements); break;
            case ArrowExpressionClauseSyntax arrow: ReplaceMember(arrow, node, Statements); break;
            default: report("place " + node.Parent!.Kind(), node); break;
        }
    }

    // ---- the order in which the statements do the same as the assignment

    List<int>? FindOrder(AssignmentExpressionSyntax node)
    {
        // Tries the orders one after another and returns the indexes of the targets in the first
        // that changes nothing, or null after a report.
        if (model.GetOperation(node) is not IDeconstructionAssignmentOperation whole) { report("no operation", node); return null; }
        // With n targets there are 3n events: 0 to n-1 find the owners, n to 2n-1 compute the
        // values, 2n to 3n-1 store them. An owner's event is empty if an earlier target has the
        // same owner or if IsPath holds, and a store into a new variable is empty too.
        var targets = Elements(whole.Target);
        int n = targets.Count;
        // evaluation of the targets' owners, of the values, and the assignments themselves, in their present order
        var events = targets.Select((target, i) => OwnerOf(target) is { } owner
            && (targets.Take(i).Any(other => OwnerOf(other)?.Syntax.ToString() == owner.Syntax.ToString()) || IsPath(owner, besides: targets)) ? new() : Owners(target)).Concat(Elements(whole.Value).Select(effects.Of))
            .Concat(targets.Select((target, i) => node.Left is DeclarationExpressionSyntax || target is IDeclarationExpressionOperation ? new() : effects.OfTarget(target))).ToList();
        string? conflict = null, first = null;
        foreach (var order in Orders(n))
        {
            // Says when each event happens after the split, where a statement does its three parts
            // in a row. For n = 2 and the present order it is 0 3 1 4 2 5: the second value, event
            // 3, now comes after the first store, event 4.
            var place = new int[3 * n];
            for (int k = 0; k < n; k++)
                for (int part = 0; part < 3; part++) place[part * n + order[k]] = 3 * k + part;
            conflict = null;
            // Only pairs that change places can matter. "(a, b) = (c, a)" fails in the present
            // order, as the first store sets the a that the second value reads; with b first there
            // is no conflict.
            for (int a = 0; a < 3 * n && conflict == null; a++)
                for (int b = a + 1; b < 3 * n && conflict == null; b++)
                    if (place[a] > place[b] && events[a].ConflictWith(events[b]) is { } found) conflict = $"{found} ({a}, {b})";
            if (conflict == null)
            {
                // Set only if the present order failed, so the note appears just when the
                // statements are moved.
                if (first != null) report($"note: order {string.Join(' ', order)} because of {first}", node);
                return order;
            }
            // Keeps the conflict of the present order, the first one tried, for the message.
            first ??= conflict;
        }
        report("order: " + first, node);
        return null;
    }

    /// <summary>
    /// Takes tuples apart, also behind "var (...)" and conversions. Any other kind of operation
    /// makes the cast throw.
    /// </summary>
    static IReadOnlyList<IOperation> Elements(IOperation operation) => operation switch
    {
        ITupleOperation tuple => tuple.Elements,
        IDeclarationExpressionOperation declaration => Elements(declaration.Expression),
        _ => Elements(((IConversionOperation)operation).Operand),
    };

    /// <summary>The object whose member is set; null for variables and elements.</summary>
    static IOperation? OwnerOf(IOperation target) => target is IMemberReferenceOperation { Instance: { } owner } and not IPropertyReferenceOperation { Arguments.Length: > 0 } ? owner : null;

    /// <summary>Whether the object is reached by fields only, none of which is a target itself. Setting a member of another object doesn't replace it.</summary>
    static bool IsPath(IOperation owner, IReadOnlyList<IOperation> besides) => owner switch
    {
        IInstanceReferenceOperation or IParameterReferenceOperation or ILocalReferenceOperation or IFieldReferenceOperation { Instance: null } =>
            !besides.Any(target => target.Syntax.ToString() == owner.Syntax.ToString()),
        IFieldReferenceOperation { Instance: { } next } => !besides.Any(target => target.Syntax.ToString() == owner.Syntax.ToString()) && IsPath(next, besides),
        IPropertyReferenceOperation { Instance: var next, Property: var property } => property.ContainingType.GetMembers().OfType<IFieldSymbol>()
            .Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property))
            && !besides.Any(target => target.Syntax.ToString() == owner.Syntax.ToString()) && (next == null || IsPath(next, besides)),
        _ => false,
    };

    /// <summary>What is evaluated to find the place of a value. Members of a structure lie in its own place.</summary>
    Effect Owners(IOperation target)
    {
        var found = new Effect();
        // To set p.X in a structure p, p itself isn't read, only located, so the search goes on to
        // what p lies in. Other parts, such as an index, are evaluated and count in full.
        foreach (var child in target.ChildOperations)
            found.Add(child is ILocalReferenceOperation or IFieldReferenceOperation && child.Type is { IsValueType: true } && child == (target as IMemberReferenceOperation)?.Instance
                ? Owners(child) : effects.Of(child));
        return found;
    }

    /// <summary>The present order, then those in which a single statement has another place, then others.</summary>
    static IEnumerable<List<int>> Orders(int n)
    {
        var plain = Enumerable.Range(0, n).ToList();
        // Comes first so that statements are moved only when they must be.
        yield return plain;
        for (int from = 0; from < n; from++)
            for (int to = 0; to < n; to++)
                if (from != to)
                {
                    var moved = plain.ToList();
                    moved.RemoveAt(from);
                    // The index equals the number at that place: for n = 3, from 0 to 2 gives 1 2
                    // 0. With three targets all six orders occur, some twice; with more, only a
                    // part of them is tried.
                    moved.Insert(to, from);
                    yield return moved;
                }
        yield return Enumerable.Reverse(plain).ToList();
    }

    // ---- text

    string Statement(string target, ExpressionSyntax value, int indent)
    {
        var text = value.ToString();
        if (text.Contains('\n'))
        {
            // The value on a single line: breaks become spaces, and those next to the inner side
            // of brackets go.
            var flat = InnerSpace().Replace(LineBreak().Replace(text, " "), "");
            bool hasLines = value.DescendantTrivia().Any(trivia => trivia.IsKind(SyntaxKind.SingleLineCommentTrivia))
                || value.DescendantNodesAndSelf().Any(node => node is BlockSyntax or InitializerExpressionSyntax or SwitchExpressionSyntax) || text.Contains("\"\"\"");
            // Values with comments, blocks, initialisers, switches or raw strings keep their
            // lines, as do those too long for one. The 3 stands for " = ". The kept lines move by
            // the difference between the new indentation and that of the line where the value
            // began.
            text = !hasLines && indent + target.Length + 3 + flat.Length < MaxLength ? flat : Shift(text, indent - IndentAt(value.SpanStart));
        }
        // "sum = sum + more" is "sum += more"
        if (value is BinaryExpressionSyntax { OperatorToken.Text: "+" or "-" or "*" or "/" } sum && sum.Left.ToString() == target)
            return sum.Right.ToString() == "1" && sum.OperatorToken.Text is "+" or "-" ? $"{target}{sum.OperatorToken.Text}{sum.OperatorToken.Text};"
                : $"{target} {sum.OperatorToken.Text}= {(sum.Right is ParenthesizedExpressionSyntax inner ? inner.Expression : sum.Right)};";
        return $"{target} = {text};";
    }

    /// <summary>
    /// Moves all lines but the first, which follows the target. To the left, a line loses no more
    /// than its own spaces: by -4, one with two spaces loses two. Empty lines stay empty when
    /// moving right.
    /// </summary>
    static string Shift(string text, int by)
    {
        var lines = text.Split('\n');
        for (int i = 1; i < lines.Length; i++)
            lines[i] = by >= 0 ? new string(' ', lines[i] == "" ? 0 : by) + lines[i] : lines[i][Math.Min(-by, lines[i].Length - lines[i].TrimStart().Length)..];
        return string.Join('\n', lines);
    }

    string LineAt(int position) => source.Lines.GetLineFromPosition(position).ToString();
    int ColumnAt(int position) => position - source.Lines.GetLineFromPosition(position).Start;
    /// <summary>
    /// The pattern with var matches any line; it only gives it a name.
    /// </summary>
    int IndentAt(int position) => LineAt(position) is var line ? line.Length - line.TrimStart().Length : 0;

    /// <summary>Text behind a position in its line.</summary>
    string RestAt(int position) => LineAt(position)[ColumnAt(position)..];

    /// <summary>
    /// Begins with a line break and ends at the closing brace, so it fits right behind the token
    /// before it. The statements must have been made for an indentation of indent + 4.
    /// </summary>
    static string Block(List<string> statements, int indent)
    {
        var (outer, inner) = (new string(' ', indent), new string(' ', indent + 4));
        return $"\n{outer}{{\n{string.Concat(statements.Select(statement => $"{inner}{statement}\n"))}{outer}}}";
    }

    /// <summary>The statements as a block in the same line, if there are only two and the line remains short enough.</summary>
    string? Inline(int start, int end, Func<int, List<string>> statements)
    {
        var list = statements(IndentAt(start));
        var text = $" {{ {string.Join(' ', list)} }}";
        // The length counts what stands before and behind in the same line. On null the callers
        // use a block of several lines.
        return list.Count == 2 && !text.Contains('\n') && ColumnAt(start) + text.Length + RestAt(end).Length <= MaxShared ? text : null;
    }

    /// <summary>
    /// An empty range inserts, and an empty text deletes.
    /// </summary>
    void Change(int start, int end, string text) => changes.Add(new(TextSpan.FromBounds(start, end), text));

    void ReplaceStatement(ExpressionStatementSyntax statement, Func<int, List<string>> statements)
    {
        int indent = IndentAt(statement.SpanStart);
        var list = statements(indent);
        // Alone means that only spaces stand before the statement, and nothing or a comment behind
        // it.
        bool isAlone = LineAt(statement.SpanStart)[..ColumnAt(statement.SpanStart)].Trim() == "" && RestAt(statement.Span.End).TrimStart() is var rest && (rest == "" || rest.StartsWith("//"));
        if (!isAlone)
        {
            var line = string.Join(' ', list);
            // On a shared line the statements must fit into that line, and no more than two of
            // them.
            if (list.Count > 2 || ColumnAt(statement.SpanStart) + line.Length + RestAt(statement.Span.End).Length > MaxShared) report("shared line", (AssignmentExpressionSyntax)statement.Expression);
            else Change(statement.SpanStart, statement.Span.End, line);
            return;
        }
        // Must precede the next change: in a statement at column 0 both start at the same
        // position, and the comment has to stay above.
        MoveComment(statement);
        Change(statement.SpanStart, statement.Span.End, string.Join("\n" + new string(' ', indent), list));
    }

    /// <summary>A comment behind the assignment describes all statements, so it goes above them.</summary>
    void MoveComment(StatementSyntax statement)
    {
        // Includes the spaces before the comment, so that the deletion below leaves none at the
        // end of the line.
        var comment = RestAt(statement.Span.End);
        if (!comment.TrimStart().StartsWith("//")) return;
        int start = statement.SpanStart - ColumnAt(statement.SpanStart);
        Change(start, start, new string(' ', IndentAt(start)) + comment.TrimStart() + "\n");
        Change(statement.Span.End, statement.Span.End + comment.Length, "");
    }

    void ReplaceEmbedded(ExpressionStatementSyntax statement, Func<int, List<string>> statements)
    {
        // Starts right behind the token before the statement, so that the line break or space
        // between them is replaced too.
        int start = statement.GetFirstToken().GetPreviousToken().Span.End, end = statement.Span.End, indent = IndentAt(start);
        var comment = RestAt(end).TrimStart();
        // The range to be replaced would swallow a comment before the statement, and one behind it
        // would end up after the brace.
        if (source.ToString(TextSpan.FromBounds(start, statement.SpanStart)).Contains("//") || comment != "" && comment.StartsWith("//"))
        {
            report("comment at embedded statement", (AssignmentExpressionSyntax)statement.Expression);
            return;
        }
        // the condition may have several lines
        indent = IndentAt(statement.Parent!.SpanStart);
        Change(start, end, Inline(start, end, statements) ?? Block(statements(indent + 4), indent));
    }

    void ReplaceLambda(LambdaExpressionSyntax lambda, AssignmentExpressionSyntax node, Func<int, List<string>> statements)
    {
        // A lambda with a result returns the tuple, which a block of statements wouldn't.
        if (model.GetSymbolInfo(lambda).Symbol is not IMethodSymbol { ReturnsVoid: true }) { report("lambda with a result", node); return; }
        // The arrow stays, and the block follows it.
        int start = lambda.ArrowToken.Span.End, end = node.Span.End, indent = IndentAt(lambda.SpanStart);
        Change(start, end, Inline(start, end, statements) ?? Block(statements(indent + 4), indent));
    }

    void ReplaceMember(ArrowExpressionClauseSyntax arrow, AssignmentExpressionSyntax node, Func<int, List<string>> statements)
    {
        var member = arrow.Parent!;
        // This leaves out properties as well, whose symbol isn't a method.
        if (member is not ConstructorDeclarationSyntax && model.GetDeclaredSymbol(member) is not IMethodSymbol { ReturnsVoid: true }) { report("member with a result", node); return; }
        // From behind the parameters to behind the semicolon, so that the arrow and the semicolon
        // go too.
        int start = arrow.GetFirstToken().GetPreviousToken().Span.End, end = arrow.GetLastToken().GetNextToken().Span.End;
        int indent = ColumnAt(member.SpanStart);
        if (RestAt(end).Trim() != "") { report("comment behind member", node); return; }
        Change(start, end, Block(statements(indent + 4), indent));
        if (member is LocalFunctionStatementSyntax) return;
        // members of several lines are set apart
        var above = member.GetFirstToken().GetPreviousToken();
        // The first member of a type needs no empty line above it.
        if (!above.IsKind(SyntaxKind.OpenBraceToken))
        {
            // The start of the line below the previous member. Comments and attributes of this
            // member come after it, so the empty line goes above them.
            int first = source.Lines.GetLineFromPosition(above.Span.End).EndIncludingLineBreak;
            if (LineAt(first).Trim() != "") Change(first, first, "\n");
        }
        int next = source.Lines.GetLineFromPosition(end).EndIncludingLineBreak;
        // Nothing is added at the end of the file, before a closing brace, or where an empty line
        // exists or has been inserted by an earlier change.
        if (next < source.Length && LineAt(next).Trim() is not ("" or "}") && !changes.Any(change => change.Span.Start == next && change.NewText == "\n")) Change(next, next, "\n");
    }

    void ReplaceAccessor(AccessorDeclarationSyntax accessor, ArrowExpressionClauseSyntax arrow, AssignmentExpressionSyntax node, Func<int, List<string>> statements)
    {
        // The range runs from behind the keyword to the semicolon, so "set => (a, b) = (value,
        // 0);" can become "set { a = value; b = 0; }".
        int start = accessor.Keyword.Span.End, end = accessor.Span.End;
        if (Inline(start, end, statements) is { } inline) { Change(start, end, inline); return; }
        // An accessor that begins its line can grow downwards without touching the others.
        if (LineAt(accessor.SpanStart)[..ColumnAt(accessor.SpanStart)].Trim() == "")
        {
            int indent = IndentAt(accessor.SpanStart);
            Change(start, end, Block(statements(indent + 4), indent));
            return;
        }
        // the accessors get lines of their own
        var list = (AccessorListSyntax)accessor.Parent!;
        int outer = IndentAt(list.SpanStart);
        string inner = new(' ', outer + 4);
        // The whole list is replaced below, so it must be on one line and hold only one candidate;
        // two would give overlapping changes.
        if (list.ToString().Contains('\n') || list.Accessors.Count(each => each.DescendantNodes().OfType<AssignmentExpressionSyntax>().Any(inner => IsCandidate(inner, out _))) > 1) { report("accessors", node); return; }
        // The other accessors keep their text. This one stands at outer + 4, its braces too, and
        // its statements at outer + 8.
        var lines = list.Accessors.Select(each => each != accessor ? each.ToString() : accessor.Modifiers.ToFullString() + accessor.Keyword.Text + Block(statements(outer + 8), outer + 4));
        var before = list.GetFirstToken().GetPreviousToken().Span.End;
        // The range begins behind the token before the list, so the space there goes and the brace
        // starts a line of its own.
        Change(before, list.Span.End, $"\n{new string(' ', outer)}{{\n{string.Concat(lines.Select(line => $"{inner}{line}\n"))}{new string(' ', outer)}}}");
        int next = source.Lines.GetLineFromPosition(list.Span.End).EndIncludingLineBreak;
        // The property now has several lines, so it is set apart from its neighbours like the
        // members in ReplaceMember.
        if (RestAt(list.Span.End).Trim() == "" && next < source.Length && LineAt(next).Trim() is not ("" or "}")) Change(next, next, "\n");
        var above = list.Parent!.GetFirstToken().GetPreviousToken();
        if (above.IsKind(SyntaxKind.OpenBraceToken)) return;
        int first = source.Lines.GetLineFromPosition(above.Span.End).EndIncludingLineBreak;
        if (LineAt(first).Trim() != "" && !changes.Any(change => change.Span.Start == first && change.NewText == "\n")) Change(first, first, "\n");
    }

    [GeneratedRegex(@"\s*\n\s*")]
    private static partial Regex LineBreak();
    /// <summary>
    /// Removes the space that a joined line leaves after an opening or before a closing bracket:
    /// "F( a, b )" becomes "F(a, b)".
    /// </summary>
    [GeneratedRegex(@"(?<=[(\[]) | (?=[)\]])")]
    private static partial Regex InnerSpace();
}
